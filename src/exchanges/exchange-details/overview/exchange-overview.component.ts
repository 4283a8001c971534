/*
 * Gathers the figures of the overview: a row of tiles counted from the account, and two ring
 * charts, one of ledger entries by type and one of holdings by worth. The account arrives as an
 * input, while the ledger statistics come from a query in the shared ExchangeImports and so have a
 * loading and an error state of their own. Both lists are computed, and follow whichever of these
 * sources changes.
 */
import { DecimalPipe } from '@angular/common';
import { Component, computed, inject, input } from '@angular/core';
import { CoinIconComponent } from '../../../core/appearance/coin-icon.component';
import { ConvertCurrencyPipe } from '../../../core/currency/convert-currency.pipe';
import { CurrencyService } from '../../../core/currency/currency.service';
import { StatTileComponent } from '../../../kit/stat-tile/stat-tile.component';
import type { ExchangeAccount } from '../../../records/exchange';
import { ExchangeEditor } from '../exchange-editor';
import { getDataCoverageDays, getPairDetails, getTotalDownloadSize } from '../historical-data/stored-candles';
import { ExchangeImports } from '../imports/exchange-imports';
import { BalancesCardComponent } from './balances-card.component';
import { PairListsCardComponent } from './pair-lists-card.component';
import { ShareChartComponent } from './share-chart.component';
import { holdingShares, ledgerTypeShares } from './shares';

/** What the account is worth, what it may trade, and what is known of it here. */
@Component({
  selector: 'exchange-overview',
  imports: [
    BalancesCardComponent,
    CoinIconComponent,
    ConvertCurrencyPipe,
    DecimalPipe,
    PairListsCardComponent,
    ShareChartComponent,
    StatTileComponent,
  ],
  templateUrl: './exchange-overview.component.html',
  host: { class: '@container block' },
})
export class ExchangeOverviewComponent {
  protected readonly editor = inject(ExchangeEditor);
  private readonly imports = inject(ExchangeImports);
  private readonly currencies = inject(CurrencyService);

  readonly account = input.required<ExchangeAccount>();

  /**
   * Lists that the account lacks count as 0. The assets are counted from the real items, so this
   * tile says 0 while the balances card shows its placeholder coins.
   */
  protected readonly tiles = computed(() => {
    const { whitelist, blacklist, balances, downloaded } = this.account();
    const pairs = getPairDetails(downloaded);
    // Worked out from the pair details, hence after them. A coverage of 0 days is shown as "No
    // data".
    const days = getDataCoverageDays(pairs);
    return [
      { label: 'Whitelisted pairs', value: whitelist?.length ?? 0 },
      { label: 'Blacklisted pairs', value: blacklist?.length ?? 0 },
      { label: 'Assets held', value: balances?.items?.length ?? 0 },
      { label: 'Downloaded pairs', value: pairs.length },
      { label: 'Data coverage', value: days ? `${days} days` : 'No data' },
      { label: 'Total data size', value: getTotalDownloadSize(downloaded) },
    ];
  });
  protected readonly charts = computed(() => {
    // Read here and not inside the format function below, so that signals behind them become
    // dependencies of this computed. A change then yields a new format function, which makes the
    // chart build its options anew.
    const [money, currency] = [this.currencies.money(), this.editor.balancesCurrency];
    const { statisticsQuery } = this.imports;
    // Each entry carries its own loading flag, empty text and way of saying a value, so the
    // template can treat both charts alike. The holdings are never loading, as they come with the
    // account.
    return [
      {
        title: 'Ledger Type Distribution',
        text: 'Breakdown of all ledger entries by type',
        loading: statisticsQuery.isPending(),
        empty: statisticsQuery.isLoadingError()
          ? 'The ledger could not be loaded.'
          : 'No ledger data available. Sync ledger to see distribution.',
        shares: ledgerTypeShares(this.imports.ledgerStatistics()),
        // The value of a ledger share is a number of entries, not an amount of money.
        format: (count: number) => `${count} entries`,
      },
      {
        title: 'Holdings Distribution',
        text: 'Current portfolio allocation by fiat value',
        loading: false,
        empty: 'No balance data available. Connect exchange to see holdings.',
        shares: holdingShares(this.account().balances?.items),
        // Holds on to the currency that the balances are in, next to the formatter.
        format: (value: number) => money.format(value, currency),
      },
    ];
  });
}
