import { inject, Service, signal } from '@angular/core';
import { ExchangesService } from '../../core/exchanges/exchanges.service';
import { StrategiesService } from '../../core/strategies/strategies.service';
import { tokenOf } from '../../records/ledger-trade';

/** Trades name their strategy as the engine does, and their account by the exchange: this finds the records. */
@Service({ autoProvided: false })
export class RecordNames {
  private readonly exchanges = inject(ExchangesService);
  /** By the engine's name. */
  private readonly strategies = signal<ReadonlyMap<string, { id: string; name: string }>>(new Map());

  constructor() {
    inject(StrategiesService)
      .getAllStrategies()
      .then((all) => {
        const named = all.filter(({ _id, name }) => _id && name);
        this.strategies.set(new Map(named.map(({ _id, name }) => [tokenOf(_id), { id: _id, name }])));
      })
      .catch(() => undefined); // trades then show the engine's own names
  }

  getStrategyDisplayName(token: string | null | undefined): string {
    return token ? (this.strategies().get(token)?.name ?? token) : '—';
  }

  getStrategyId(token: string | null | undefined): string | null {
    return this.strategies().get(token ?? '')?.id ?? null;
  }

  getExchangeId(exchange: string | null | undefined): string | null {
    if (!exchange) return null;
    const wanted = exchange.toLowerCase();
    return (
      this.exchanges.exchangesList().find(({ name }) => (name ?? '').toLowerCase() === wanted)?._id ?? null
    );
  }
}
