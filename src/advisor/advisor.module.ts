/*
 * Sets up the routes of the research area inside a bare outlet whose host makes no box of its own.
 * The list comes with the module; chat and details are fetched when first visited.
 */
import { Component, NgModule } from '@angular/core';
import { RouterModule, RouterOutlet, type Routes } from '@angular/router';
import { AdvisorHomeComponent } from './advisor-home.component';

@Component({
  selector: 'advisor',
  imports: [RouterOutlet],
  template: '<router-outlet />',
  host: { class: 'contents' },
})
export class AdvisorComponent {}

/**
 * 'chat' must stand before ':id', which would otherwise take it for a job's id.
 */
const routes: Routes = [
  {
    path: '',
    component: AdvisorComponent,
    children: [
      { path: '', pathMatch: 'full', component: AdvisorHomeComponent },
      {
        path: 'chat',
        loadComponent: () => import('./advisor-chat.component').then((m) => m.AdvisorChatComponent),
      },
      {
        path: ':id',
        loadComponent: () => import('./advisor-details.component').then((m) => m.AdvisorDetailsComponent),
      },
    ],
  },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class AdvisorModule {}
