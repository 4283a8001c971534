/*
 * Offers the templates for a new strategy, with a filter by profile and a switch of the order.
 * Filter, order and selection are signals of TemplateChoice, so they outlive this component as
 * long as that service does. A change to filter or order flows from there through sortedTemplates
 * into the count and the hint shown here. Neither touches the picked template, even if the filter
 * now hides it.
 */
import { Component, computed, inject } from '@angular/core';
import { MatButtonModule } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatTooltip } from '@angular/material/tooltip';
import { DetailsHeaderComponent } from '../../kit/list-drawer/details-header.component';
import { StateComponent } from '../../kit/state/state.component';
import { TipDirective } from '../../kit/tip/tip.directive';
import { StrategyEditor } from '../editing/strategy-editor';
import { StrategyPage } from '../editing/strategy-page';
import type { TemplateProfile } from './sort-templates';
import { TemplateCardComponent } from './template-card.component';
import { TemplateChoice } from './template-choice';

/** What a new strategy starts from. */
@Component({
  selector: 'template-chooser',
  imports: [
    DetailsHeaderComponent,
    MatButtonModule,
    MatIcon,
    MatProgressSpinner,
    MatTooltip,
    StateComponent,
    TemplateCardComponent,
    TipDirective,
  ],
  templateUrl: './template-chooser.component.html',
  host: { class: 'flex min-h-0 grow flex-col' },
})
export class TemplateChooserComponent {
  protected readonly page = inject(StrategyPage);
  protected readonly editor = inject(StrategyEditor);
  /**
   * TemplateChoice is not provided automatically, so the component works only below an injector
   * that provides it.
   */
  protected readonly choice = inject(TemplateChoice);

  protected readonly profiles: { label: string; icon: string; value: TemplateProfile | 'all' }[] = [
    { label: 'All profiles', icon: 'heroicons_outline:squares-2x2', value: 'all' },
    { label: 'Aggressive', icon: 'heroicons_outline:bolt', value: 'aggressive' },
    { label: 'Moderate', icon: 'heroicons_outline:scale', value: 'moderate' },
    { label: 'Conservative', icon: 'heroicons_outline:shield-check', value: 'conservative' },
  ];
  /**
   * Describes the order in force, not the one that a click would bring; the words end the sentence
   * in count.
   */
  protected readonly order = computed(() =>
    this.choice.templateSort() === 'recent'
      ? { hint: 'Sort: Most Recent', icon: 'heroicons_outline:bars-arrow-down', words: 'most recent' }
      : { hint: 'Sort: Best Profit', icon: 'heroicons_outline:trophy', words: 'best profit' },
  );
  /**
   * Counts what is left after the filter. Three moderate templates by profit give 'Showing 3
   * moderate templates, sorted by best profit'; a single one under 'all' gives 'Showing 1
   * template, sorted by most recent'. The profile's value itself goes into the sentence, so it has
   * to be a readable word.
   */
  protected readonly count = computed(() => {
    const count = this.choice.sortedTemplates().length;
    const profile = this.choice.templateProfile();
    const what = `${profile === 'all' ? '' : `${profile} `}${count === 1 ? 'template' : 'templates'}`;
    return `Showing ${count} ${what}, sorted by ${this.order().words}`;
  });

  protected changeOrder(): void {
    this.choice.templateSort.update((sort) => (sort === 'recent' ? 'best' : 'recent'));
  }
}
