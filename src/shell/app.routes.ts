/*
 * Maps addresses to pages, with the order of the entries deciding. Several groups share the empty
 * path, each with its own layout data and guards, and the router tries them from the top until one
 * has a child that fits. Signed-in addresses come near the end, where the server and the browser
 * take different entries, and the wildcard comes last because it fits anything.
 */
import { isPlatformServer } from '@angular/common';
import { inject, PLATFORM_ID } from '@angular/core';
import type { Routes } from '@angular/router';
import { isDesktopShell } from '../desktop/desktop-bridge';
import { isNativePlatform } from '../phone/platform';
import { publicPages } from '../site/site.routes';
import { AuthGuard, NoAuthGuard } from './guards/guards';
import { LayoutComponent } from './layout/layout.component';

/** Pages for visitors without a session. */
const signInFamily: Routes = [
  {
    path: 'sign-in',
    // The import runs when the route is matched or the preloading strategy asks for it, not when
    // this table is read. The same goes for the other lazy entries.
    loadChildren: () => import('./auth/sign-in/sign-in.module').then((m) => m.AuthSignInModule),
  },
  {
    path: 'sign-up',
    loadChildren: () => import('./auth/sign-up/sign-up.module').then((m) => m.AuthSignUpModule),
  },
  {
    path: 'forgot-password',
    loadChildren: () =>
      import('./auth/forgot-password/forgot-password.module').then((m) => m.AuthForgotPasswordModule),
  },
  {
    path: 'reset-password',
    loadChildren: () =>
      import('./auth/reset-password/reset-password.module').then((m) => m.AuthResetPasswordModule),
  },
  {
    path: 'confirmation-required',
    loadChildren: () =>
      import('./auth/confirmation-required/confirmation-required.module').then(
        (m) => m.AuthConfirmationRequiredModule,
      ),
  },
  {
    path: 'account-confirm',
    loadChildren: () =>
      import('./auth/account-confirm/account-confirm.module').then((m) => m.AuthAccountConfirmModule),
  },
  {
    path: 'google-oauth-callback',
    loadComponent: () =>
      import('./auth/google-oauth-callback/google-oauth-callback.component').then(
        (m) => m.GoogleOauthCallbackComponent,
      ),
  },
];

/** Pages of the same family that belong to a session. */
const sessionPages: Routes = [
  {
    path: 'sign-out',
    loadChildren: () => import('./auth/sign-out/sign-out.module').then((m) => m.AuthSignOutModule),
  },
  {
    path: 'unlock-session',
    loadChildren: () =>
      import('./auth/unlock-session/unlock-session.module').then((m) => m.AuthUnlockSessionModule),
  },
];

/**
 * An empty path uses up no segment, so a group without a fitting child is passed over and its
 * guards aren't asked: `sign-out` isn't in `signInFamily`, so it goes past `NoAuthGuard` to the
 * group with `AuthGuard`.
 */
export const AppRoutes: Routes = [
  {
    path: '',
    pathMatch: 'full',
    // The phone is asked about first: if both checks held, the result would be `mobile`.
    redirectTo: () => (isNativePlatform() ? 'mobile' : isDesktopShell() ? 'dashboard' : 'home'),
  },
  { path: 'signed-in-redirect', pathMatch: 'full', redirectTo: 'dashboard' },
  {
    path: '',
    component: LayoutComponent,
    data: { layout: 'empty' },
    children: [
      ...publicPages,
      {
        path: 'mobile',
        title: 'Zentaro',
        loadChildren: () =>
          import('./auth/landing-mobile/landing-mobile.module').then((m) => m.LandingMobileModule),
      },
    ],
  },
  {
    path: '',
    component: LayoutComponent,
    title: 'Zentaro',
    canActivate: [NoAuthGuard],
    canActivateChild: [NoAuthGuard],
    data: { layout: 'empty' },
    children: signInFamily,
  },
  {
    path: '',
    component: LayoutComponent,
    title: 'Zentaro',
    canActivate: [AuthGuard],
    canActivateChild: [AuthGuard],
    data: { layout: 'empty' },
    children: sessionPages,
  },
  {
    path: '',
    canMatch: [() => isPlatformServer(inject(PLATFORM_ID))],
    // In the browser `canMatch` gives false and the router goes on to the next entry as if this
    // one weren't there. A `canActivate` that gave false would end the navigation instead.
    loadChildren: () => import('./first-view/first-view.routes'),
  },
  {
    path: '',
    canActivate: [AuthGuard],
    canActivateChild: [AuthGuard],
    // The router takes the default export of the imported file, so no `then` is needed to pick it.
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
          import('../site/not-found/landing-not-found.module').then((m) => m.LandingNotFoundModule),
      },
    ],
  },
];
