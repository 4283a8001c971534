import { Dialog, type DialogRef } from '@angular/cdk/dialog';
import type { ComponentType } from '@angular/cdk/portal';
import { DestroyRef, inject, Injector, Service, signal } from '@angular/core';
import { messageOf } from '../../core/backend/failure';
import { NoticesService } from '../../core/notices/notices.service';
import { TradersService } from '../../core/traders/traders.service';
import type { Trader } from '../../records/trader';
import type { OwnedTrade, TradeKind } from '../lists/trade-figures';
import { RecordNames } from './record-names';
import type { TradeContext } from './trade-sections';

/** Not needed for the first view. */
const PANELS = {
  trade: () => import('./trade-panel.component').then((m) => m.TradePanelComponent),
  trader: () => import('./trader-panel.component').then((m) => m.TraderPanelComponent),
  market: () => import('./market-insights-panel.component').then((m) => m.MarketInsightsPanelComponent),
} satisfies Record<string, () => Promise<ComponentType<unknown>>>;

type Panel = keyof typeof PANELS;

/** By then the dashboard stands. A new release, after which they have other names, often comes while it is open. */
const LOAD_AFTER = 5000;

/**
 * What floats over the dashboard: one trade, one trader, or the market. Each panel shows what it was opened with,
 * and goes with the dashboard.
 */
@Service({ autoProvided: false })
export class DashboardPanels {
  private readonly dialog = inject(Dialog);
  private readonly injector = inject(Injector);
  private readonly notices = inject(NoticesService);
  private readonly traders = inject(TradersService);
  private readonly names = inject(RecordNames);

  readonly selectedTrade = signal<OwnedTrade | null>(null);
  readonly selectedTradeType = signal<TradeKind>('open');
  readonly selectedTrader = signal<Trader | null>(null);
  readonly forceSellLoading = signal(false);

  private readonly shown = new Map<Panel, DialogRef | 'loading'>();

  constructor() {
    const load = () => Object.values(PANELS).forEach((panel) => panel().catch(() => undefined));
    const timer = setTimeout(load, LOAD_AFTER);
    inject(DestroyRef).onDestroy(() => {
      clearTimeout(timer);
      for (const panel of this.shown.keys()) this.hide(panel);
    });
  }

  openTradeDetail(trade: OwnedTrade, kind: TradeKind): void {
    this.selectedTrade.set(trade);
    this.selectedTradeType.set(kind);
    void this.show('trade', `Trade in ${trade.pair}`);
  }

  closeTradeDetail(): void {
    this.hide('trade');
  }

  openTraderDetail(trader: Trader): void {
    this.selectedTrader.set(trader);
    void this.show('trader', trader.name);
  }

  closeTraderDetail(): void {
    this.hide('trader');
  }

  openInsightsPanel(): void {
    void this.show('market', 'Market Insights');
  }

  closeInsightsPanel(): void {
    this.hide('market');
  }

  /** Asks the trader to end the shown trade now; the lists follow once it is sold. */
  async forceSellTrade(): Promise<void> {
    const trade = this.selectedTrade();
    if (!trade?.traderId || !trade.trade_id || this.forceSellLoading()) return;
    this.forceSellLoading.set(true);
    try {
      await this.traders.forceSell(trade.traderId, trade.trade_id);
      this.notices.tell(`Force sell triggered for ${trade.pair}`, 'success', 4000);
      // By now another trade may be shown.
      if (this.selectedTrade() === trade) this.closeTradeDetail();
    } catch (error) {
      this.notices.tell(messageOf(error, 'Force sell failed'), 'error', 5000);
    } finally {
      this.forceSellLoading.set(false);
    }
  }

  contextOf({ strategy = '', exchange = '' }: OwnedTrade): TradeContext {
    return {
      strategyName: this.names.getStrategyDisplayName(strategy),
      strategyId: this.names.getStrategyId(strategy),
      exchangeId: this.names.getExchangeId(exchange),
    };
  }

  /** Where the back end didn't fill in the strategy's record, there is the engine's name for it. */
  strategyOf({ strategy }: Trader): string {
    return strategy?.name || this.names.getStrategyDisplayName(strategy as unknown as string);
  }

  private async show(panel: Panel, ariaLabel: string): Promise<void> {
    if (this.shown.has(panel)) return;
    this.shown.set(panel, 'loading');
    try {
      const component: ComponentType<unknown> = await PANELS[panel]();
      if (this.shown.get(panel) !== 'loading') return; // closed again, or the dashboard is gone
      const opened = this.dialog.open(component, { injector: this.injector, ariaLabel });
      this.shown.set(panel, opened);
      opened.closed.subscribe(() => this.shown.get(panel) === opened && this.shown.delete(panel));
    } catch {
      this.shown.delete(panel);
      this.notices.tell('The details could not be loaded', 'error', 5000);
    }
  }

  private hide(panel: Panel): void {
    const opened = this.shown.get(panel);
    this.shown.delete(panel);
    if (opened !== 'loading') opened?.close();
  }
}
