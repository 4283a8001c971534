import { MatDialog } from '@angular/material/dialog';
import type { Routes } from '@angular/router';
import { OnboardingGuard } from '../core/onboarding/onboarding.guard';
import { FORM_FIELD_DEFAULTS } from '../kit/form-field/form-field-defaults';
import { CompactLayoutComponent } from './layout/compact/compact-layout.component';
import { FRAMES, LayoutComponent } from './layout/layout.component';
import { CountriesResolver } from './resolvers/countries.resolver';
import { InitialDataResolver } from './resolvers/initial-data.resolver';

/** The signed-in application: its frames and its features. */
export default [
  {
    path: '',
    component: LayoutComponent,
    resolve: { initialData: InitialDataResolver, countries: CountriesResolver },
    providers: [
      FORM_FIELD_DEFAULTS,
      MatDialog, // anew, so that what dialogs hold finds the providers of this place
      { provide: FRAMES, useValue: { compact: CompactLayoutComponent } },
    ],
    children: [
      {
        path: 'onboarding',
        loadComponent: () => import('./onboarding/onboarding.component').then((m) => m.OnboardingComponent),
        children: [{ path: '**', children: [] }],
      },
      {
        path: 'strategies',
        canActivate: [OnboardingGuard],
        loadChildren: () => import('../strategies/strategies.module').then((m) => m.StrategiesModule),
      },
    ],
  },
] satisfies Routes;
