/*
 * Presents the advisory and sends a request for a consultation as a support message. A request
 * passes from the form through submitting to either submitted or failure, and those three signals
 * tell the view where it stands. What was typed stays in the form until startAnew clears it, so a
 * failed request can be sent again as it is.
 */
import { Component, inject, signal } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatInputModule } from '@angular/material/input';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { messageOf } from '../../core/backend/failure';
import { QueryService } from '../../core/backend/query.service';
import { UserService } from '../../core/session/user.service';
import { AlertComponent } from '../../kit/alert/alert.component';
import { STRATEGIES, TRUST } from './advice';

/**
 * Both validators are needed: required accepts a text of spaces, and pattern skips an empty one.
 * As nonNullable, the control goes back to '' on reset instead of null, so trim() can be called on
 * its value. Being a function, it gives each field a control of its own.
 */
const filled = () =>
  new FormControl('', { nonNullable: true, validators: [Validators.required, Validators.pattern(/\S/)] });

/** An offer of advice, and the form that asks for it. */
@Component({
  selector: 'tax-optimization',
  imports: [AlertComponent, MatButton, MatIcon, MatInputModule, MatProgressSpinner, ReactiveFormsModule],
  templateUrl: './tax-optimization.component.html',
  host: { class: 'grid items-start gap-8 lg:grid-cols-3' },
})
export class TaxOptimizationComponent {
  private readonly queries = inject(QueryService);
  private readonly user = inject(UserService)._userSignal;

  protected readonly form = new FormGroup({ countryOfResidence: filled(), citizenships: filled() });
  protected readonly submitting = signal(false);
  protected readonly submitted = signal(false);
  protected readonly failure = signal('');

  protected readonly strategies = STRATEGIES;
  protected readonly trust = TRUST;

  /** The request reaches the team in the same way as every other one for help. */
  protected async requestConsultation(): Promise<void> {
    // The check of submitting keeps a second click from creating a second message while the first
    // is on its way.
    if (this.form.invalid || this.submitting()) return;
    const { countryOfResidence, citizenships } = this.form.getRawValue();
    const { name, email } = this.user() ?? {};
    this.submitting.set(true);
    this.failure.set('');
    try {
      await this.queries.service('support').create({
        name: name?.trim() || email,
        email,
        subject: 'Tax consultation',
        message: `Country of residence: ${countryOfResidence.trim()}\nCitizenships: ${citizenships.trim()}`,
      });
      // Reached only once the message has been created; a rejected call goes to the catch instead.
      this.submitted.set(true);
    } catch (error) {
      this.failure.set(messageOf(error));
    }
    // The catch does not rethrow, so this line follows success and failure alike and lets the form
    // be sent again.
    this.submitting.set(false);
  }

  /**
   * failure needs no clearing here after a success, since that attempt emptied it before sending.
   */
  protected startAnew(): void {
    this.form.reset();
    this.submitted.set(false);
  }
}
