/*
 * Shows the strategy templates as cards, preselects one and saves the choice to the onboarding
 * record. On creation it checks the progress first and either passes on to another step or loads
 * the templates if none are there yet. The list arrives through the service's stream, and the
 * selection and the cards are derived from it. Saving runs inside the flow, so an error thrown
 * there is reported and the button is released.
 */
import { Component, computed, DestroyRef, inject, linkedSignal, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { recordsOf } from '../../core/store/queries';
import { StrategiesService } from '../../core/strategies/strategies.service';
import { LoggerService } from '../../kit/logger/logger.service';
import { StateComponent } from '../../kit/state/state.component';
import type { StrategyTemplate } from '../../records/strategy';
import { ChoiceCardComponent } from '../step/choice-card.component';
import { StepFlow } from '../step/step-flow';
import { StepFrameComponent } from '../step/step-frame.component';
import { StepIntroductionComponent, type Feature } from '../step/step-introduction.component';

/** The third step: the template that the user's first strategy is made from. */
@Component({
  selector: 'app-strategies',
  imports: [ChoiceCardComponent, StateComponent, StepFrameComponent, StepIntroductionComponent],
  templateUrl: './strategies.component.html',
  providers: [StepFlow],
  host: { class: 'flex grow flex-col' },
})
export class StrategiesComponent {
  private readonly flow = inject(StepFlow);
  private readonly strategies = inject(StrategiesService);
  private readonly logger = inject(LoggerService);
  private readonly page = inject(DestroyRef);

  private readonly answer = toSignal(this.strategies.templates$, { initialValue: null });
  readonly templates = computed(() => recordsOf(this.answer()));
  /** The first one, until the user has chosen another one that is still there. */
  readonly selectedStrategyTemplate = linkedSignal<StrategyTemplate[], string | undefined>({
    source: this.templates,
    // With templates a and b and nothing chosen, a is selected. If the user picks b, b survives a
    // new list that contains it and gives way to the first template otherwise. An empty list keeps
    // the choice, which also prevents reading the id of a missing first element.
    computation: (templates, previous) => {
      const chosen = previous?.value;
      const kept = !templates.length || templates.some(({ _id }) => _id === chosen);
      return kept ? chosen : templates[0]._id;
    },
  });
  readonly loading = this.flow.loading;
  protected readonly failure = signal('');

  /**
   * Recomputed when either the list or the selection changes, so the selected flag needs no
   * separate upkeep.
   */
  protected readonly cards = computed(() =>
    this.templates().map((template) => ({
      ...template,
      stoploss: percent(template.values?.stoploss),
      selected: template._id === this.selectedStrategyTemplate(),
    })),
  );
  protected readonly features: Feature[] = [
    {
      title: 'Battle-Tested',
      line: 'Proven strategies used by successful traders',
      icon: 'heroicons_outline:chart-bar',
    },
    {
      title: 'Fully Customizable',
      line: 'Modify all parameters and indicators as needed',
      icon: 'heroicons_outline:cog-6-tooth',
    },
    {
      title: 'Risk Protection',
      line: 'Built-in stop-loss and risk management features',
      icon: 'heroicons_outline:shield-exclamation',
    },
    {
      title: 'Quick Start',
      line: 'Get started immediately with pre-configured settings',
      icon: 'heroicons_outline:rocket-launch',
    },
  ];

  constructor() {
    void this.open();
  }

  selectTemplate(id: string): void {
    this.selectedStrategyTemplate.set(id);
  }

  next(): Promise<void> {
    return this.flow.submit('Error saving strategy selection', async () => {
      const templateId = String(this.selectedStrategyTemplate());
      const { step, status } = await this.flow.save(await this.flow.newest(), { templateId });
      // An unexpected step alone is only logged. The user still goes on if the record names a
      // strategy, because that is what the next step builds on.
      if (step?.current !== 'traders' || !step.completed?.includes('strategy')) {
        const state = { ...step, expected: 'traders' };
        this.logger.warn('Unexpected onboarding state after strategy patch', state);
        // Thrown inside the submitted work, so the flow tells the user and the navigation below is
        // skipped.
        if (!status?.strategy) throw new Error('Please try again.');
      }
      await this.flow.open('/onboarding/traders');
    });
  }

  back(): void {
    void this.flow.open('/onboarding/preferences');
  }

  protected async loadTemplates(): Promise<void> {
    this.failure.set('');
    try {
      // The return value is not used, since the list is read from the stream.
      await this.strategies.getTemplates();
    } catch (error) {
      this.logger.error('Could not load the templates', error);
      this.failure.set((error as Error).message);
    }
  }

  /** Whoever has a strategy already, or nothing yet to trade with, is at the wrong step. */
  private async open(): Promise<void> {
    try {
      const record = await this.flow.newest();
      // Awaiting inside the try means that a failed navigation is caught below as well, and the
      // templates are then loaded here.
      if (!record) return await this.flow.pass('/onboarding/exchanges');
      if (record.step?.completed?.includes('strategy')) return await this.flow.pass('/onboarding/traders');
    } catch (error) {
      // A failed check does not block the step: it is logged and the templates are loaded all the
      // same.
      this.logger.error('Error checking onboarding progress', error);
    }
    // The user may have left during the check, so nothing is requested for a destroyed page.
    if (!this.templates().length && !this.page.destroyed) await this.loadTemplates();
  }
}

function percent(ratio: number | undefined): string {
  // Rounding to two places hides floating-point noise, and the conversion back to a number drops
  // trailing zeros: 0.29 * 100 is 28.999999999999996, which becomes "29.00" and then "29". The
  // sign % is not included.
  return ratio === undefined ? '—' : String(Number((ratio * 100).toFixed(2)));
}
