import { Location } from '@angular/common';
import { inject, Service } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { filter } from 'rxjs';

/**
 * Starts the application anew: nothing that it holds now goes over. A page belongs to one user, so this follows when the
 * session ends, here or in another tab; only where it has run out by itself can its user go on. Stores and screens never
 * have to forget what they hold.
 */
@Service()
export class FreshStart {
  private readonly location = inject(Location);
  private readonly router = inject(Router);

  /** Opens a page of this site; unless one is named, that to which the user is on the way, or the present one. */
  open(path = this.destination()): void {
    // No question about unsaved edits may hold it: nobody is there any more who could save them.
    window.addEventListener('beforeunload', (event) => event.stopImmediatePropagation(), { capture: true });
    const address = this.location.prepareExternalUrl(path);
    const [page] = new URL(address, document.baseURI).href.split('#');
    if (page !== window.location.href.split('#')[0]) return window.location.assign(address);
    // Another fragment alone opens nothing.
    if (path !== this.location.path(true)) this.location.go(path);
    window.location.reload();
  }

  /** Lets the present page stand; whatever follows it opens with a fresh start. */
  openNext(): void {
    this.router.events.pipe(filter((event) => event instanceof NavigationStart)).subscribe(({ url }) => {
      this.router.currentNavigation()?.abort();
      this.open(url);
    });
  }

  private destination(): string {
    const way = this.router.currentNavigation();
    return way ? this.router.serializeUrl(way.finalUrl ?? way.extractedUrl) : this.location.path(true);
  }
}
