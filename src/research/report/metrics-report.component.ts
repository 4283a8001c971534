/*
 * Prepares the blocks of a run's report from two signals of `ResearchReport`: the active figures
 * and the active backtest. Figures may be known while the backtest is not, so each value is
 * derived from just one of them and copes with its absence. Within this class, `full` changes only
 * the hints and the colours of the counts.
 */
import { Component, computed, inject, input } from '@angular/core';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { StatTileComponent } from '../../kit/stat-tile/stat-tile.component';
import { StatTilesComponent } from '../../kit/stat-tile/stat-tiles.component';
import { CellDirective } from '../../kit/table/cell.directive';
import { TableComponent } from '../../kit/table/table.component';
import {
  DailyProfitComponent,
  FigureStripComponent,
  OutcomeRingComponent,
  outcomesOf,
  whyNothingWasBought,
} from '../../runs';
import { ResearchReport } from '../research-report';
import { balances, counts, PAIR, PAIRS, ratios, summary } from './metrics-figures';

/** All figures of the run that is shown. */
@Component({
  selector: 'metrics-report',
  imports: [
    CellDirective,
    CoinIconComponent,
    DailyProfitComponent,
    FigureStripComponent,
    OutcomeRingComponent,
    StatTileComponent,
    StatTilesComponent,
    TableComponent,
  ],
  templateUrl: './metrics-report.component.html',
  host: { class: 'flex flex-col gap-6 empty:hidden' },
})
export class MetricsReportComponent {
  private readonly report = inject(ResearchReport);

  /** On the tab of its own, where figures are explained at length and have no colours. */
  readonly full = input(false);

  /**
   * The report's own signal, not a copy, so a change of run shows at once.
   */
  protected readonly figures = this.report.activeMetrics;
  /** Of a run that is still to come, or was deleted, only the session's own figures are known. */
  protected readonly results = computed(() => this.report.activeBacktest()?.results);
  protected readonly failure = computed(() => this.results()?.error);
  /**
   * Without figures an empty object is passed, as in the blocks below, so they still yield tiles.
   */
  protected readonly lull = computed(() => whyNothingWasBought(this.figures() ?? {}));
  protected readonly outcomes = computed(() => outcomesOf(this.results(), ['Sell signal']));
  protected readonly days = computed(() => this.results()?.daily_profit ?? []);

  /**
   * Inside the callback `ratios` is the imported function; the field would need `this`. `more` is
   * taken out of each tile and, when `full`, joined to the hint with a space.
   */
  protected readonly ratios = computed(() =>
    ratios(this.figures() ?? {}).map(({ hint, more, ...tile }) => ({
      ...tile,
      hint: more && this.full() ? `${hint} ${more}` : hint,
    })),
  );
  protected readonly summary = computed(() => summary(this.figures() ?? {}));
  protected readonly balances = computed(() => balances(this.figures() ?? {}));
  /**
   * Negated: the full report is the one without colours.
   */
  protected readonly counts = computed(() => counts(this.figures() ?? {}, !this.full()));
  /**
   * A template reaches only members of its class, hence these two fields for module constants.
   */
  protected readonly pair = PAIR;
  protected readonly pairColumns = PAIRS;
}
