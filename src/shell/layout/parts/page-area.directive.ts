import { CdkScrollable } from '@angular/cdk/scrolling';
import { Directive, ElementRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { distinctUntilChanged, filter, map } from 'rxjs';

/** The part of a frame that holds the page. Long pages scroll in it, and each begins at its top. */
@Directive({
  selector: 'main[pageArea]',
  hostDirectives: [CdkScrollable],
  host: { class: 'min-h-0 grow overflow-y-auto bg-surface text-strong print:overflow-visible' },
})
export class PageAreaDirective {
  constructor() {
    const area: HTMLElement = inject(ElementRef).nativeElement;
    const router = inject(Router);
    const path = () => router.url.split(/[?#]/)[0];
    router.events
      .pipe(
        filter((event) => event instanceof NavigationEnd),
        map(path),
        distinctUntilChanged(),
        takeUntilDestroyed(),
      )
      .subscribe(() => area.scrollTo(0, 0));
  }
}
