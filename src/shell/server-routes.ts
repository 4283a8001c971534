import { RenderMode, type ServerRoute } from '@angular/ssr';

/** Pages that anybody may read come ready from the server; the others need the session in the browser. */
export const serverRoutes: ServerRoute[] = [
  { path: 'sign-in', renderMode: RenderMode.Prerender },
  { path: '**', renderMode: RenderMode.Client },
];
