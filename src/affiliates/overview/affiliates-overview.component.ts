/*
 * Turns the loaded clicks, referrals and commissions into the partner's referral link, the figure
 * tiles, the funnel and a chart of monthly earnings. The values are computed from the store's
 * streams, with a list that is not there counted as empty; `isUnknown` and `isFunnelUnknown` tell
 * such a zero apart from a real one after a failed load. `follow` tracks the joining and, once it
 * has ended with a profile, scrolls back to the top of this component.
 */
import { afterNextRender, Component, computed, ElementRef, inject, Injector, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatIcon } from '@angular/material/icon';
import { SITE_ORIGIN } from '../../core/site-origin';
import { digits } from '../../core/figures';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { ChartComponent } from '../../kit/chart/chart.component';
import { axis, type Palette } from '../../kit/chart/chart-options';
import { valueAxis } from '../../kit/chart/value-axis';
import { StatTileComponent } from '../../kit/stat-tile/stat-tile.component';
import { FigureComponent } from '../../kit/state/figure.component';
import { StateComponent } from '../../kit/state/state.component';
import { AffiliatesService } from '../affiliates.service';
import { buildFunnel, countBy, coverageOf, dollars, monthlyEarnings, sumOf } from '../figures';
import { Copied, CopyButtonComponent } from '../parts/copy-button.component';
import { JoinCardComponent } from './join-card.component';

/** The partner's link and what it has brought; for everybody else, how to join. */
@Component({
  selector: 'affiliates-dashboard-overview',
  imports: [
    ChartComponent,
    CopyButtonComponent,
    FigureComponent,
    JoinCardComponent,
    MatIcon,
    StatTileComponent,
    StateComponent,
  ],
  providers: [Copied],
  templateUrl: './affiliates-overview.component.html',
  host: { class: 'block scroll-mt-4 sm:scroll-mt-6' },
})
export class AffiliatesOverviewComponent {
  private readonly store = inject(AffiliatesService);
  private readonly zone = inject(TimezoneService);
  private readonly origin = inject(SITE_ORIGIN);
  private readonly injector = inject(Injector);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef);
  private readonly clicks = toSignal(this.store.clicks$);
  private readonly commissions = toSignal(this.store.commissions$);
  private readonly referrals = toSignal(this.store.referrals$);

  protected readonly affiliate = toSignal(this.store.affiliate$);
  /** The card to join by stays until all is there. */
  protected readonly joining = signal(false);

  /**
   * Empty as long as there is no profile or it has no code.
   */
  protected readonly referralLink = computed(() => {
    const code = this.affiliate()?.referralCode;
    return code ? `${this.origin}/sign-up?ref=${code}` : '';
  });
  /**
   * The first entry of each row names the list its figure is made from, and `isUnknown` is asked
   * about that list. If only the clicks failed to load, the other tiles stay valid.
   */
  protected readonly figures = computed(() => {
    const commissions = this.commissions() ?? [];
    // Approved commissions count as pending until they are paid. With 10 pending, 5 approved and
    // 20 paid, the tiles show 35 in total, 15 pending and 20 paid.
    const sum = (...states: string[]) =>
      dollars(sumOf(commissions.filter(({ status }) => states.includes(status))));
    // `count` is declared further down, which works because a computed value runs only when first
    // read, after the fields are set.
    const paid = this.count(countBy(commissions, 'paid'));
    const figures = [
      ['commissions', 'Total Earnings', dollars(sumOf(commissions)), 'currency-dollar', 'text-profit', ''],
      ['commissions', 'Pending', sum('pending', 'approved'), 'clock', 'text-warning', 'text-warning'],
      ['commissions', 'Paid', sum('paid'), 'check-circle', 'text-profit', 'text-profit'],
      [
        'clicks',
        'Total Clicks',
        this.count(this.clicks()?.length ?? 0),
        'cursor-arrow-rays',
        'text-info',
        '',
      ],
      ['referrals', 'Signups', this.count(this.referrals()?.length ?? 0), 'user-plus', 'text-info', ''],
      ['commissions', 'Paid Conversions', paid, 'arrow-trending-up', 'text-violet', ''],
    ] as const;
    return figures.map(([of, label, value, icon, iconTone, tone]) => ({
      label,
      value,
      icon,
      iconTone,
      tone,
      isUnknown: this.store.isUnknown(of),
    }));
  });
  /**
   * Payouts, coupons and links are left out, since no figure here is made from them. With 200
   * clicks loaded and fewer of the others, only the clicks are mentioned.
   */
  protected readonly coverage = computed(() =>
    coverageOf({ clicks: this.clicks(), commissions: this.commissions(), referrals: this.referrals() }),
  );
  protected readonly funnelSteps = computed(() =>
    buildFunnel(this.clicks() ?? [], this.referrals() ?? [], this.commissions() ?? []),
  );
  /**
   * The steps combine three lists, so one that is unknown makes the whole funnel unknown.
   */
  protected readonly isFunnelUnknown = computed(() =>
    this.store.isUnknown('clicks', 'referrals', 'commissions'),
  );
  /**
   * The time zone decides the month: a commission from 02:00 UTC on 1 February belongs to January
   * in New York.
   */
  protected readonly months = computed(() => monthlyEarnings(this.commissions() ?? [], this.zone.timezone));
  /**
   * Months without a commission get no bar, so neighbouring bars need not be consecutive months.
   * The leading 0 gives the value axis a number to work with even when there are no months.
   */
  protected readonly chart = computed(() => {
    const months = this.months();
    return (color: Palette) => ({
      tooltip: { valueFormatter: (value: number) => `$${value.toFixed(2)}` },
      xAxis: {
        type: 'category',
        data: months.map(([month]) => month),
        ...axis(color),
        splitLine: { show: false },
      },
      yAxis: valueAxis(color, [0, ...months.map(([, sum]) => sum)]),
      series: [
        {
          type: 'bar',
          name: 'Earnings',
          barWidth: '50%',
          color: color('chart-3'),
          itemStyle: { borderRadius: 4 },
          data: months.map(([, sum]) => sum),
        },
      ],
    });
  });
  protected readonly count = (value: number) => digits(value, 0);

  /** Who joins has scrolled to the end of the terms; the link stands above. */
  protected follow(joining: boolean): void {
    this.joining.set(joining);
    // Nothing scrolls while the joining goes on, nor when it ends without a profile.
    if (joining || !this.affiliate()) return;
    const show = () => this.host.nativeElement.scrollIntoView({ block: 'start' });
    // Waits for the next render, so that the scroll goes by the layout after `joining` has
    // changed. The injector is passed because this runs outside an injection context, where
    // `afterNextRender` would otherwise throw.
    afterNextRender(show, { injector: this.injector });
  }
}
