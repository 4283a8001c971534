import { Component, input } from '@angular/core';
import type { Routes } from '@angular/router';
import { of } from 'rxjs';
import { EXCHANGES_INTRODUCTION } from '../../exchanges';
import { IntroductionComponent, type Introduction } from '../../kit/list-drawer/introduction.component';
import { MediaWatcherService } from '../../kit/media/media-watcher.service';
import { STRATEGIES_INTRODUCTION } from '../../strategies';
import { TRADERS_INTRODUCTION } from '../../traders';
import application from '../application.routes';
import { LayoutComponent } from '../layout/layout.component';
import { provideFrames } from '../layout/signed-in-frames';
import { MainNavigationItems } from '../navigation/main-navigation';
import { FLAGGED, NavigationService } from '../navigation/navigation.service';

/** The outline of a page: a list, and beside it, where there is room, what is opened in it; or a heading over the rest. */
@Component({
  selector: 'page-to-come',
  imports: [IntroductionComponent],
  host: { class: 'flex h-full', 'aria-busy': 'true' },
  template: `
    @if (hasList()) {
      <div class="w-full shrink-0 lg:w-100 lg:border-e">
        @for (row of [1, 2, 3, 4, 5, 6, 7, 8]; track row) {
          <div class="flex h-18 flex-col justify-center gap-2 border-b px-4 sm:px-6">
            <span class="h-4 w-40 skeleton"></span><span class="h-3 w-28 skeleton"></span>
          </div>
        }
      </div>
    }
    <div class="min-w-0 grow" [class.max-lg:hidden]="hasList()">
      @if (introduction(); as list) {
        <kit-introduction
          [icon]="list.icon ?? 'light-bulb'"
          [heading]="list.heading"
          [text]="list.text"
          [cards]="list.cards"
        />
      } @else {
        <div class="h-full p-4 sm:p-6">
          <div class="h-7 w-60 skeleton"></div>
          <div class="mt-6 h-1/2 skeleton"></div>
        </div>
      }
    </div>
  `,
})
class PageToComeComponent {
  readonly introduction = input<Introduction>();
  readonly hasList = input.required<boolean>();
}

const WITH_LIST = new Set([
  'dashboard',
  'copilot',
  'agents',
  'exchanges',
  'traders',
  'strategies',
  'optimize',
  'optimization',
  'extensions',
  'settings',
  'manage',
]);

/** What stands beside these lists while nothing is opened. */
const introductions: Record<string, Introduction | undefined> = {
  exchanges: EXCHANGES_INTRODUCTION,
  strategies: STRATEGIES_INTRODUCTION,
  traders: TRADERS_INTRODUCTION,
};

/** Whoever looks at the page knows what is switched on: the others have names there by which they can be hidden. */
const menu = MainNavigationItems.filter(({ id }) => id !== 'manage').map((item) =>
  FLAGGED.has(item.id!) ? { ...item, classes: { wrapper: `nav-${item.id}` } } : item,
);

/** What the server, which knows nobody, draws of the signed-in pages: the frame as most users have it. */
export default [
  {
    path: '',
    component: LayoutComponent,
    providers: [
      provideFrames(),
      { provide: NavigationService, useValue: { navigation$: of({ compact: menu }) } },
      // Styles hide from small windows what only large ones have.
      { provide: MediaWatcherService, useValue: { matches: () => true, mediaQuery: () => () => true } },
    ],
    children: application
      .flatMap(({ children }) => children)
      .map(({ path }) => {
        const hasList = WITH_LIST.has(path);
        return {
          path,
          children: [
            {
              path: '',
              component: PageToComeComponent,
              data: { hasList, introduction: introductions[path] },
            },
            { path: '**', component: PageToComeComponent, data: { hasList } },
          ],
        };
      }),
  },
] satisfies Routes;
