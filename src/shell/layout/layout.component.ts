/*
 * Works out the layout's name from the config and the active routes, has that frame loaded, and
 * puts it into the outlet. Effects set up in the constructor do the rest: loading, keeping the
 * keyboard's place when frames change, remembering a layout from the address, and the body's
 * colour classes. They run in the browser only.
 */
import { isPlatformBrowser, NgComponentOutlet } from '@angular/common';
import {
  afterNextRender,
  Component,
  computed,
  DOCUMENT,
  effect,
  inject,
  Injector,
  linkedSignal,
  PLATFORM_ID,
  type Type,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, NavigationEnd, Router } from '@angular/router';
import { filter, map, startWith } from 'rxjs';
import { ConfigService } from '../../kit/config/config.service';
import { goOnAt } from '../../kit/focus/go-on-at';
import { LoggerService } from '../../kit/logger/logger.service';
import { MediaWatcherService } from '../../kit/media/media-watcher.service';
import { Frames } from './frames.service';
import { activePath, askedLayout, chooseLayout } from './layout-name';

/** Draws the chosen frame around the page, and keeps scheme and theme on the document's body. */
@Component({
  selector: 'layout',
  imports: [NgComponentOutlet],
  host: { class: 'flex w-full min-w-0 flex-auto' },
  template: `
    @if (layout() !== 'empty') {
      <button
        type="button"
        class="fixed start-2 top-2 z-50 -translate-y-16 rounded-md bg-accent px-4 py-2 font-medium text-on-accent focus:translate-y-0 print:hidden"
        (click)="skipMenu()"
      >
        Skip to content
      </button>
    }
    <ng-container [ngComponentOutlet]="frame() ?? null" />
  `,
})
export class LayoutComponent {
  private readonly document = inject(DOCUMENT);
  private readonly kit = inject(ConfigService);
  private readonly frames = inject(Frames);
  private readonly route = inject(ActivatedRoute);
  private readonly prefersDark = inject(MediaWatcherService).mediaQuery('(prefers-color-scheme: dark)');
  /**
   * The null at the start gives a value before any navigation ends, which requireSync demands. The
   * event itself is dropped: the path is read afresh from the snapshot.
   */
  private readonly path = toSignal(
    inject(Router).events.pipe(
      filter((event) => event instanceof NavigationEnd),
      startWith(null),
      map(() => activePath(this.route.snapshot)),
    ),
    { requireSync: true },
  );

  protected readonly layout = computed(() => chooseLayout(this.kit.config().layout, this.path()));

  /** The present frame stays until the next one is loaded. */
  protected readonly frame = linkedSignal<Type<unknown> | undefined, Type<unknown> | undefined>({
    source: () => this.frames.get(this.layout()),
    // While the next frame loads, its entry is undefined and the previous value is kept. If
    // loading fails, the old frame simply stays.
    computation: (frame, previous) => frame ?? previous?.value,
  });

  constructor() {
    const { body } = this.document;
    const logger = inject(LoggerService);
    if (!isPlatformBrowser(inject(PLATFORM_ID))) return; // a page from the server has the default look

    // load() reads the loaded frames before its first await, so this effect also runs again when
    // frames or loaders are added later.
    effect(() => {
      const name = this.layout();
      this.frames.load(name).catch((error) => logger.error(`Could not load the layout ${name}`, error));
    });
    const injector = inject(Injector);
    effect(() => {
      this.frame();
      // Read before the new frame is drawn, because the focused element may go away with the old
      // one.
      const name = (this.document.activeElement as HTMLInputElement | null)?.name;
      if (name) afterNextRender(() => this.goOnAtChoice(name), { injector });
    });
    effect(() => {
      // Read only to run this again after a change of the config.
      this.kit.config();
      const asked = askedLayout(this.path());
      if (asked) this.kit.remember(asked);
    });
    effect(() => {
      const { scheme, theme } = this.kit.config();
      // Copied into an array first, since the class list changes below. Only names beginning with
      // 'theme-' are found, so a theme called otherwise would stay beside the next.
      const others = [...body.classList].filter((name) => name.startsWith('theme-'));
      body.classList.remove('light', 'dark', ...others);
      body.classList.add(scheme === 'auto' ? (this.prefersDark() ? 'dark' : 'light') : scheme, theme);
    });
  }

  /** The frame may have been chosen with the arrows, and its page is another one than that of the last frame. */
  private goOnAtChoice(name: string): void {
    const { activeElement, body } = this.document;
    // Focus that has found another place is left there.
    if (activeElement !== body) return;
    this.document.querySelector<HTMLElement>(`[name="${CSS.escape(name)}"]:checked`)?.focus();
  }

  protected skipMenu(): void {
    goOnAt(this.document.querySelector('main')!);
  }
}
