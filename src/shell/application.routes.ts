import { MatDialog } from '@angular/material/dialog';
import type { Routes } from '@angular/router';
import { FORM_FIELD_DEFAULTS } from '../kit/form-field/form-field-defaults';
import { CompactLayoutComponent } from './layout/compact/compact-layout.component';
import { FRAMES, LayoutComponent } from './layout/layout.component';

/** The signed-in application: its frames and its features. */
export default [
  {
    path: '',
    component: LayoutComponent,
    providers: [
      FORM_FIELD_DEFAULTS,
      MatDialog, // anew, so that what dialogs hold finds the providers of this place
      { provide: FRAMES, useValue: { compact: CompactLayoutComponent } },
    ],
    children: [
      {
        path: 'strategies',
        loadChildren: () => import('../strategies/strategies.module').then((m) => m.StrategiesModule),
      },
    ],
  },
] satisfies Routes;
