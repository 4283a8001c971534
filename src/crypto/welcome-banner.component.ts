/*
 * Greets the user with picture and name, and tells all but anonymous users of unread messages;
 * outside the phone app these also get a link to the help centre. It can be drawn before the user
 * is known: a missing user counts as not anonymous, with an empty name.
 */
import { Component, computed, input, linkedSignal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { RouterLink } from '@angular/router';
import { TranslocoPipe } from '@jsverse/transloco';
import type { User } from '../records/user';

const FALLBACK = 'assets/icons/empty-coin.png';

/** Greets the user, and says whether messages wait. */
@Component({
  selector: 'welcome-banner',
  imports: [MatButton, MatIcon, RouterLink, TranslocoPipe],
  host: { class: 'flex items-center gap-4 max-sm:flex-col max-sm:items-start' },
  template: `
    @let who = user();
    <div class="flex max-w-full min-w-0 grow items-center gap-4">
      <img
        class="size-16 shrink-0 rounded-full object-cover"
        alt="avatar"
        [src]="avatar()"
        (error)="onImgError()"
      />
      <div class="min-w-0">
        <h1 id="welcome" class="truncate text-2xl/8 font-semibold">
          {{ who?.anon ? who?.name : ('welcome-back' | transloco) + ', ' + (who?.name ?? '') }}
        </h1>
        @if (!who?.anon) {
          <p class="flex items-center gap-2 text-secondary" [class.invisible]="unread() === undefined">
            <mat-icon class="size-5 shrink-0" svgIcon="heroicons_outline:bell" />{{ unreadPlural() }}
          </p>
        }
      </div>
    </div>
    @if (!isNative() && !who?.anon) {
      <a matButton="filled" routerLink="../help-center">
        <mat-icon svgIcon="heroicons_outline:lifebuoy" />{{ 'help-center' | transloco }}
      </a>
    }
  `,
})
export class WelcomeBannerComponent {
  readonly user = input<User>();
  /** Nothing as long as the messages aren't there. */
  readonly unread = input<number>();
  /** Whether the page runs inside the phone app. */
  readonly isNative = input(false);

  /**
   * With || an empty string leads to the fallback, too. A new user object is derived afresh, even
   * after an error has set the fallback.
   */
  protected readonly avatar = linkedSignal(() => this.user()?.avatar || FALLBACK);
  protected readonly unreadPlural = computed(() => {
    const unread = this.unread();
    // Holds for undefined as well as 0. While it is undefined, the template makes the line
    // invisible, so this text merely keeps its place.
    if (!unread) return 'No unread messages';
    return unread === 1 ? 'You have 1 new unread message' : 'You have unread messages';
  });

  protected onImgError(): void {
    // If the fallback itself can't be loaded, setting the same string again changes nothing, so no
    // endless round of errors begins.
    this.avatar.set(FALLBACK);
  }
}
