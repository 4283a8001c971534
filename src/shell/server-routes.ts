import { RenderMode, type ServerRoute } from '@angular/ssr';

/** Pages of the signed-in area: made in the browser alone, where the session is. */
const APPLICATION = [
  'onboarding',
  'dashboard',
  'crypto',
  'settings',
  'help-center',
  'agents',
  'academy',
  'scrumboard',
  'exchanges',
  'traders',
  'strategies',
  'optimize',
  'copilot',
  'optimization',
  'extensions',
  'reports',
  'changelog',
  'notifications',
  'tax',
  'advisor',
  'affiliate',
  'manage',
  'sign-out',
  'unlock-session',
  'signed-in-redirect',
  'google-oauth-callback',
  'mobile',
];

/** Everything else is public and comes ready from the server, the not-found page with its status too. */
export const serverRoutes: ServerRoute[] = [
  { path: '', renderMode: RenderMode.Client },
  ...APPLICATION.flatMap((path): ServerRoute[] => [
    { path, renderMode: RenderMode.Client },
    { path: `${path}/**`, renderMode: RenderMode.Client },
  ]),
  { path: '**', renderMode: RenderMode.Server },
];
