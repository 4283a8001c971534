import { inject, Service } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavigationEnd, NavigationSkipped, Router, type IsActiveMatchOptions } from '@angular/router';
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

  /** The address after every completed navigation, also after one that led to where the user already was. */
  readonly changed$ = this.router.events.pipe(
    filter((event) => event instanceof NavigationEnd || event instanceof NavigationSkipped),
    map(() => this.router.url),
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
