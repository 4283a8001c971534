/*
 * Draws a message box whose colours and icon come from a table. `look` picks the row of the type,
 * and the template takes from it the classes of the chosen appearance and, unless told otherwise,
 * the icon. The button sets `dismissed`, which removes the box but leaves the host element in
 * place. As that is a model, a parent can bind it both ways and show the box again.
 */
import { Component, computed, input, model } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';

/** `accent` is in the colour of the theme. */
export type AlertType = 'info' | 'success' | 'warning' | 'error' | 'accent';

type Appearance = 'soft' | 'outlined' | 'filled';

/**
 * The `Record` types make the compiler demand a row for each type, with all three appearances and
 * an icon in it. An icon is named without its set, which the template puts before it:
 * `check-circle` becomes `heroicons_outline:check-circle`.
 */
const LOOKS: Record<AlertType, Record<Appearance | 'icon', string>> = {
  info: {
    soft: 'bg-info-soft text-info',
    outlined: 'border border-info text-info',
    filled: 'bg-info text-surface',
    icon: 'information-circle',
  },
  success: {
    soft: 'bg-profit-soft text-profit',
    outlined: 'border border-profit text-profit',
    filled: 'bg-profit text-surface',
    icon: 'check-circle',
  },
  warning: {
    soft: 'bg-warning-soft text-warning',
    outlined: 'border border-warning text-warning',
    filled: 'bg-warning text-surface',
    icon: 'exclamation-triangle',
  },
  error: {
    soft: 'bg-loss-soft text-loss',
    outlined: 'border border-loss text-loss',
    filled: 'bg-loss text-surface',
    icon: 'x-circle',
  },
  accent: {
    soft: 'bg-muted text-primary',
    outlined: 'border border-primary text-primary',
    filled: 'bg-accent text-on-accent',
    icon: 'information-circle',
  },
};

/** A message that belongs to its place on the page. It is read out when it appears; an error shakes once. */
@Component({
  selector: 'kit-alert',
  imports: [MatIcon, MatIconButton],
  host: { class: 'block' },
  template: `
    @if (!dismissed()) {
      <div
        class="alert"
        [class]="look()[appearance()]"
        [class.motion-safe:animate-shake]="type() === 'error'"
        [attr.role]="type() === 'error' ? 'alert' : 'status'"
      >
        @if (icon() !== null) {
          <mat-icon [svgIcon]="icon() || 'heroicons_outline:' + look().icon" />
        }
        <div class="min-w-0 grow" [class.text-strong]="appearance() !== 'filled'"><ng-content /></div>
        @if (dismissible()) {
          <button
            matIconButton
            type="button"
            class="dense -my-1.5 -me-2"
            aria-label="Dismiss"
            (click)="dismissed.set(true)"
          >
            <mat-icon svgIcon="heroicons_outline:x-mark" />
          </button>
        }
      </div>
    }
  `,
})
export class AlertComponent {
  /**
   * Decides more than the look: `error` gets the role `alert`, which screen readers announce at
   * once, and the other types get `status`, which waits for a pause.
   */
  readonly type = input<AlertType>('info');
  readonly appearance = input<Appearance>('soft');
  /** Stands in place of the type's own icon; null for none. */
  readonly icon = input<string | null>('');
  /**
   * While this is false no button is drawn, and only the parent can hide the box, through
   * `dismissed`.
   */
  readonly dismissible = input(false);
  readonly dismissed = model(false);

  protected readonly look = computed(() => LOOKS[this.type()]);
}
