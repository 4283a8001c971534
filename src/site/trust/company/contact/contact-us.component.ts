/*
 * Leads a visitor through five steps of one form and sends the answers as a support request. A
 * signal holds the current step; moving on requires that step's controls to be valid, while going
 * back is free. All controls live in a single form group, so answers survive a change of step.
 * Each move, and a successful submission, ends by bringing the card into view and the keyboard
 * focus to its first or chosen answer.
 */
import {
  afterNextRender,
  Component,
  computed,
  type ElementRef,
  inject,
  Injector,
  signal,
  viewChild,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { Title } from '@angular/platform-browser';
import { injectMutation } from '@tanstack/angular-query-experimental';
import { QueryService } from '../../../../core/backend/query.service';
import { ChoiceComponent } from '../../../../kit/choice/choice.component';
import { FORM_FIELD_DEFAULTS } from '../../../../kit/form-field/form-field-defaults';
import { KeepTypedDirective } from '../../../../kit/form-field/keep-typed.directive';
import { SITE_PARTS } from '../../../page/site-parts';
import { budgetOptions, requestOf, roleOptions, timelineOptions, type Option } from './contact-request';

/**
 * The control is limited to the form's three multiple-choice answers, so a typing error in the
 * choices below fails to compile.
 */
interface Choice {
  control: 'budget' | 'role' | 'timeline';
  heading: string;
  text: string;
  options: Option[];
}

/** A request of a business customer, put together in five steps. */
@Component({
  selector: 'contact-us',
  imports: [
    ChoiceComponent,
    KeepTypedDirective,
    MatButton,
    MatFormFieldModule,
    MatInput,
    ReactiveFormsModule,
    SITE_PARTS,
  ],
  providers: [FORM_FIELD_DEFAULTS],
  templateUrl: './contact-us.component.html',
})
export class ContactUsComponent {
  /**
   * The payload type is taken from requestOf, so a change to the request's shape reaches this call
   * through the compiler.
   */
  private readonly support = injectMutation(
    inject(QueryService).createMutation<unknown, ReturnType<typeof requestOf>>('support'),
  );

  /**
   * The non-nullable builder makes every value a string, which is what requestOf expects, and the
   * names match the fields of ContactAnswers. The length checks let an empty value pass, so they
   * need Validators.required beside them: a need of nine characters fails by minLength, an empty
   * one by required.
   */
  protected readonly contactForm = inject(NonNullableFormBuilder).group({
    name: ['', [Validators.required, Validators.minLength(2)]],
    email: ['', [Validators.required, Validators.email]],
    budget: ['', Validators.required],
    role: ['', Validators.required],
    need: ['', [Validators.required, Validators.minLength(10)]],
    timeline: ['', Validators.required],
  });
  /**
   * The position in this list is the step's number, and the choices below are keyed by the same
   * numbers, so inserting a step means renumbering them. Each control has to be listed in a step:
   * one left out could stay invalid without holding anyone up, and submit would then return
   * without a word. The const assertion keeps the names as literals, so they can index the form's
   * controls.
   */
  protected readonly steps = [
    { label: 'Contact', icon: 'heroicons_outline:user', controls: ['name', 'email'] },
    { label: 'Budget', icon: 'heroicons_outline:currency-dollar', controls: ['budget'] },
    { label: 'Role', icon: 'heroicons_outline:briefcase', controls: ['role'] },
    { label: 'Needs', icon: 'heroicons_outline:light-bulb', controls: ['need'] },
    { label: 'Timeline', icon: 'heroicons_outline:clock', controls: ['timeline'] },
  ] as const;
  /** The steps on which one of several answers is chosen. */
  private readonly choices: Record<number, Choice> = {
    1: {
      control: 'budget',
      heading: "What's your budget range?",
      text: 'This helps us recommend what fits you best.',
      options: budgetOptions,
    },
    2: {
      control: 'role',
      heading: "What's your role?",
      text: 'Understanding your position helps us tailor the conversation.',
      options: roleOptions,
    },
    4: {
      control: 'timeline',
      heading: 'When do you want to get started?',
      text: 'This helps us prioritize and prepare resources for your onboarding.',
      options: timelineOptions,
    },
  };

  /**
   * Kept because leadOn runs from event handlers, outside any injection context.
   */
  private readonly injector = inject(Injector);
  private readonly card = viewChild.required<ElementRef<HTMLElement>>('card');

  /**
   * Counts from 0 to 4 as an index into steps.
   */
  protected readonly currentStep = signal(0);
  protected readonly submitted = signal(false);
  protected readonly submitting = signal(false);
  protected readonly error = signal('');
  /**
   * Undefined on steps 0 and 3, where the visitor types instead of choosing.
   */
  protected readonly choice = computed(() => this.choices[this.currentStep()]);
  /**
   * A form's validity isn't a signal. Each form event arrives here as a new object, and so tells
   * the computed values below to look again.
   */
  private readonly changed = toSignal(this.contactForm.events);
  /**
   * The comma expression reads the signal only to depend on it and returns the validity. Without
   * that read the first result, false for the empty form, would stay cached.
   */
  protected readonly complete = computed(() => (this.changed(), this.contactForm.valid));
  /**
   * Looks only at the current step: on step 0 both name and email have to be valid, while an
   * untouched budget doesn't matter yet.
   */
  protected readonly canProceed = computed(() => {
    this.changed();
    return this.steps[this.currentStep()].controls.every((name) => this.contactForm.controls[name].valid);
  });

  constructor() {
    inject(Title).setTitle('Contact Us | Zentaro');
  }

  nextStep(): void {
    // On step 4 the second condition fails, so the index never runs past the list.
    if (this.canProceed() && this.currentStep() < this.steps.length - 1) this.show(this.currentStep() + 1);
  }

  prevStep(): void {
    // Step 0 counts as false, so there is no going below it.
    if (this.currentStep()) this.show(this.currentStep() - 1);
  }

  /** Leads back, never forward. */
  goToStep(step: number): void {
    // The current step is ignored as well, so choosing it again moves neither focus nor page.
    if (step < this.currentStep()) this.show(step);
  }

  private show(step: number): void {
    // The step is set first, so that the render which leadOn waits for already shows the new
    // content.
    this.currentStep.set(step);
    this.leadOn();
  }

  /**
   * What comes next may be shorter, and begin above the window. The button that led there may be gone or disabled,
   * so the keyboard goes on with the step's answers.
   */
  private leadOn(): void {
    // Before the next render the card still holds the old step's fields, and focus would land on
    // an element about to vanish.
    afterNextRender(
      () => {
        const card = this.card().nativeElement;
        // On a step visited before, the answer already chosen gets the focus instead of the first
        // option.
        const chosen = card.querySelector<HTMLElement>('input:checked');
        // With nothing to focus, the optional call does nothing and the scrolling below still
        // takes place. Focusing would otherwise scroll by itself, so that is switched off and left
        // to the next line.
        (chosen ?? card.querySelector<HTMLElement>('input, textarea'))?.focus({ preventScroll: true });
        // Moves the page only as far as needed, and not at all when the whole card is in view.
        card.scrollIntoView({ block: 'nearest' });
      },
      { injector: this.injector },
    );
  }

  async submit(): Promise<void> {
    // Enter in a form submits it wherever one is.
    const last = this.currentStep() === this.steps.length - 1;
    // Enter on an earlier step therefore sends nothing, even when all the answers are valid after
    // going back. The last check stops a second request while the first is on its way.
    if (!last || this.contactForm.invalid || this.submitting()) return;
    // Set before the first await, so a second call finds it already true.
    this.submitting.set(true);
    this.error.set('');
    try {
      // The awaited call rejects when the request fails, which skips the two lines below and leads
      // to the catch. The form isn't reset, so the answers are still there for another try.
      await this.support.mutateAsync(requestOf(this.contactForm.getRawValue()));
      this.submitted.set(true);
      this.leadOn();
    } catch (error) {
      // The fallback also replaces an empty message, which a nullish check would let through, and
      // the optional access copes with a rejection that carries no value.
      this.error.set(
        (error as Partial<Error> | undefined)?.message || 'Something went wrong. Please try again.',
      );
    } finally {
      // Runs after success and failure alike; if it stayed true after a failure, the guard at the
      // top would block every further attempt.
      this.submitting.set(false);
    }
  }
}
