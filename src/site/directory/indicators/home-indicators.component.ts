/*
 * Shows the catalogue of indicators with a search, an order by name and a short preview that can
 * be opened up. The catalogue comes from a shared store, which is used only in the browser; on the
 * server the page keeps its heading, description and placeholder. Search text, order and preview
 * are signals, from which first the full result and then its visible part are computed. If loading
 * fails, the placeholder goes and the error is passed on.
 */
import { isPlatformBrowser } from '@angular/common';
import { Component, computed, ErrorHandler, inject, PLATFORM_ID, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { MatButtonToggle, MatButtonToggleGroup } from '@angular/material/button-toggle';
import { RouterLink } from '@angular/router';
import { of } from 'rxjs';
import { StrategiesService } from '../../../core/strategies/strategies.service';
import { SITE_PARTS } from '../../page/site-parts';
import { describePage } from '../../seo/describe-page';
import { faq } from '../../seo/faq';

/**
 * How many indicators are shown before the visitor asks for the rest.
 */
const PREVIEW = 12;

/** All indicators that strategies can use. */
@Component({
  selector: 'home-Indicators',
  imports: [MatButton, MatButtonToggle, MatButtonToggleGroup, RouterLink, SITE_PARTS],
  template: `
    <site-page>
      <site-section
        hero
        heading="Popular Technical Indicators"
        lead="These are the indicators you can build strategies with. New ones are added continuously."
      />
      <div class="flex flex-wrap items-center gap-4">
        <site-search
          class="grow"
          placeholder="Search indicators…"
          [query]="searchQuery()"
          (queryChange)="onSearch($event)"
        />
        <mat-button-toggle-group aria-label="Order" [value]="sortOrder()" (change)="setSort($event.value)">
          <mat-button-toggle value="az">A → Z</mat-button-toggle>
          <mat-button-toggle value="za">Z → A</mat-button-toggle>
        </mat-button-toggle-group>
      </div>
      @if (!indicators() && !failed()) {
        <site-to-come class="mt-6" />
      }
      <ul class="mt-6 grid gap-4 md:grid-cols-3">
        @for (indicator of filteredIndicators(); track indicator._id) {
          <li>
            <a
              class="block h-full card p-5 transition-colors hover:border-accent"
              [routerLink]="'/indicators/' + (indicator.alias ?? '')"
            >
              <h2 class="text-base font-semibold">{{ indicator.name }}</h2>
              <p class="mt-2 text-secondary">{{ indicator.description }}</p>
            </a>
          </li>
        }
      </ul>
      <p class="pt-8 pb-16 text-center sm:pb-24">
        @if (totalFiltered() > PREVIEW) {
          <button matButton="outlined" type="button" (click)="showAll.set(!showAll())">
            {{ showAll() ? 'Show fewer' : 'Show all ' + totalFiltered() + ' indicators' }}
            <site-icon
              class="ms-1 size-4 align-middle"
              name="feather:chevron-down"
              [class.rotate-180]="showAll()"
            />
          </button>
        }
      </p>
    </site-page>
  `,
})
export class HomeIndicatorsComponent {
  /**
   * Left undefined on the server, so the service isn't even created there, and each later use has
   * to allow for its absence.
   */
  private readonly store = isPlatformBrowser(inject(PLATFORM_ID)) ? inject(StrategiesService) : undefined;
  /**
   * Undefined means not loaded, which differs from an empty catalogue: only the former shows the
   * placeholder. Without a store it stays undefined.
   */
  protected readonly indicators = toSignal(this.store?.indicators$ ?? of(undefined));
  /**
   * Needed beside the catalogue, which stays undefined after a failure and would keep the
   * placeholder on the page.
   */
  protected readonly failed = signal(false);

  /**
   * Lets the template compare with the constant, which it can't see otherwise.
   */
  protected readonly PREVIEW = PREVIEW;
  protected readonly searchQuery = signal('');
  protected readonly sortOrder = signal<'az' | 'za'>('az');
  /**
   * Counts only while more is found than the preview holds; with fewer, both states show the same
   * list.
   */
  protected readonly showAll = signal(false);

  /**
   * The whole result, searched and sorted, before it is cut. Count and visible part both read it,
   * so the work is done once for each change of catalogue, text or order.
   */
  private readonly found = computed(() => {
    // Spaces around the text don't count. An empty query is contained in any text, so it lets the
    // whole catalogue through.
    const query = this.searchQuery().trim().toLowerCase();
    // Turns the comparison round for Z to A: "ADX" against "RSI" gives a negative number, which
    // times -1 becomes positive and puts "RSI" first.
    const order = this.sortOrder() === 'az' ? 1 : -1;
    // An undefined name, description or alias counts as empty text. Sorting works in place, but on
    // the new array from the filter, so the store's own list keeps its order.
    return (this.indicators() ?? [])
      .filter(({ name, description, alias }) =>
        [name, description, alias].some((text = '') => text.toLowerCase().includes(query)),
      )
      .sort((a, b) => order * (a.name ?? '').localeCompare(b.name ?? ''));
  });
  /**
   * The number before the cut, which the button names. With 30 found, 12 are shown and the button
   * offers all 30; with exactly 12 there is no button.
   */
  protected readonly totalFiltered = computed(() => this.found().length);
  /**
   * Cut after sorting, so the preview holds the first names in the chosen order, and changing the
   * order can bring in other indicators.
   */
  protected readonly filteredIndicators = computed(() =>
    this.showAll() ? this.found() : this.found().slice(0, PREVIEW),
  );

  /**
   * Loading starts here and isn't awaited; the result arrives through the signal above, not
   * through the promise.
   */
  constructor() {
    const errors = inject(ErrorHandler);
    // The store keeps the catalogue; whoever comes first asks for it.
    if (this.store && !this.indicators())
      this.store.getIndicators().catch((error: unknown) => {
        // Set before the error is handed on, so the placeholder goes whatever the handler does.
        // Catching it here would otherwise hide the error, so it is reported explicitly.
        this.failed.set(true);
        errors.handleError(error);
      });

    // Fixed texts that need no catalogue, so the server can describe the page as well.
    describePage({
      path: '/indicators',
      title: 'Technical Indicators for Crypto Trading | Zentaro',
      description:
        'Explore 100+ technical trading indicators available in Zentaro — RSI, MACD, Bollinger Bands, EMA, ATR, and more. Use them in no-code automated trading strategies.',
      keywords:
        'crypto trading indicators, technical analysis indicators, RSI, MACD, Bollinger Bands, EMA, ATR, trading bot indicators, algorithmic trading, Zentaro',
      trail: ['Indicators'],
      questions: faq({
        'What technical indicators does Zentaro support?':
          'Over 100, among them RSI, MACD, Bollinger Bands, EMA, SMA, ATR, ADX, Stochastic, CCI and OBV, from the TA-Lib and qtpylib libraries.',
        'Do I need to code to use indicators in Zentaro?':
          'No. You add any indicator with the visual strategy builder.',
        'Can I combine multiple indicators in one strategy?':
          'Yes. Several indicators combine with AND/OR conditions into entry and exit signals.',
        'Can I backtest indicator-based strategies before going live?':
          'Yes. Every such strategy can be backtested on historical market data on cloud HPC infrastructure, with detailed reports in seconds.',
      }),
    });
  }

  /**
   * Each new text starts from the preview again, even if the list was opened up before.
   */
  protected onSearch(text: string): void {
    this.searchQuery.set(text);
    this.showAll.set(false);
  }

  /**
   * Leaves the preview as it is: an opened list stays open in the new order.
   */
  protected setSort(order: 'az' | 'za'): void {
    this.sortOrder.set(order);
  }
}
