/*
 * Routes the catalogue, a new extension and an existing one to the same component.
 */
import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { ExtensionBuilderComponent } from './extension-builder.component';

/**
 * The order matters: after ':id', the word 'new' would be taken for an id.
 */
const routes: Routes = [
  { path: '', pathMatch: 'full', component: ExtensionBuilderComponent },
  { path: 'new', component: ExtensionBuilderComponent },
  { path: ':id', component: ExtensionBuilderComponent },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class ExtensionBuilderModule {}
