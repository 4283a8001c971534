import { Component, inject } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatInputModule } from '@angular/material/input';
import { MatTooltip } from '@angular/material/tooltip';
import { RouterLink } from '@angular/router';
import { RelativeTimePipe } from '../../core/timezone/relative-time.pipes';
import { AlertComponent } from '../../kit/alert/alert.component';
import { ChoiceComponent } from '../../kit/choice/choice.component';
import { TraderEditor } from '../trader-details/trader-editor';
import { TraderPage } from '../trader-details/trader-page';

/** The strategy that the trader follows, chosen from the user's newest ones. */
@Component({
  selector: 'strategy-picker',
  imports: [
    AlertComponent,
    ChoiceComponent,
    MatIcon,
    MatIconButton,
    MatInputModule,
    MatTooltip,
    RelativeTimePipe,
    RouterLink,
  ],
  templateUrl: './strategy-picker.component.html',
  host: { class: 'flex flex-col gap-4' },
})
export class StrategyPickerComponent {
  protected readonly page = inject(TraderPage);
  protected readonly editor = inject(TraderEditor);

  /** A stop-loss is kept as a fraction. */
  protected percentOf(fraction: number | undefined): number {
    return Number((100 * (fraction ?? 0)).toFixed(2));
  }
}
