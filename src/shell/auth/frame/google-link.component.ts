/*
 * Offers Google sign-in below a divider, in one of two shapes with the same face. On a native
 * platform a button emits `chosen` and the parent does the rest; elsewhere a link takes its
 * address and click handling from GoogleSignIn.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, inject, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { GoogleSignIn } from '../../../core/session/google-sign-in';
import { GoogleMarkComponent } from '../../../kit/google/google-mark.component';
import { isNativePlatform } from '../../../phone/platform';
import { AuthDividerComponent } from './auth-divider.component';

/** The way in with Google: a link to the back end, or the phone's own sign-in. */
@Component({
  selector: 'google-link',
  imports: [AuthDividerComponent, GoogleMarkComponent, MatButton, NgTemplateOutlet],
  host: { class: 'flex flex-col' },
  template: `
    <auth-divider>Or use a social login</auth-divider>
    @if (isNative) {
      <button type="button" matButton="tonal" (click)="chosen.emit()">
        <ng-container [ngTemplateOutlet]="face" />
      </button>
    } @else {
      <a matButton="tonal" [href]="google.address" (click)="google.follow($event)">
        <ng-container [ngTemplateOutlet]="face" />
      </a>
    }
    <ng-template #face>
      <google-mark class="inline-block size-4 align-middle" />
      @if (!busy()) {
        <span class="ms-2">{{ label() }}</span>
      }
    </ng-template>
  `,
})
export class GoogleLinkComponent {
  readonly label = input.required<string>();
  /**
   * While true, the label goes and only the Google mark remains.
   */
  readonly busy = input.required<boolean>();
  /** On a phone, where there is no address to follow. */
  readonly chosen = output();

  /**
   * Read once at creation, which is enough because the platform doesn't change while the page
   * runs.
   */
  protected readonly isNative = isNativePlatform();
  /**
   * The template uses it only for the link; the native button goes through `chosen`.
   */
  protected readonly google = inject(GoogleSignIn);
}
