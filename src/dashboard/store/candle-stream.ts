import { computed, inject, Service, signal } from '@angular/core';
import type { Page } from '../../core/backend/backend.service';
import { reasonOf } from '../../core/backend/failure';
import { QueryService } from '../../core/backend/query.service';
import { numberOf } from '../../core/figures';
import { CANDLES } from '../../core/session/first-queries';
import { recordsOf } from '../../core/store/queries';
import { LoggerService } from '../../kit/logger/logger.service';
import type { Candle, CandleStreamKey } from '../dashboard.record';

const PATH = 'exchanges/ohlcv';
/** So long after a failure it is tried again: each time after twice as long, up to the second one. */
const [FIRST_PAUSE, LONGEST_PAUSE] = [3000, 60_000];

/** The candles of one market, which grow while time goes by. */
@Service()
export class CandleStream {
  private readonly queries = inject(QueryService);
  private readonly logger = inject(LoggerService);

  private readonly list = signal<readonly Candle[]>([]);
  private readonly current = signal<CandleStreamKey | null>(null);
  /** The market that was asked for last; it becomes the current one with its first candles. */
  private readonly wanted = signal<CandleStreamKey | null>(null);
  private nextTry?: ReturnType<typeof setTimeout>;

  readonly candles = this.list.asReadonly();
  /** The pair whose candles are here. */
  readonly activePair = computed(() => this.current()?.pair ?? null);
  /** Whether the first candles of the market are still on their way. */
  readonly isOpening = computed(() => this.wanted() !== this.current());
  readonly lastPrice = computed(() => this.list().at(-1)?.close ?? null);

  constructor() {
    if (!this.queries.isBrowser) return;
    this.queries.service(PATH).on<Candle & Partial<CandleStreamKey>>('candle', (candle) => this.add(candle));
    const reopen = () => {
      const key = this.wanted();
      if (key) void this.open(key);
    };
    this.queries.service(PATH).on('missed', reopen);
    // The back end forgets with the connection who followed what.
    this.queries.watchReconnection().subscribe(reopen);
  }

  /** Follows another market; of several wishes in a row only the last one counts. */
  async follow(key: CandleStreamKey, limit = CANDLES): Promise<void> {
    const former = this.wanted();
    if (isSame(former, key)) return;
    this.wanted.set(key);
    this.list.set([]);
    if (former) this.unsubscribe(former);
    await this.open(key, limit);
  }

  /** Nobody looks at that market any more; the candles that are here stay. */
  end(key: CandleStreamKey): void {
    if (!isSame(this.wanted(), key)) return;
    this.wanted.set(null);
    this.current.set(null);
    this.unsubscribe(key);
  }

  private unsubscribe(key: CandleStreamKey): void {
    this.queries
      .service(PATH)
      .remove(null, { query: key, isChange: false })
      .catch((error) => this.logger.error('[stream] server-side remove failed', error));
  }

  /** What fails is tried again until there is an answer; what is here until then stays. */
  private async open(key: CandleStreamKey, limit = CANDLES, pause = FIRST_PAUSE): Promise<void> {
    clearTimeout(this.nextTry);
    const stream = this.queries.service(PATH);
    try {
      const answer = await stream.find<Page<Candle> | Candle[]>({ query: { ...key, limit } });
      const candles = recordsOf(answer).flatMap(readCandle);
      if (this.wanted() !== key) return;
      // Live ones may have overtaken the answer.
      const last = candles.at(-1)?.time ?? Infinity;
      this.list.update((list) => [...candles, ...list.filter(({ time }) => time > last)]);
      this.current.set(key);
      await stream.create(key, { isChange: false });
      this.logger.trace('[stream] subscribed', key);
    } catch (error) {
      if (this.wanted() !== key) return;
      this.logger.error('[ohlcv find] failed', error);
      const isRefused = reasonOf(error).code === 400; // the pair isn't traded there
      if (isRefused) this.current.set(key);
      else this.nextTry = setTimeout(() => this.open(key, limit, Math.min(2 * pause, LONGEST_PAUSE)), pause);
    }
  }

  private add({ exchange, pair, timeframe, ...candle }: Candle & Partial<CandleStreamKey>): void {
    const key = this.current();
    const origin = { exchange, pair, timeframe };
    // Back ends may leave out whose candle it is.
    if (!key || key !== this.wanted() || (pair && !isSame(key, origin))) {
      this.logger.trace('[stream] stale candle dropped:', origin, candle);
      return;
    }
    const [newest] = readCandle(candle);
    if (!newest) return;
    this.list.update((list) => {
      const isForming = list.at(-1)?.time === newest.time;
      return [...(isForming ? list.slice(0, -1) : list), newest].slice(-CANDLES);
    });
  }
}

const FIGURES = ['time', 'open', 'high', 'low', 'close'] as const;

/** Nothing where it isn't known when the candle began: it has no place among the others. */
function readCandle(candle: Candle): Candle[] {
  const figures = FIGURES.map((name) => [name, numberOf(candle[name])]);
  const read: Candle = { ...candle, ...Object.fromEntries(figures) };
  return read.time ? [read] : [];
}

function isSame(a: CandleStreamKey | null, b: Partial<CandleStreamKey> | null): boolean {
  return a?.exchange === b?.exchange && a?.pair === b?.pair && a?.timeframe === b?.timeframe;
}
