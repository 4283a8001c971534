import { Service, signal } from '@angular/core';
import type { DateTime } from 'luxon';
import { randomUuid } from '../../../core/store/random-uuid';
import type { DownloadOverrides } from '../../../records/exchange';

/** Nothing for all there is, a number of days up to now, or days that the user picks. */
export type DateRangePreset = '' | '7' | '30' | '60' | '90' | 'custom';

/** Which candles are to be downloaded: the choice stays when another account is opened. */
@Service({ autoProvided: false })
export class DownloadChoice {
  readonly availableTimeframes = '1m 5m 15m 30m 1h 2h 4h 6h 8h 12h 1d 3d 1w'.split(' ');
  /** In the order in which they were chosen. */
  readonly selectedTimeframes = signal('1m 5m 30m 2h 6h 12h 1d 1w'.split(' '));
  readonly dateRangePreset = signal<DateRangePreset>('');
  readonly downloadTimerangeStart = signal<DateTime | null>(null);
  readonly downloadTimerangeEnd = signal<DateTime | null>(null);
  /** Tells the downloads of this page from others. */
  readonly nonce = randomUuid();

  isTimeframeSelected(timeframe: string): boolean {
    return this.selectedTimeframes().includes(timeframe);
  }

  toggleTimeframe(timeframe: string): void {
    this.selectedTimeframes.update((chosen) =>
      chosen.includes(timeframe) ? chosen.filter((other) => other !== timeframe) : [...chosen, timeframe],
    );
  }

  onDateRangePresetChange(preset: DateRangePreset, today: DateTime): void {
    this.dateRangePreset.set(preset);
    if (preset === 'custom') return; // it begins with the days that are set
    this.downloadTimerangeStart.set(preset ? today.minus({ days: Number(preset) }) : null);
    this.downloadTimerangeEnd.set(preset ? today : null);
  }

  overrides(): DownloadOverrides {
    const timeframes = this.selectedTimeframes();
    const timerange = formatTimerange(this.downloadTimerangeStart(), this.downloadTimerangeEnd());
    return { ...(timeframes.length && { timeframes }), ...(timerange && { timerange }) };
  }
}

/** Nothing without a first day; without a last one the range goes on up to now. */
export function formatTimerange(start: DateTime | null, end: DateTime | null): string | undefined {
  return start ? `${start.toFormat('yyyyMMdd')}-${end?.toFormat('yyyyMMdd') ?? ''}` : undefined;
}
