/*
 * Draws a button whose click flips the scheme in effect and hands the result to two takers. The
 * configuration gets it first, so whatever is computed from that follows without waiting, the icon
 * included. The user's record comes second, through a call that may fail without undoing the first
 * step.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, type TemplateRef } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { ConfigService, type Scheme } from '../../kit/config/config.service';
import { LoggerService } from '../../kit/logger/logger.service';
import { MediaWatcherService } from '../../kit/media/media-watcher.service';
import { TipDirective } from '../../kit/tip/tip.directive';
import { UserService } from '../session/user.service';

/** A button that switches between the light and the dark scheme and saves the choice with the user. */
@Component({
  selector: 'scheme-toggle',
  exportAs: 'schemeToggle',
  imports: [MatIconButton, MatIcon, NgTemplateOutlet, TipDirective],
  template: `
    <button matIconButton type="button" [tip]="tooltip()" (click)="toggleScheme()">
      @if (iconTpl(); as icon) {
        <ng-container [ngTemplateOutlet]="icon" />
      } @else {
        <mat-icon
          [svgIcon]="effectiveScheme() === 'light' ? 'heroicons_outline:moon' : 'heroicons_outline:sun'"
        />
      }
    </button>
  `,
})
export class SchemeToggleComponent {
  private readonly kit = inject(ConfigService);
  private readonly users = inject(UserService);
  private readonly logger = inject(LoggerService);
  private readonly prefersDark = inject(MediaWatcherService).mediaQuery('(prefers-color-scheme: dark)');

  readonly iconTpl = input<TemplateRef<unknown>>();
  readonly tooltip = input('Toggle Theme');

  readonly currentScheme = computed(() => this.kit.config().scheme);
  /**
   * The scheme as seen: with 'auto' configured and a dark system it is 'dark', and it changes when
   * the system does. An explicit choice ignores the system.
   */
  readonly effectiveScheme = computed(() => {
    const scheme = this.currentScheme();
    return scheme === 'auto' ? (this.prefersDark() ? 'dark' : 'light') : scheme;
  });

  /**
   * Leaves 'auto' behind: on a dark system that counts as 'dark', so a click sets 'light', and the
   * system's preference no longer matters.
   */
  toggleScheme(): Promise<void> {
    return this.setScheme(this.effectiveScheme() === 'light' ? 'dark' : 'light');
  }

  /**
   * A failed save is logged, not thrown, so callers can't tell it from a successful one.
   */
  async setScheme(scheme: Scheme): Promise<void> {
    this.kit.set({ scheme });
    // Without a loaded user, the scheme is set in the configuration but not sent.
    if (!this.users.user) {
      this.logger.warn('Cannot update user scheme preference: user not loaded');
      return;
    }
    try {
      const user = await this.users.saveAppearance({ scheme });
      this.logger.debug('User scheme preference updated successfully', user);
    } catch (error) {
      this.logger.error('Failed to update user scheme preference', error);
    }
  }
}
