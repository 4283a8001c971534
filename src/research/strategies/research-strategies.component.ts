/*
 * Backs the list of a session's strategies. The session comes in from the parent, while the open
 * strategy and its active backtest are read from the injected report, so the parameters follow
 * whenever either changes there. The rest hands helper functions to the template and picks a
 * colour for a run's status.
 */
import { DecimalPipe } from '@angular/common';
import { Component, computed, inject, input } from '@angular/core';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatExpansionModule } from '@angular/material/expansion';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatTooltip } from '@angular/material/tooltip';
import { smallPercent } from '../../core/figures';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { StateComponent } from '../../kit/state/state.component';
import type { BacktestRun } from '../../records/run';
import { readReport } from '../../runs';
import { getStrategyRating, strategyStepInfo } from '../rating';
import { ResearchPage } from '../research-page';
import { ResearchReport } from '../research-report';
import { sessionStatusLabel, type ShownSession } from '../session-events';
import { parametersOf } from './parameters';

/**
 * Keyed by the exact status text; a status without an entry gets the tone that toneOfRun falls
 * back to.
 */
const RUN_TONES: Readonly<Record<string, string>> = { SUCCEEDED: 'text-profit', FAILED: 'text-loss' };

/** The strategies that a session has brought so far; the open one tells of its runs. */
@Component({
  selector: 'research-strategies',
  imports: [
    DecimalPipe,
    MatButton,
    MatExpansionModule,
    MatIcon,
    MatIconButton,
    MatProgressSpinner,
    MatTooltip,
    StateComponent,
    TzDatePipe,
  ],
  templateUrl: './research-strategies.component.html',
  host: { class: 'flex h-full flex-col' },
})
export class ResearchStrategiesComponent {
  protected readonly page = inject(ResearchPage);
  protected readonly report = inject(ResearchReport);

  /**
   * Required, so reading it before the parent has bound it throws; it can't be used in the
   * constructor.
   */
  readonly session = input.required<ShownSession>();

  /**
   * Without an active backtest parametersOf returns an empty list, so the template needs no check
   * of its own for undefined.
   */
  protected readonly parameters = computed(() =>
    parametersOf(this.report.activeBacktest(), this.report.strategy()),
  );

  /**
   * A template reaches the members of its class, not the imports of the module, so these functions
   * are held as fields.
   */
  protected readonly ratingOf = getStrategyRating;
  protected readonly stepOf = strategyStepInfo;
  protected readonly smallPercent = smallPercent;
  protected readonly readReport = readReport;
  protected readonly statusLabel = sessionStatusLabel;

  protected toneOfRun({ status }: BacktestRun): string {
    return RUN_TONES[status] ?? 'text-warning';
  }
}
