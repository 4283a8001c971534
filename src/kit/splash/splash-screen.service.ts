import { afterNextRender, DOCUMENT, inject, Injector, Service } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { filter, take } from 'rxjs';

/**
 * What the page's own markup covers the window with until there is something to show: a picture, or the outline of
 * the page. A button that was pressed in the outline is pressed in the page once that is there.
 */
@Service()
export class SplashScreenService {
  private readonly document = inject(DOCUMENT);
  private readonly injector = inject(Injector);

  constructor() {
    inject(Router)
      .events.pipe(
        filter((event) => event instanceof NavigationEnd),
        take(1),
      )
      .subscribe(() => this.hide());
  }

  hide(): void {
    const splash = this.document.getElementById('splash');
    splash?.remove();
    const name = splash?.getAttribute('data-pressed');
    if (name) afterNextRender(() => this.press(name), { injector: this.injector });
  }

  private press(name: string): void {
    this.document.querySelector<HTMLElement>(`button[aria-label^="${CSS.escape(name)}"]`)?.click();
  }
}
