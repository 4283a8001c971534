/*
 * Shows ProjectComponent on the empty path, once the router has resolved the welcome FAQs into the
 * route's faqs.
 */
import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { faqsAbout } from '../help';
import { ProjectComponent } from './project.component';

const routes: Routes = [{ path: '', component: ProjectComponent, resolve: { faqs: faqsAbout('welcome') } }];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class ProjectModule {}
