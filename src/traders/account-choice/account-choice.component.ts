/*
 * Holds what the template needs to pick an exchange account for a trader. The page and the actions
 * are injected, so they come from whichever injector provides them around this component, while
 * the selection is the component's own state.
 */
import { Component, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { RouterLink } from '@angular/router';
import { RelativeTimePipe } from '../../core/timezone/relative-time.pipes';
import { AlertComponent } from '../../kit/alert/alert.component';
import { ChoiceComponent } from '../../kit/choice/choice.component';
import { RecordHeadingDirective } from '../../kit/list-drawer/record-heading.directive';
import { TraderActions } from '../trader-details/trader-actions';
import { TraderPage } from '../trader-details/trader-page';

/** A new trader begins with the exchange account that it will trade on. */
@Component({
  selector: 'account-choice',
  imports: [
    AlertComponent,
    ChoiceComponent,
    MatButton,
    MatIcon,
    RecordHeadingDirective,
    RelativeTimePipe,
    RouterLink,
  ],
  templateUrl: './account-choice.component.html',
  host: { class: 'block' },
})
export class AccountChoiceComponent {
  protected readonly page = inject(TraderPage);
  protected readonly actions = inject(TraderActions);

  /**
   * Kept here alone: a choice that no action has taken over is lost when the component is
   * destroyed.
   */
  protected readonly selected = signal('');
}
