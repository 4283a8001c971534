import { Component, computed, input, model } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';

export type AlertType = 'info' | 'success' | 'warning' | 'error';

const LOOKS: Record<AlertType, { colours: string; icon: string }> = {
  info: { colours: 'bg-info-soft text-info', icon: 'information-circle' },
  success: { colours: 'bg-profit-soft text-profit', icon: 'check-circle' },
  warning: { colours: 'bg-warning-soft text-warning', icon: 'exclamation-triangle' },
  error: { colours: 'bg-loss-soft text-loss motion-safe:animate-shake', icon: 'x-circle' },
};

/** A message that belongs to its place on the page. It is read out when it appears; an error shakes once. */
@Component({
  selector: 'kit-alert',
  imports: [MatIcon, MatIconButton],
  host: { class: 'block' },
  template: `
    @if (!dismissed()) {
      <div class="alert" [class]="look().colours" [attr.role]="type() === 'error' ? 'alert' : 'status'">
        @if (icon() !== null) {
          <mat-icon [svgIcon]="icon() || 'heroicons_outline:' + look().icon" />
        }
        <div class="min-w-0 grow text-strong"><ng-content /></div>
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
  readonly type = input<AlertType>('info');
  /** Stands in place of the type's own icon; null for none. */
  readonly icon = input<string | null>('');
  readonly dismissible = input(false);
  readonly dismissed = model(false);

  protected readonly look = computed(() => LOOKS[this.type()]);
}
