/*
 * Chooses exchange, pair and timeframe, and has the store follow the candles of that market. The
 * store's traders and trades yield the lists of exchanges and pairs; the active exchange selects
 * the marketplace record, and that record yields the timeframes. Each choice is a linked signal:
 * it survives a new list that still contains it, and otherwise falls back to an entry of that
 * list. An effect hands the three values to the store whenever one of them changes.
 */
import { Component, computed, effect, inject, linkedSignal, untracked } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatMenuModule } from '@angular/material/menu';
import { MatTooltip } from '@angular/material/tooltip';
import { injectQuery } from '@tanstack/angular-query-experimental';
import { QueryService } from '../../core/backend/query.service';
import { FIRST_MARKET } from '../../core/session/first-queries';
import { MenuEntriesDirective } from '../../kit/focus/menu-entries.directive';
import { LoggerService } from '../../kit/logger/logger.service';
import { CryptoService } from '../crypto.service';

interface ExchangeEntry {
  name: string;
  which: string;
}

/** Chooses the market whose candles are followed: among those that the user's traders trade in. */
@Component({
  selector: 'app-stream-selector',
  imports: [MatButton, MatIcon, MatMenuModule, MatTooltip, MenuEntriesDirective],
  templateUrl: './stream-selector.component.html',
  host: { class: 'dense flex items-center' },
})
export class StreamSelectorComponent {
  private readonly store = inject(CryptoService);
  private readonly queries = inject(QueryService);
  private readonly logger = inject(LoggerService);

  /**
   * One entry for each `which`, named by the first trader that has it. Entries are compared by
   * content, so that a refresh of the traders that changes no exchange keeps the old array and
   * sets off nothing further down.
   */
  protected readonly uniqueExchanges = computed<ExchangeEntry[]>(
    () => {
      const entries = new Map<string, ExchangeEntry>();
      for (const { exchange } of this.store.traders()) {
        const which = exchange?.which;
        if (which && !entries.has(which)) entries.set(which, { name: exchange.name || which, which });
      }
      return [...entries.values()].sort((a, b) => a.name.localeCompare(b.name));
    },
    { equal: (a, b) => JSON.stringify(a) === JSON.stringify(b) },
  );
  /**
   * The first market's pair is put in even without trades, so the list is never empty and
   * `pairs[0]` below exists. Trades without a pair yield an empty array, which `flatMap` drops.
   */
  protected readonly uniquePairs = computed(
    () =>
      [...new Set([FIRST_MARKET.pair, ...this.store.trades().flatMap(({ pair }) => pair || [])])].sort(
        (a, b) => a.localeCompare(b),
      ),
    { equal: (a, b) => a.join() === b.join() },
  );

  /** The user's choice lasts as long as there is such an exchange; the same holds for the pair. */
  protected readonly selectedExchange = linkedSignal<ExchangeEntry[], ExchangeEntry | null>({
    source: this.uniqueExchanges,
    // Compared by `which`, since the entries are new objects after each computation. Taking the
    // new entry also brings a changed name along.
    computation: (entries, previous) =>
      entries.find(({ which }) => which === previous?.value?.which) ?? entries.at(0) ?? null,
  });
  /**
   * Without any exchange the first market's stands in, so that the query and the stream have a
   * name to ask for.
   */
  protected readonly activeExchange = computed(() => this.selectedExchange()?.which ?? FIRST_MARKET.exchange);
  protected readonly pair = linkedSignal<string[], string>({
    source: this.uniquePairs,
    // If the chosen pair is gone, the first by alphabet follows, not the default one; the default
    // counts only before there is a previous value.
    computation: (pairs, previous) => {
      const pair = previous?.value ?? FIRST_MARKET.pair;
      return pairs.includes(pair) ? pair : pairs[0];
    },
  });

  private readonly marketplace = injectQuery(
    this.queries.records('marketplaces', () => ({ alias: this.activeExchange() })),
  );
  protected readonly timeframes = linkedSignal<unknown, string[]>({
    source: () => this.marketplace.data()?.at(0)?.timeframes,
    computation: (offered, previous) => {
      // The record may hold a list of names or an object keyed by them: { '1m': …, '1h': … } gives
      // ['1m', '1h'].
      const names = Array.isArray(offered) ? (offered as string[]) : Object.keys(offered ?? {});
      // No names means that nothing has arrived yet, or nothing usable. Keeping the former list
      // then saves the chosen timeframe from being reset in between; the four names serve until
      // there is a first list.
      return names.length ? names : (previous?.value ?? ['1m', '5m', '15m', '1h']);
    },
  });
  protected readonly timeframe = linkedSignal<string[], string>({
    source: this.timeframes,
    computation: (names, previous) => {
      const timeframe = previous?.value ?? FIRST_MARKET.timeframe;
      return names.includes(timeframe) ? timeframe : names[0];
    },
  });

  constructor() {
    effect(() => {
      // The three signals are read outside `untracked`, so they alone start the effect. Whatever
      // signals the store reads while it updates the stream must not start it again.
      const market = [this.activeExchange(), this.pair(), this.timeframe()] as const;
      untracked(() => void this.store.updateCandleStream(...market));
    });
    effect(() => this.logger.trace('[effect] unique pairs:', this.uniquePairs()));
    effect(() => this.logger.trace('[pairCtrl] value changed:', this.pair()));
    effect(() => {
      const error = this.marketplace.error();
      if (error) console.error('[marketplaces.find] failed', error);
    });
  }

  protected onExchangeSelected(exchange: ExchangeEntry): void {
    this.logger.trace('[onExchangeSelected] selected:', exchange.name, this.pair());
    this.selectedExchange.set(exchange);
  }

  protected onTimeframeSelected(timeframe: string): void {
    this.logger.trace('[onTimeframeSelected] selected:', timeframe, this.pair());
    this.timeframe.set(timeframe);
  }
}
