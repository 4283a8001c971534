import { inject } from '@angular/core';
import { Meta } from '@angular/platform-browser';
import { ResolveEnd, Router } from '@angular/router';
import { filter } from 'rxjs';
import { environment } from '../../core/environment';
import { SITE_ORIGIN } from '../../core/site-origin';

/**
 * Gives every page the default tags. Written before the page is made, so that those which it sets itself
 * stay, also on moves within it.
 */
export function writeDefaultTags(): void {
  const meta = inject(Meta);
  const origin = inject(SITE_ORIGIN);
  inject(Router)
    .events.pipe(filter((event) => event instanceof ResolveEnd))
    .subscribe(() => {
      for (const [key, value] of Object.entries(environment.meta)) {
        const content = value.startsWith('/') ? origin + value.replace(/^\/$/, '') : value;
        const attribute = /^(og|article):/.test(key) ? 'property' : 'name';
        meta.updateTag({ [attribute]: key, content });
      }
    });
}
