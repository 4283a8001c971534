import { Component, inject } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatInputModule } from '@angular/material/input';
import { RouterLink } from '@angular/router';
import { RelativeTimePipe } from '../../core/timezone/relative-time.pipes';
import { AlertComponent } from '../../kit/alert/alert.component';
import { ChoiceComponent } from '../../kit/choice/choice.component';
import { TipDirective } from '../../kit/tip/tip.directive';
import { TraderEditor } from '../trader-details/trader-editor';
import { TraderPage } from '../trader-details/trader-page';

const STEPS: Partial<Record<string, number>> = { ArrowDown: 1, ArrowRight: 1, ArrowUp: -1, ArrowLeft: -1 };

/** The strategy that the trader follows: the newest ones are offered, and a search finds all others. */
@Component({
  selector: 'strategy-picker',
  imports: [
    AlertComponent,
    ChoiceComponent,
    MatIcon,
    MatIconButton,
    MatInputModule,
    RelativeTimePipe,
    RouterLink,
    TipDirective,
  ],
  templateUrl: './strategy-picker.component.html',
  host: { class: 'flex flex-col gap-4', '(keydown)': 'moveFocus($event)' },
})
export class StrategyPickerComponent {
  protected readonly page = inject(TraderPage);
  protected readonly editor = inject(TraderEditor);

  /** The section folds at a choice: arrows only lead from card to card, Enter and Space choose. */
  protected moveFocus(event: KeyboardEvent): void {
    const cards = [...(event.currentTarget as HTMLElement).querySelectorAll<HTMLElement>('[type=radio]')];
    const focused = cards.indexOf(event.target as HTMLElement);
    const step = STEPS[event.key];
    if (focused < 0 || (!step && event.key !== 'Enter')) return;
    event.preventDefault();
    if (step) cards.at((focused + step) % cards.length)!.focus();
    else cards[focused].click();
  }

  /** A stop-loss is kept as a fraction. */
  protected percentOf(fraction: number | undefined): number {
    return Number((100 * (fraction ?? 0)).toFixed(2));
  }
}
