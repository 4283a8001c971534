import { InputModalityDetector, LiveAnnouncer } from '@angular/cdk/a11y';
import { CdkScrollable } from '@angular/cdk/scrolling';
import { Directive, ElementRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router, TitleStrategy } from '@angular/router';
import { distinctUntilChanged, filter, map, skip, startWith } from 'rxjs';
import { goOnAt } from '../../../kit/focus/go-on-at';

/**
 * The part of a frame that holds the page. Long pages scroll in it, and each begins at its top. Who can't see that a new
 * one has come hears its title, as after a page that the browser has loaded.
 */
@Directive({
  selector: 'main[pageArea]',
  hostDirectives: [CdkScrollable],
  host: { class: 'min-h-0 grow overflow-y-auto bg-surface text-strong print:overflow-visible' },
})
export class PageAreaDirective {
  constructor() {
    const area: HTMLElement = inject(ElementRef).nativeElement;
    const router = inject(Router);
    const titles = inject(TitleStrategy);
    const announcer = inject(LiveAnnouncer);
    const modality = inject(InputModalityDetector);
    const path = () => router.url.split(/[?#]/)[0];
    const title = () => titles.buildTitle(router.routerState.snapshot)?.split(' | ')[0] ?? '';
    const pages = router.events.pipe(
      filter((event) => event instanceof NavigationEnd),
      takeUntilDestroyed(),
    );
    pages.pipe(map(path), distinctUntilChanged()).subscribe(() => area.scrollTo(0, 0));
    pages.pipe(map(title), startWith(title()), distinctUntilChanged(), skip(1)).subscribe(async (name) => {
      await announcer.announce(name);
      // The button that has led here may be gone, and the new page may have no place where to go on.
      const isLost = document.activeElement === document.body;
      if (isLost && modality.mostRecentModality === 'keyboard') goOnAt(area);
    });
  }
}
