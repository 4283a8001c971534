import { inject, Service } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router, type IsActiveMatchOptions } from '@angular/router';
import { filter, map } from 'rxjs';
import type { NavigationItem } from './navigation-item';

const BELOW: IsActiveMatchOptions = {
  paths: 'subset',
  queryParams: 'ignored',
  matrixParams: 'ignored',
  fragment: 'ignored',
};

/** Tells which items of a navigation lead to where the user is. */
@Service()
export class CurrentPlace {
  private readonly router = inject(Router);

  /** One value for every completed change of route. */
  readonly changed$ = this.router.events.pipe(
    filter((event) => event instanceof NavigationEnd),
    map(({ urlAfterRedirects }) => urlAfterRedirects),
  );
  private readonly address = toSignal(this.changed$);

  isAt({ link, externalLink, exactMatch, isActiveMatchOptions, active }: NavigationItem): boolean {
    this.address(); // asked anew after every change
    if (active !== undefined) return active;
    if (!link || externalLink) return false;
    return this.router.isActive(
      link,
      isActiveMatchOptions ?? { ...BELOW, paths: exactMatch ? 'exact' : 'subset' },
    );
  }
}
