import type { Routes } from '@angular/router';
import { isDesktopShell } from '../desktop/desktop-bridge';
import { isNativePlatform } from '../phone/platform';
import { AuthGuard, NoAuthGuard } from './guards/guards';
import { LayoutComponent } from './layout/layout.component';

/** Pages for visitors without a session. */
const signInFamily: Routes = [
  {
    path: 'sign-in',
    loadChildren: () => import('./auth/sign-in/sign-in.module').then((m) => m.AuthSignInModule),
  },
];

export const appRoutes: Routes = [
  {
    path: '',
    pathMatch: 'full',
    redirectTo: () => (isNativePlatform() ? 'mobile' : isDesktopShell() ? 'dashboard' : 'signed-in-redirect'),
  },
  { path: 'signed-in-redirect', pathMatch: 'full', redirectTo: 'strategies' },
  {
    path: '',
    component: LayoutComponent,
    canActivate: [NoAuthGuard],
    canActivateChild: [NoAuthGuard],
    data: { layout: 'empty' },
    children: signInFamily,
  },
  {
    path: '',
    canActivate: [AuthGuard],
    canActivateChild: [AuthGuard],
    loadChildren: () => import('./application.routes'),
  },
  {
    path: '**',
    component: LayoutComponent,
    data: { layout: 'empty' },
    children: [
      {
        path: '',
        loadChildren: () =>
          import('../site/shell/frame/not-found/landing-not-found.module').then(
            (m) => m.LandingNotFoundModule,
          ),
      },
    ],
  },
];
