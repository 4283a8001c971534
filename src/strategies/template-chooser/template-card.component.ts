/*
 * Prepares one template for display: its indicators, its metrics, a badge for its risk profile and
 * the name of its source. All of it is derived from the template input. The card does not hold the
 * selection: it is told whether it is selected, and choose reports a pick without a value, so the
 * parent has to know which card it came from.
 */
import { Component, computed, input, output } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { MatTooltip } from '@angular/material/tooltip';
import { digits, share } from '../../core/figures';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { getTemplateProfile } from './sort-templates';
import type { StrategyTemplate } from '../../records/strategy';

/**
 * Keyed by the results of getTemplateProfile: a profile added there needs a label and a look here
 * too.
 */
const PROFILES = {
  aggressive: { label: 'Aggressive', look: 'bg-loss-soft text-loss' },
  moderate: { label: 'Moderate', look: 'bg-warning-soft text-warning' },
  conservative: { label: 'Conservative', look: 'bg-profit-soft text-profit' },
};

/** A template with what it watches and how it has done. */
@Component({
  selector: 'template-card',
  imports: [MatIcon, MatTooltip, TzDatePipe],
  templateUrl: './template-card.component.html',
})
export class TemplateCardComponent {
  readonly template = input.required<StrategyTemplate>();
  readonly selected = input(false);
  readonly choose = output();

  protected readonly indicators = computed(() => this.template().values?.indicators ?? []);
  protected readonly metrics = computed(() => this.template().origin?.metrics ?? {});
  protected readonly profile = computed(() => PROFILES[getTemplateProfile(this.template().values?.interval)]);
  protected readonly source = computed(() => {
    const { source } = this.template();
    if (source === 'community') return 'Community';
    // A template without a source counts as official; any other unknown source gets an empty text.
    return !source || source === 'official' ? 'Official' : '';
  });

  protected readonly digits = digits;
  protected readonly share = share;

  protected tone(value?: number): string {
    // Catches zero and NaN as well as a missing figure, so none of them is coloured as a gain or a
    // loss.
    if (!value) return '';
    return value > 0 ? 'text-profit' : 'text-loss';
  }
}
