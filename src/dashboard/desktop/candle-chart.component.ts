/*
 * Builds the options of a candlestick chart in two stages. The computed follows the store: it
 * converts candles and trade markers to the display currency and to milliseconds, and returns a
 * function. That function takes the palette and the width, on which the colours, the marks of the
 * time axis and the choice of labelled markers depend. Everything after the first stage relies on
 * prices that are already multiplied by `rate`, so none may be converted twice.
 */
import { Component, computed, inject } from '@angular/core';
import { CurrencyService } from '../../core/currency/currency.service';
import { formatMoney } from '../../core/currency/format-money';
import { formatDateIn } from '../../core/timezone/format-date';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { ChartComponent } from '../../kit/chart/chart.component';
import { timeAxis, type Palette } from '../../kit/chart/chart-options';
import { valueAxis } from '../../kit/chart/value-axis';
import { CryptoService } from '../crypto.service';
import { markPattern, marksOf } from './clock-marks';
import { formatPrice, priceScale } from './price';
import { tradeMarkers, withRoom, type TradeMarker } from './trade-markers';

/** The candles of the chosen market, and where the user's traders bought and sold. */
@Component({
  selector: 'candle-chart',
  imports: [ChartComponent],
  template: `<kit-chart class="h-full" [label]="'Price of ' + pair()" [options]="options()" />`,
  host: { class: 'block h-full' },
})
export class CandleChartComponent {
  private readonly store = inject(CryptoService);
  private readonly currencies = inject(CurrencyService);
  private readonly zone = inject(TimezoneService);

  /**
   * Empty while no market is chosen; the options are still built then.
   */
  protected readonly pair = computed(() => this.store.activePair() ?? '');
  protected readonly options = computed(() => {
    const [pair, zone] = [this.pair(), this.zone.timezone];
    const { rate, currency } = priceScale(pair, this.currencies.money());
    const price = (value: number) => formatPrice(value, currency);
    const write = (time: number, format: string) => formatDateIn(zone, time, format);
    // The store's times are in seconds and the chart's in milliseconds: 1,700,000,000 becomes
    // 1,700,000,000,000.
    const candles = this.store.candlesSig().map(({ time, open, high, low, close }) => ({
      time: 1000 * time,
      open: open * rate,
      high: high * rate,
      low: low * rate,
      close: close * rate,
    }));
    // Without candles the chart begins at Infinity, which is later than any trade.
    const begin = candles.at(0)?.time ?? Infinity;
    // Takes the same `rate` as the candles, or the circles would stand beside the prices at which
    // the trades were made.
    const markers = tradeMarkers(this.store.trades(), pair, begin).map(({ x, y, side }) => ({
      x,
      y: y * rate,
      side,
    }));

    return (color: Palette, width: number) => {
      const [rising, falling] = [color('chart-profit'), color('chart-loss')];
      // Lows and highs are enough to span the axis, since open and close lie between them. In
      // `write`, 0 decimals stay 0, 1 becomes 2, and 4 stay 4.
      const ruler = valueAxis(
        color,
        candles.flatMap(({ low, high }) => [low, high]),
        // No cents unless they tell the marks apart, and never tenths.
        { write: (value, decimals) => formatMoney(value, currency, decimals && Math.max(2, decimals)) },
      );
      const marks = marksOf(
        candles.map(({ time }) => time),
        { width, zone },
      );
      // Holds the markers that get a label. `has` compares by identity below, so the series has to
      // be drawn from these same `markers` objects and not from copies.
      const labelled = withRoom(markers, candles, width);
      // A row of the series is time, open, close, low, high, the order that a candlestick series
      // expects, which differs from that of the fields. The price axis hides its labels when there
      // are no candles to give it a range.
      return {
        grid: { top: 16, right: 8 },
        tooltip: {
          axisPointer: {
            type: 'cross',
            lineStyle: { color: color('mat-sys-outline'), type: 'solid' },
            crossStyle: { color: color('mat-sys-outline'), type: 'solid' },
            label: {
              backgroundColor: color('mat-sys-surface-container-highest'),
              color: color('mat-sys-on-surface'),
            },
          },
          formatter: ([point]: { dataIndex: number }[]) => {
            // The series maps `candles` one to one, so its index finds the candle here too.
            // Filtering only one of them would show the wrong prices.
            const candle = candles[point?.dataIndex];
            // An empty text where no candle is under the pointer.
            if (!candle) return '';
            const { open, high, low, close } = candle;
            return [
              write(candle.time, 'dd/MM/yyyy, HH:mm'),
              `O: ${price(open)}&nbsp; H: ${price(high)}`,
              `L: ${price(low)}&nbsp; C: ${price(close)}`,
            ].join('<br>');
          },
        },
        xAxis: {
          ...timeAxis(color, marks, {
            // The pattern depends on the distance between all marks, so the whole list goes along
            // with each time.
            mark: (time) => markPattern(time, marks, zone),
            pointer: 'dd/MM, HH:mm',
            format: write,
          }),
          boundaryGap: ['1%', '1%'],
        },
        yAxis: {
          ...ruler,
          position: 'right',
          axisLabel: { ...ruler.axisLabel, show: !!candles.length },
          axisPointer: { label: { formatter: ({ value }: { value: number }) => price(value) } },
        },
        series: [
          {
            type: 'candlestick',
            name: pair,
            itemStyle: { color: rising, borderColor: rising, color0: falling, borderColor0: falling },
            data: candles.map(({ time, open, high, low, close }) => [time, open, close, low, high]),
            markPoint: {
              symbol: 'circle',
              symbolSize: 8,
              data: markers.map((marker) => drawMarker(marker, color, labelled.has(marker))),
            },
          },
        ],
      };
    };
  });
}

/**
 * Buys are labelled below their circle and sells above, which keeps the two apart when they are
 * close. A marker without room keeps its circle and loses only the text, whose border in the
 * surface colour sets it off from the candles.
 */
function drawMarker({ x, y, side }: TradeMarker, color: Palette, labelled: boolean): object {
  const ink = color(side === 'buy' ? 'info' : 'warning');
  return {
    name: side.toUpperCase(),
    coord: [x, y],
    itemStyle: { color: ink, borderColor: color('mat-sys-surface'), borderWidth: 1 },
    label: {
      show: labelled,
      formatter: side.toUpperCase(),
      position: side === 'buy' ? 'bottom' : 'top',
      color: ink,
      fontSize: 10,
      fontWeight: 600,
      textBorderColor: color('mat-sys-surface'),
      textBorderWidth: 2,
    },
  };
}
