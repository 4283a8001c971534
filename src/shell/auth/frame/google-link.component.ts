import { Component, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { environment } from '../../../core/environment';
import { isNativePlatform } from '../../../phone/platform';

/** The way in with Google: a link to the back end, or the phone's own sign-in. */
@Component({
  selector: 'google-link',
  imports: [MatButton],
  template: `
    <p
      class="my-6 flex items-center gap-4 text-xs text-secondary before:h-px before:grow before:bg-line after:h-px after:grow after:bg-line"
    >
      Or use a social login
    </p>
    <a
      matButton="tonal"
      class="w-full"
      [attr.href]="isNative ? null : oauthUrl"
      [attr.role]="isNative ? 'button' : null"
      [attr.tabindex]="isNative ? 0 : null"
      (click)="isNative && chosen.emit()"
      (keydown.enter)="isNative && chosen.emit()"
    >
      <svg class="inline size-4" viewBox="0 0 24 24" aria-hidden="true">
        <path
          fill="#4285F4"
          d="M23.5 12.3c0-.8-.1-1.6-.2-2.3H12v4.5h6.400a5.500 5.500 0 0 1-2.400 3.600v3h3.900c2.300-2.100 3.600-5.200 3.600-8.800z"
        />
        <path
          fill="#34A853"
          d="M12 24c3.200 0 6-1.100 8-2.900l-3.900-3c-1.100.7-2.500 1.200-4.100 1.200-3.100 0-5.800-2.100-6.700-5H1.300v3.100A12 12 0 0 0 12 24z"
        />
        <path fill="#FBBC05" d="M5.300 14.300a7.200 7.200 0 0 1 0-4.600V6.600H1.300a12 12 0 0 0 0 10.800z" />
        <path
          fill="#EA4335"
          d="M12 4.700c1.800 0 3.300.6 4.600 1.800L20 3A12 12 0 0 0 1.300 6.600l4 3.100c.9-2.900 3.600-5 6.700-5z"
        />
      </svg>
      @if (!busy()) {
        <span class="ms-2">{{ label() }}</span>
      }
    </a>
  `,
})
export class GoogleLinkComponent {
  readonly label = input.required<string>();
  readonly busy = input.required<boolean>();
  /** On a phone, where there is no address to follow. */
  readonly chosen = output();

  protected readonly isNative = isNativePlatform();
  protected readonly oauthUrl = `${environment.api.url}/oauth/google`;
}
