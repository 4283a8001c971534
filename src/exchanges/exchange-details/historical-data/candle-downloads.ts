import { computed, inject, linkedSignal, Service, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { injectQuery } from '@tanstack/angular-query-experimental';
import type { DateTime } from 'luxon';
import { delay, filter, tap } from 'rxjs';
import type { Page } from '../../../core/backend/backend.service';
import { QueryService } from '../../../core/backend/query.service';
import { ExchangesService } from '../../../core/exchanges/exchanges.service';
import { recordsOf } from '../../../core/store/queries';
import { LoggerService } from '../../../kit/logger/logger.service';
import type { DownloadOverrides, DownloadWebhookEvent } from '../../../records/exchange';
import { ExchangeEditor } from '../exchange-editor';

/** Nothing for all there is, a number of days up to now, or days that the user picks. */
export type DateRangePreset = '' | '7' | '30' | '60' | '90' | 'custom';

const PROGRESS = 'exchanges/download/webhooks';
/** The server writes the inventory of an account while it tells that the download has finished. */
const WRITING = 2000;

/** Which candles are to be downloaded for the open account, and how far that is. */
@Service({ autoProvided: false })
export class CandleDownloads {
  private readonly queries = inject(QueryService);
  private readonly store = inject(ExchangesService);
  private readonly editor = inject(ExchangeEditor);
  private readonly logger = inject(LoggerService);

  readonly availableTimeframes = '1m 5m 15m 30m 1h 2h 4h 6h 8h 12h 1d 3d 1w'.split(' ');
  /** In the order in which they were chosen. */
  readonly selectedTimeframes = signal('1m 5m 30m 2h 6h 12h 1d 1w'.split(' '));
  readonly dateRangePreset = signal<DateRangePreset>('');
  readonly downloadTimerangeStart = signal<DateTime | null>(null);
  readonly downloadTimerangeEnd = signal<DateTime | null>(null);

  /** Whatever is news of the account, it comes with the candles that it has. */
  readonly isDownloading = linkedSignal({ source: this.editor.exchange, computation: () => false });
  readonly error = linkedSignal({ source: this.editor.activeId, computation: () => '' });

  /** Tells the downloads of this page from others. */
  private readonly nonce = randomUuid();
  private readonly progressQuery = injectQuery(
    this.queries.find<Page<DownloadWebhookEvent>>(
      PROGRESS,
      () => ({
        $limit: 10,
        $sort: { createdAt: -1 },
        event: 'download',
        nonce: this.nonce,
        exchangeId: this.editor.activeId(),
      }),
      { enabled: () => !!this.editor.activeId() },
    ),
  );
  /** What the server has told of the downloads, newest first. */
  readonly downloads = computed(() => recordsOf(this.progressQuery.data()));

  constructor() {
    this.queries
      .on<DownloadWebhookEvent>(PROGRESS, 'created')
      .pipe(
        tap(() => void this.queries.invalidate(PROGRESS)),
        filter(({ finished }) => !!finished),
        tap(({ nonce, createdAt }) => {
          this.logger.log('Finished downloading data (async)', nonce, createdAt);
          this.isDownloading.set(false);
        }),
        delay(WRITING),
        takeUntilDestroyed(),
      )
      .subscribe(() => void this.queries.invalidate('exchanges'));
  }

  isTimeframeSelected(timeframe: string): boolean {
    return this.selectedTimeframes().includes(timeframe);
  }

  toggleTimeframe(timeframe: string): void {
    this.selectedTimeframes.update((chosen) =>
      chosen.includes(timeframe) ? chosen.filter((other) => other !== timeframe) : [...chosen, timeframe],
    );
  }

  onDateRangePresetChange(preset: DateRangePreset, now: DateTime): void {
    this.dateRangePreset.set(preset);
    if (preset === 'custom') return; // it begins with the days that are set
    this.downloadTimerangeStart.set(preset ? now.minus({ days: Number(preset) }) : null);
    this.downloadTimerangeEnd.set(preset ? now : null);
  }

  async dataDownload(): Promise<void> {
    const { _id } = this.editor.exchange()!;
    const overrides = this.overrides();
    this.isDownloading.set(true);
    try {
      const options = Object.keys(overrides).length ? { overrides } : {};
      const answer = await this.store.dataDownload(_id, this.nonce, options);
      this.logger.trace('Finished download, response from the request', answer);
      this.error.set('');
    } catch (error) {
      this.logger.error('The download has failed', error);
      if (_id === this.editor.activeId()) this.error.set((error as Error).message);
    } finally {
      this.isDownloading.set(false);
    }
  }

  private overrides(): DownloadOverrides {
    const timeframes = this.selectedTimeframes();
    const timerange = formatTimerange(this.downloadTimerangeStart(), this.downloadTimerangeEnd());
    return { ...(timeframes.length && { timeframes }), ...(timerange && { timerange }) };
  }
}

/** Nothing without a first day; without a last one the range goes on up to now. */
export function formatTimerange(start: DateTime | null, end: DateTime | null): string | undefined {
  return start ? `${start.toFormat('yyyyMMdd')}-${end?.toFormat('yyyyMMdd') ?? ''}` : undefined;
}

/** `crypto.randomUUID` only exists on secure pages; the address of a blob has one everywhere. */
function randomUuid(): string {
  const address = URL.createObjectURL(new Blob());
  URL.revokeObjectURL(address);
  return address.slice(-36);
}
