/*
 * Sends the empty path to the extension builder, which the router loads on demand through a
 * dynamic import.
 */
import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';

const routes: Routes = [
  {
    path: '',
    loadChildren: () =>
      import('./extension-builder/extension-builder.module').then((m) => m.ExtensionBuilderModule),
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class ExtensionsModule {}
