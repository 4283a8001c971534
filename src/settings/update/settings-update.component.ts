/*
 * Leads an anonymous account through four steps, with `step` holding the place. `proceed` picks
 * the work for the current step and `run` carries it out, one piece at a time, with the form
 * disabled and failures turned into `outcome`. The work itself moves on by calling `enterStep`, as
 * its last act or just before `finish`, so a failure leaves the step where it was and the same
 * button tries it again.
 */
import { Component, inject, signal, viewChild } from '@angular/core';
import { FormControl, FormGroup, FormGroupDirective, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatInputModule } from '@angular/material/input';
import { MatTooltip } from '@angular/material/tooltip';
import { ActivatedRoute, Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { SnackBarService } from '../../core/appearance/snack-bar.service';
import { environment } from '../../core/environment';
import { AuthService } from '../../core/session/auth.service';
import { UserService } from '../../core/session/user.service';
import { OutcomeComponent, type Outcome } from '../../kit/alert/outcome.component';
import { BusyDirective } from '../../kit/busy/busy.directive';
import { TakesFocusDirective } from '../../kit/focus/takes-focus.directive';
import { LoggerService } from '../../kit/logger/logger.service';
import { SettingsSectionComponent } from '../../kit/settings/settings-section.component';
import { anonymousCredentials, readPhone } from '../../phone/device';
import { nextPage } from '../panel/next-page';
import { failureText } from '../panel/panel-save';

/**
 * `end` has no fields: it is reached once the password is changed and just `finish` remains.
 */
type Step = 'details' | 'code' | 'password' | 'end';

/** What can be filled in at each step; the rest stands still. */
const FIELDS: Record<Step, readonly string[]> = {
  details: ['name', 'email'],
  code: ['confirmCode'],
  password: ['password'],
  end: [],
};

/** Makes a full account of the one that a phone has made for itself: name and address, mailed code, password. */
@Component({
  selector: 'settings-update',
  imports: [
    BusyDirective,
    OutcomeComponent,
    MatButton,
    MatIcon,
    MatIconButton,
    MatInputModule,
    MatTooltip,
    ReactiveFormsModule,
    SettingsSectionComponent,
    TakesFocusDirective,
  ],
  templateUrl: './settings-update.component.html',
  host: { class: '@container flex shrink-0 grow flex-col' },
})
export class SettingsUpdateComponent {
  private readonly users = inject(UserService);
  private readonly auth = inject(AuthService);
  private readonly notices = inject(SnackBarService);
  private readonly logger = inject(LoggerService);
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);

  /** Phones offer this panel to every account. */
  protected readonly isComplete = !this.users.user?.anon;
  /**
   * One group serves all the steps. A disabled control doesn't count towards the group's validity,
   * so the empty password doesn't hold up `details`.
   */
  protected readonly updateForm = new FormGroup({
    name: new FormControl(this.users.user?.name ?? '', {
      nonNullable: true,
      validators: Validators.required,
    }),
    email: new FormControl('', { nonNullable: true, validators: [Validators.required, Validators.email] }),
    confirmCode: new FormControl('', { nonNullable: true }),
    password: new FormControl('', { nonNullable: true, validators: Validators.required }),
  });
  private readonly formDirective = viewChild(FormGroupDirective);
  protected readonly labels: Record<Step, string> = {
    details: 'Proceed',
    code: 'Confirm code',
    password: 'Update password',
    end: 'Update password',
  };
  protected readonly step = signal<Step>('details');
  protected readonly updating = signal(false);
  protected readonly outcome = signal<Outcome | null>(null);
  protected readonly passwordShown = signal(false);

  constructor() {
    // The view doesn't exist yet, so `formDirective()` is undefined here and this call merely sets
    // the step and enables its fields.
    this.enterStep('details');
  }

  protected proceed(): void {
    // At `end` every control is disabled, which gives the group the status DISABLED and not
    // INVALID, so the press goes through to `finish`.
    if (this.updateForm.invalid) return;
    void this.run(
      {
        details: () => this.update(),
        code: () => this.confirmCode(),
        password: () => this.changePassword(),
        end: () => this.finish(),
      }[this.step()],
    );
  }

  protected async signOut(): Promise<void> {
    // `firstValueFrom` rejects when the source completes without a value; the default makes that
    // count as signed out, and the page is left all the same.
    await firstValueFrom(this.auth.signOut(), { defaultValue: undefined });
    await this.leave();
  }

  private async update(): Promise<void> {
    const { name, email } = this.updateForm.getRawValue();
    const { password } = anonymousCredentials(await readPhone());
    try {
      // Has its own `try`, so a refused name doesn't stop the change of address. Its message stays
      // in view at the next step, since `outcome` is cleared only when `run` starts again.
      await this.users.update({ _id: this.users.user!._id, name });
    } catch (error) {
      this.tellFailure(error); // the name can be set later: the address is what counts
    }
    // Whoever was interrupted after the code has a new one by now.
    const { email: current } = this.users.user!;
    const answer = await firstValueFrom(
      this.auth.updateEmail(current, email, password, environment.emailChangeConfirmation),
    );
    this.logger.info('Email sent with code to confirm', answer);
    // Reached only after the request for the code has succeeded; otherwise the step stays
    // `details`.
    this.enterStep('code');
  }

  private async confirmCode(): Promise<void> {
    const answer = await firstValueFrom(
      this.auth.accountConfirm(this.updateForm.controls.confirmCode.value.trim()),
    );
    this.logger.info('Confirmed', answer);
    this.enterStep('password');
  }

  private async changePassword(): Promise<void> {
    // `getRawValue` includes disabled controls, and `run` has disabled them all by now; the
    // address was typed two steps earlier.
    const { email, password } = this.updateForm.getRawValue();
    const phone = anonymousCredentials(await readPhone());
    const answer = await firstValueFrom(this.auth.changePassword(email, phone.password, password));
    this.logger.info('Changed password', answer);
    // Comes before `finish`, so that a failure there leaves `end` as the step and the next press
    // doesn't ask for the password change again.
    this.enterStep('end');
    await this.finish();
  }

  /** The phone's own password is no good any more: from here on only this is left to be tried again. */
  private async finish(): Promise<void> {
    // The address for the message is taken from the updated user and not from the form, which is
    // empty of it if this page was opened anew.
    const { email } = await this.users.update({ _id: this.users.user!._id, anon: false });
    await this.leave();
    // The phone doesn't find this account any more: it would make another one.
    const message = `From now on, sign in with ${email} and your password`;
    void this.notices.open(message, 'Ok', 'right', 'bottom', 'snack-success');
  }

  /**
   * A second press during the work returns at once. Nothing that `work` throws gets out, which is
   * why `proceed` can drop the promise.
   */
  private async run(work: () => Promise<void>): Promise<void> {
    if (this.updating()) return;
    this.updating.set(true);
    this.outcome.set(null);
    this.updateForm.disable();
    try {
      await work();
    } catch (error) {
      this.tellFailure(error);
    }
    // `disable()` has shut every field, also those of the current step. Entering the step again,
    // whether `work` has moved it on or not, opens the right ones.
    this.enterStep(this.step());
    this.updating.set(false);
  }

  /**
   * Resetting with the form's own raw values keeps what was typed and clears the submitted and
   * touched marks. Then the fields are opened by name: for `code`, `confirmCode` is enabled and
   * `name`, `email` and `password` are disabled.
   */
  private enterStep(step: Step): void {
    this.step.set(step);
    // The next field doesn't know that the others were submitted.
    this.formDirective()?.resetForm(this.updateForm.getRawValue());
    for (const [name, control] of Object.entries(this.updateForm.controls)) {
      if (FIELDS[step].includes(name)) control.enable();
      else control.disable();
    }
  }

  private tellFailure(error: unknown): void {
    this.logger.error('Could not complete the sign-up', error);
    this.outcome.set({ type: 'error', message: failureText(error) });
  }

  private leave(): Promise<boolean> {
    return this.router.navigateByUrl(nextPage(this.route));
  }
}
