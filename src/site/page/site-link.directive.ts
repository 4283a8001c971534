import { LocationStrategy } from '@angular/common';
import { computed, Directive, inject, input } from '@angular/core';
import { Router } from '@angular/router';

/**
 * A link of a text or a data file, given as it stands there: "/path#place" opens in the application, anything else
 * ("https:", "mailto:") is left to the browser.
 */
@Directive({
  selector: 'a[siteLink]',
  host: { '[attr.href]': 'address()', '(click)': 'open($event)' },
})
export class SiteLinkDirective {
  private readonly router = inject(Router);
  private readonly location = inject(LocationStrategy);

  readonly siteLink = input.required<string | undefined>();

  protected readonly address = computed(() => {
    const link = this.siteLink();
    return (link?.startsWith('/') ? this.location.prepareExternalUrl(link) : link) || null;
  });

  protected open(event: MouseEvent): void {
    const { button, ctrlKey, metaKey, shiftKey, altKey } = event;
    const link = this.siteLink();
    if (!link?.startsWith('/')) return;
    if (button || ctrlKey || metaKey || shiftKey || altKey) return; // a new tab or window
    event.preventDefault();
    void this.router.navigateByUrl(link);
  }
}
