import { isPlatformBrowser } from '@angular/common';
import { afterNextRender, DOCUMENT, inject, Injector, PLATFORM_ID, Service } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { filter, fromEvent, merge, of, take, timer, type Observable } from 'rxjs';

/** In ms; what lasts longer leads to no click, such as a drag. */
const LONGEST_PRESS = 1000;

/**
 * What the page's own markup covers the window with until there is something to show: a picture, or the outline of
 * the page. What has the focus in the outline, or was pressed there, gets the same in the page once that is there.
 */
@Service()
export class SplashScreenService {
  private readonly document = inject(DOCUMENT);
  private readonly injector = inject(Injector);
  private readonly isBrowser = isPlatformBrowser(inject(PLATFORM_ID));

  constructor() {
    inject(Router)
      .events.pipe(
        filter((event) => event instanceof NavigationEnd),
        take(1),
      )
      .subscribe(() => this.hide());
  }

  hide(): void {
    if (this.isBrowser) {
      afterNextRender(() => this.pressEnds().subscribe(() => this.handOver()), { injector: this.injector });
    } else this.document.getElementById('splash')?.remove();
  }

  /** What is taken away between down and up never hears that it was pressed. */
  private pressEnds(): Observable<unknown> {
    if (!this.document.querySelector('#splash :active')) return of(true);
    return merge(fromEvent(this.document, 'click'), timer(LONGEST_PRESS)).pipe(take(1));
  }

  private handOver(): void {
    const splash = this.document.getElementById('splash');
    const focused = this.document.activeElement?.closest('#splash *');
    const pressed = splash?.querySelector('[data-pressed]');
    splash?.remove();
    if (focused) this.twinOf(focused)?.focus();
    if (pressed) this.twinOf(pressed)?.click();
  }

  /** What stands in the page where this link or button stood in its outline. */
  private twinOf(element: Element): HTMLElement | null {
    const { ariaLabel: label, localName: tag, parentElement: parent } = element;
    const link = element.getAttribute('href');
    const place = link
      ? `a[href=${JSON.stringify(link)}]`
      : label
        ? `${tag}[aria-label^=${JSON.stringify(label)}]`
        : `${parent!.localName} > ${tag}`;
    return this.document.querySelector(place);
  }
}
