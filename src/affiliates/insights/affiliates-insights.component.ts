/*
 * Ranks the partner's links and coupons, derives advice and prepares a chart of the last 14 days.
 * Everything is computed from the lists the store holds, with a missing list treated as empty, so
 * the results follow each new load. The calculations themselves are in `figures`; this class
 * selects the inputs and shapes the chart.
 */
import { Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatIcon } from '@angular/material/icon';
import { ChartComponent } from '../../kit/chart/chart.component';
import { axis, fading, type Palette } from '../../kit/chart/chart-options';
import { valueAxis } from '../../kit/chart/value-axis';
import { AffiliatesService } from '../affiliates.service';
import { best, getDiscountDisplay, recommendationsFor, trendOf } from '../figures';
import { SectionComponent } from '../parts/section.component';

/**
 * The order matters: `trend` pairs these with its counts by position, clicks first and commissions
 * second.
 */
const SERIES = [
  { name: 'Clicks', colour: 'rgb(99, 102, 241)' },
  { name: 'Conversions', colour: 'rgb(34, 197, 94)' },
];

/** What works best, and what to try next. */
@Component({
  selector: 'affiliates-insights',
  imports: [ChartComponent, MatIcon, SectionComponent],
  templateUrl: './affiliates-insights.component.html',
  host: { class: 'flex flex-col gap-8' },
})
export class AffiliatesInsightsComponent {
  private readonly store = inject(AffiliatesService);
  private readonly links = toSignal(this.store.links$);
  private readonly coupons = toSignal(this.store.coupons$);
  protected readonly commissions = toSignal(this.store.commissions$);

  protected readonly clicks = toSignal(this.store.clicks$);
  /**
   * Gives five links at most; one without a `clickCount` ranks as zero.
   */
  protected readonly topLinks = computed(() => best(this.links() ?? [], ({ clickCount }) => clickCount));
  protected readonly topCoupons = computed(() =>
    best(this.coupons() ?? [], ({ currentUses }) => currentUses),
  );
  /**
   * Lists still on their way count as empty too, so the advice for a partner without links or
   * coupons can apply until they arrive.
   */
  protected readonly recommendations = computed(() =>
    recommendationsFor({
      clicks: this.clicks() ?? [],
      links: this.links() ?? [],
      coupons: this.coupons() ?? [],
      commissions: this.commissions() ?? [],
    }),
  );
  /**
   * Yields a function of the palette rather than finished options, so the same data can be drawn
   * again in other colours.
   */
  protected readonly trend = computed(() => {
    // Both cover the same UTC days, which is why the dates of the first can label the axis for
    // both, "2026-03-08" as "03-08". The store loads at most 200 of each, so the counts go no
    // further than those.
    const trends = [trendOf(this.clicks() ?? []), trendOf(this.commissions() ?? [])];
    return (color: Palette) => ({
      xAxis: {
        type: 'category',
        boundaryGap: false,
        data: trends[0].map(({ date }) => date.slice(5)),
        ...axis(color),
        splitLine: { show: false },
      },
      yAxis: valueAxis(color, [0, ...trends.flat().map(({ count }) => count)]),
      series: SERIES.map(({ name, colour }, place) => ({
        type: 'line',
        name,
        smooth: true,
        smoothMonotone: 'x',
        symbol: 'none',
        color: colour,
        lineStyle: { width: 2 },
        areaStyle: fading(colour, 0.3, 0.05),
        data: trends[place].map(({ count }) => count),
      })),
    });
  });

  protected readonly series = SERIES;
  protected readonly getDiscountDisplay = getDiscountDisplay;
}
