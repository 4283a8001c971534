import { DOCUMENT, inject, InjectionToken } from '@angular/core';
import { environment } from './environment';

/** The public site's address without a slash at its end: the deployment's, else that of the present page. */
export const SITE_ORIGIN = new InjectionToken<string>('SITE_ORIGIN', {
  factory: () => environment.domain || inject(DOCUMENT).location.origin,
});
