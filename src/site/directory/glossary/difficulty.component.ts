/*
 * Shows a difficulty as a coloured badge; a level without a tone keeps its text but gets no
 * colour.
 */
import { Component, input } from '@angular/core';

const TONES: Record<string, string> = {
  Easy: 'bg-profit-soft text-profit',
  Moderate: 'bg-warning-soft text-warning',
  Hard: 'bg-loss-soft text-loss',
};

@Component({
  selector: 'glossary-difficulty',
  template: `<span class="badge" [class]="TONES[level()] ?? ''">{{ level() }}</span>`,
})
export class DifficultyComponent {
  readonly level = input.required<string>();

  /**
   * Templates reach only members of the class, not the file's constants.
   */
  protected readonly TONES = TONES;
}
