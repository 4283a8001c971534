/*
 * Sums up the open strategy from two sources: settings, returns and trailing stop come from the
 * stored record in `StrategyPage`, the indicators from `StrategyEditor`. Unsaved edits of the form
 * therefore don't show in the settings. The values are computed signals, so they follow when the
 * record or the editor's lists change.
 */
import { Component, computed, inject } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { StatTilesComponent } from '../../kit/stat-tile/stat-tiles.component';
import { valuesIn } from '../../records/strategy';
import { HeadlinesComponent } from '../backtest-report/headlines.component';
import { drawTip } from './overview-tips';
import { StrategyEditor } from '../editing/strategy-editor';
import { StrategyPage } from '../editing/strategy-page';
import { StrategyRuns } from '../editing/strategy-runs';
import { StrategyScreen } from '../editing/strategy-screen';
import { RulesCardComponent } from './rules-card.component';
import { summarize, yesNo } from './settings-summary';

/** The stored strategy at a glance, with its latest backtest. */
@Component({
  selector: 'overview-tab',
  imports: [HeadlinesComponent, MatIcon, RulesCardComponent, StatTilesComponent],
  templateUrl: './overview-tab.component.html',
  host: { class: '@container flex flex-col gap-8 p-4 sm:p-6' },
})
export class OverviewTabComponent {
  protected readonly screen = inject(StrategyScreen);
  protected readonly page = inject(StrategyPage);
  protected readonly runs = inject(StrategyRuns);
  private readonly editor = inject(StrategyEditor);

  protected readonly indicators = computed(() => [
    ...this.editor.indicatorsSelected(),
    ...this.editor.indicators(),
  ]);
  /**
   * The `!` relies on the page showing its views only while the record is there; read any earlier,
   * this would work on undefined.
   */
  protected readonly configuration = computed(() => summarize(this.page.strategy()!));
  protected readonly roi = computed(() => valuesIn(this.page.strategy()!).minimal_roi);
  /**
   * An empty list means that the trailing stop is off. `??` puts the dash only where a value is
   * missing, so a stored 0 still appears as 0.
   */
  protected readonly trailing = computed(() => {
    const trailing = this.page.strategy()!.trailing;
    if (!trailing?.trailing_stop) return [];
    return [
      { label: 'Positive', value: trailing.trailing_stop_positive ?? '—' },
      { label: 'Positive Offset', value: trailing.trailing_stop_positive_offset ?? '—' },
      { label: 'Only Offset Reached', value: yesNo(trailing.trailing_only_offset_is_reached) },
    ];
  });

  /**
   * `update` hands the current tip to `drawTip`. The tip is kept in `StrategyScreen`, so it
   * outlives this tab and the change to another strategy.
   */
  protected shuffleTip(): void {
    this.screen.overviewTip.update(drawTip);
  }
}
