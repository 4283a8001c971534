import { isPlatformBrowser, NgComponentOutlet } from '@angular/common';
import {
  Component,
  computed,
  DOCUMENT,
  effect,
  inject,
  InjectionToken,
  PLATFORM_ID,
  type Type,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, NavigationEnd, Router, type ActivatedRouteSnapshot } from '@angular/router';
import { filter, map, startWith } from 'rxjs';
import { ConfigService } from '../../kit/config/config.service';
import { MediaWatcherService } from '../../kit/media/media-watcher.service';
import { EmptyLayoutComponent } from './empty/empty-layout.component';

/** The frames that a place offers besides the empty one, by the layout's name. */
export const FRAMES = new InjectionToken<Record<string, Type<unknown>>>('FRAMES', { factory: () => ({}) });

/** Draws the frame around the page, and keeps scheme and theme on the document's body. */
@Component({
  selector: 'layout',
  imports: [NgComponentOutlet],
  host: { class: 'flex w-full flex-auto' },
  template: '<ng-container [ngComponentOutlet]="frame()" />',
})
export class LayoutComponent {
  private readonly kit = inject(ConfigService);
  private readonly frames = inject(FRAMES);
  private readonly route = inject(ActivatedRoute);
  private readonly prefersDark = inject(MediaWatcherService).mediaQuery('(prefers-color-scheme: dark)');
  private readonly path = toSignal(
    inject(Router).events.pipe(
      filter((event) => event instanceof NavigationEnd),
      startWith(null),
      map(() => activePath(this.route.snapshot)),
    ),
    { requireSync: true },
  );

  protected readonly layout = computed(() =>
    this.path().reduce((choice, { data }) => (data['layout'] as string) || choice, this.kit.config().layout),
  );

  protected readonly frame = computed(() => this.frames[this.layout()] ?? EmptyLayoutComponent);

  constructor() {
    const { body } = inject(DOCUMENT);
    if (!isPlatformBrowser(inject(PLATFORM_ID))) return; // a page from the server has the default look
    effect(() => {
      const { scheme, theme } = this.kit.config();
      const others = [...body.classList].filter((name) => name.startsWith('theme-'));
      body.classList.remove('light', 'dark', ...others);
      body.classList.add(scheme === 'auto' ? (this.prefersDark() ? 'dark' : 'light') : scheme, theme);
    });
  }
}

function activePath(start: ActivatedRouteSnapshot): ActivatedRouteSnapshot[] {
  const path = [...start.pathFromRoot];
  for (let route = start.firstChild; route; route = route.firstChild) path.push(route);
  return path;
}
