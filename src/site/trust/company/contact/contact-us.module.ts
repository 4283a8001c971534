/*
 * Shows the contact page at the empty path, relative to the route that loads this module.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { ContactUsComponent } from './contact-us.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: ContactUsComponent }])] })
export class ContactUsModule {}
