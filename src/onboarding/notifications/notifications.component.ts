/*
 * Lets the user pick one of two notification presets and ends the onboarding with it. The choice
 * lives in a signal that starts at 'relevant'. Going on writes it to the newest onboarding record,
 * then refreshes the user, leaves a mark for the dashboard, counts the goal and opens the
 * dashboard. The save has to come first: if it rejects, none of the later steps run, and nothing
 * is marked as completed.
 */
import { Component, inject, signal } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { ClickyService } from '../../core/analytics/clicky.service';
import { remember } from '../../kit/storage/remembered';
import { ChoiceCardComponent } from '../step/choice-card.component';
import { StepFlow } from '../step/step-flow';
import { StepFrameComponent } from '../step/step-frame.component';
import { StepIntroductionComponent } from '../step/step-introduction.component';

/**
 * These words are sent to the back end as they stand, so renaming one changes what is saved.
 */
type Preset = 'relevant' | 'everything';

interface PresetCard {
  value: Preset;
  title: string;
  badge: string;
  text: string;
  icon: string;
  look: string;
  covers: readonly string[];
  /**
   * Empty when the preset leaves nothing out, as with 'everything'.
   */
  omits: readonly string[];
}

/** The dashboard greets whoever comes with this mark, and removes it. */
const JUST_COMPLETED = 'onboarding:justCompleted';

/** The last step: how much the user wants to hear of. */
@Component({
  selector: 'app-notifications',
  imports: [ChoiceCardComponent, MatIcon, StepFrameComponent, StepIntroductionComponent],
  templateUrl: './notifications.component.html',
  providers: [StepFlow],
  host: { class: 'flex grow flex-col' },
})
export class NotificationsComponent {
  private readonly flow = inject(StepFlow);
  private readonly analytics = inject(ClickyService);

  readonly preset = signal<Preset>('relevant');
  readonly loading = this.flow.loading;

  protected readonly presets: readonly PresetCard[] = [
    {
      value: 'relevant',
      title: 'Most Relevant',
      badge: 'Recommended',
      text: 'Only the essentials — get notified when trades are opened (buy) or closed (sell). No noise, just the signals that matter.',
      icon: 'heroicons_outline:funnel',
      look: 'bg-info-soft text-info',
      covers: ['Buy / Entry signals', 'Sell / Exit signals'],
      omits: ['Fill confirmations, cancels, status & system'],
    },
    {
      value: 'everything',
      title: 'Everything',
      badge: 'Full control',
      text: 'Stay fully in the loop — receive all notifications including fills, cancellations, status updates, and system events.',
      icon: 'heroicons_outline:bell-alert',
      look: 'bg-violet-soft text-violet',
      covers: [
        'Buy / Entry & Sell / Exit signals',
        'Fill confirmations & cancellations',
        'Status, warnings, daily reports & system',
      ],
      omits: [],
    },
  ];

  selectPreset(preset: Preset): void {
    this.preset.set(preset);
  }

  next(): Promise<void> {
    return this.flow.submit('Error saving notification preferences', async () => {
      // The preset is read after the newest record has arrived, so the choice at that moment is
      // what gets saved.
      await this.flow.save(await this.flow.newest(), { notifications: { preset: this.preset() } });
      this.flow.refreshUser();
      // Has to be stored before the navigation below, since the dashboard looks for it on arrival.
      remember(JUST_COMPLETED, true);
      this.analytics.goal('Completed onboarding');
      await this.flow.open('/dashboard');
    });
  }

  back(): void {
    // The chosen preset is not saved on the way back; only next writes it.
    void this.flow.open('/onboarding/traders');
  }
}
