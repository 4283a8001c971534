/*
 * Shows ChangelogComponent at the empty path below wherever this module's routes are mounted.
 */
import { NgModule } from '@angular/core';
import { RouterModule } from '@angular/router';
import { ChangelogComponent } from './changelog.component';

@NgModule({ imports: [RouterModule.forChild([{ path: '', component: ChangelogComponent }])] })
export class ChangelogModule {}
