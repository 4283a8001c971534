import { computed, inject, linkedSignal, Service, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { injectQuery } from '@tanstack/angular-query-experimental';
import { delay, filter, tap } from 'rxjs';
import { QueryService } from '../../../core/backend/query.service';
import { ExchangesService } from '../../../core/exchanges/exchanges.service';
import { LoggerService } from '../../../kit/logger/logger.service';
import type { DownloadWebhookEvent } from '../../../records/exchange';
import { ExchangeEditor } from '../exchange-editor';
import { DownloadChoice } from './download-choice';

const PROGRESS = 'exchanges/download/webhooks';
/** The server writes the inventory of an account while it tells that the download has finished. */
const WRITING = 2000;

/** The downloads of candles for the open account, and how far they are. */
@Service({ autoProvided: false })
export class CandleDownloads {
  private readonly queries = inject(QueryService);
  private readonly store = inject(ExchangesService);
  private readonly editor = inject(ExchangeEditor);
  private readonly choice = inject(DownloadChoice);
  private readonly logger = inject(LoggerService);

  /** Whatever is news of the account, it comes with the candles that it has. */
  readonly isDownloading = linkedSignal({ source: this.editor.exchange, computation: () => false });
  readonly error = signal('');

  private readonly progressQuery = injectQuery(
    this.queries.records(PROGRESS, () => ({
      $limit: 10,
      $sort: { createdAt: -1 },
      event: 'download',
      nonce: this.choice.nonce,
      exchangeId: this.editor.id,
    })),
  );
  /** What the server has told of the downloads, newest first. */
  readonly downloads = computed(() => this.progressQuery.data() ?? []);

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

  async dataDownload(): Promise<void> {
    const overrides = this.choice.overrides();
    this.isDownloading.set(true);
    try {
      const options = Object.keys(overrides).length ? { overrides } : {};
      const answer = await this.store.dataDownload(this.editor.id, this.choice.nonce, options);
      this.logger.trace('Finished download, response from the request', answer);
      this.error.set('');
    } catch (error) {
      this.logger.error('The download has failed', error);
      this.error.set((error as Error).message);
    } finally {
      this.isDownloading.set(false);
    }
  }
}
