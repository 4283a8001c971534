import { LocationStrategy } from '@angular/common';
import { computed, Directive, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { SitePages } from './site-pages';

/**
 * A link of a text or a data file, given as it stands there: "/path#place" opens in the application, anything else
 * ("https:", "mailto:") is left to the browser. To a page that isn't there it leads nowhere, and is no link.
 */
@Directive({
  selector: 'a[siteLink]',
  host: { '[attr.href]': 'address()', '(click)': 'open($event)' },
})
export class SiteLinkDirective {
  private readonly router = inject(Router);
  private readonly location = inject(LocationStrategy);
  private readonly pages = inject(SitePages);

  readonly siteLink = input.required<string | undefined>();

  protected readonly address = computed(() => {
    const link = this.siteLink();
    if (!link?.startsWith('/')) return link || null;
    return this.pages.has(link) ? this.location.prepareExternalUrl(link) : null;
  });

  protected open(event: MouseEvent): void {
    const { button, ctrlKey, metaKey, shiftKey, altKey } = event;
    const link = this.siteLink();
    if (!link?.startsWith('/') || !this.address()) return;
    if (button || ctrlKey || metaKey || shiftKey || altKey) return; // a new tab or window
    event.preventDefault();
    void this.router.navigateByUrl(link);
  }
}
