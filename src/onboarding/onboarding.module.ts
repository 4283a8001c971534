/*
 * Lays out the routes of the onboarding and loads each step's component only when its page is
 * opened. The empty path has no page of its own, as its guard answers with a redirect. The first
 * step has no guard, because it is where the guards send visitors without a record.
 */
import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { OnboardingResumeGuard, OnboardingStepGuard } from './onboarding.guards';

/**
 * The router takes the first match, so '**' has to stay last. The empty path needs the full match,
 * since as a prefix it would fit any address, and its empty children are there because a route
 * without component or redirect must have some.
 */
const routes: Routes = [
  { path: '', pathMatch: 'full', canActivate: [OnboardingResumeGuard], children: [] },
  {
    path: 'exchanges',
    title: 'Pick exchanges',
    loadComponent: () =>
      import('./exchanges/exchange-selector.component').then((m) => m.ExchangeSelectorComponent),
  },
  {
    path: 'preferences',
    title: 'Preferences',
    canActivate: [OnboardingStepGuard],
    loadComponent: () => import('./preferences/preferences.component').then((m) => m.PreferencesComponent),
  },
  {
    path: 'strategies',
    title: 'Strategies',
    canActivate: [OnboardingStepGuard],
    loadComponent: () => import('./strategies/strategies.component').then((m) => m.StrategiesComponent),
  },
  {
    path: 'traders',
    title: 'Traders',
    canActivate: [OnboardingStepGuard],
    loadComponent: () => import('./traders/traders.component').then((m) => m.TradersComponent),
  },
  {
    path: 'notifications',
    title: 'Notifications',
    canActivate: [OnboardingStepGuard],
    loadComponent: () =>
      import('./notifications/notifications.component').then((m) => m.NotificationsComponent),
  },
  { path: '**', redirectTo: 'exchanges' },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class OnboardingModule {}
