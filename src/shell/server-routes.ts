import { RenderMode, type ServerRoute } from '@angular/ssr';
import application from './application.routes';

/** Pages that need a session are made in the browser alone, where the session is. */
const signedIn = application
  .flatMap(({ children }) => children)
  .flatMap(({ path }): ServerRoute[] => [
    { path, renderMode: RenderMode.Server },
    { path: `${path}/**`, renderMode: RenderMode.Server },
  ]);

/** Everything else is public and comes ready from the server, the not-found page with its status too. */
export const serverRoutes: ServerRoute[] = [
  { path: 'signed-in-redirect', renderMode: RenderMode.Client },
  { path: 'mobile', renderMode: RenderMode.Client }, // phones bring their pages along
  { path: 'sign-out', renderMode: RenderMode.Client },
  { path: 'unlock-session', renderMode: RenderMode.Client },
  ...signedIn,
  { path: '**', renderMode: RenderMode.Server },
];
