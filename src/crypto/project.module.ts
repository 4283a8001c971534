import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { ProjectComponent } from './project.component';

const routes: Routes = [{ path: '', component: ProjectComponent }];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class ProjectModule {}
