import { NgModule } from '@angular/core';
import { RouterModule, type Routes } from '@angular/router';
import { OnboardingResumeGuard } from './onboarding.guards';

const routes: Routes = [
  { path: '', pathMatch: 'full', canActivate: [OnboardingResumeGuard], children: [] },
  {
    path: 'exchanges',
    title: 'Pick exchanges',
    loadComponent: () =>
      import('./exchanges/exchange-selector.component').then((m) => m.ExchangeSelectorComponent),
  },
  { path: '**', redirectTo: 'exchanges' },
];

@NgModule({ imports: [RouterModule.forChild(routes)] })
export class OnboardingModule {}
