/*
 * Applies a chosen theme, scheme or layout to the running app and then saves it with the user.
 * Each setter changes the kit's configuration first and calls `updateUser` afterwards, which reads
 * the complete look back from there. Saving runs in the background, and its failures go to the
 * log.
 */
import { Component, computed, inject } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { MatTooltip } from '@angular/material/tooltip';
import { ActivatedRoute, Router } from '@angular/router';
import type { UserAppearance } from '../../records/user';
import { UserService } from '../../core/session/user.service';
import { ConfigService, type Scheme } from '../../kit/config/config.service';
import { LoggerService } from '../../kit/logger/logger.service';
import { SettingsSectionComponent } from '../../kit/settings/settings-section.component';
import { SettingsOptionComponent } from '../panel/settings-option.component';
import { LAYOUT_SKETCHES, SCHEMES, SWATCHES } from './looks';

/** Theme, scheme and layout. A choice is seen at once, and saved with the user. */
@Component({
  selector: 'settings-config',
  imports: [SettingsOptionComponent, MatIcon, MatTooltip, SettingsSectionComponent],
  templateUrl: './settings-config.component.html',
  host: { class: '@container flex max-w-6xl shrink-0 grow flex-col gap-6 p-4 sm:p-6' },
})
export class SettingsConfigComponent {
  private readonly kit = inject(ConfigService);
  private readonly users = inject(UserService);
  private readonly logger = inject(LoggerService);
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);

  protected readonly config = this.kit.config;
  protected readonly themes = computed(() => this.config().themes);
  protected readonly swatches = SWATCHES;
  protected readonly schemes = SCHEMES;
  protected readonly layouts = LAYOUT_SKETCHES;

  /**
   * The order counts: `updateUser` reads the configuration right away, so saving first would send
   * the old theme along.
   */
  setTheme(theme: string): void {
    this.kit.set({ theme });
    void this.updateUser({ theme });
  }

  setScheme(scheme: Scheme): void {
    this.kit.set({ scheme });
    void this.updateUser({ scheme });
  }

  /** A layout in the address would go before the chosen one. */
  async setLayout(layout: string): Promise<void> {
    // Null takes `layout` out of the address, and merging keeps the other parameters. It is
    // awaited so that the address is clear before the new layout is set.
    await this.router.navigate([], {
      relativeTo: this.route,
      queryParams: { layout: null },
      queryParamsHandling: 'merge',
    });
    this.kit.set({ layout });
    void this.updateUser({ layout });
  }

  /**
   * Never rejects on a failed save, which is why the setters needn't wait for it. The look on the
   * screen isn't turned back then, nor when there is no user to save it with.
   */
  private async updateUser(chosen: UserAppearance): Promise<void> {
    const { user } = this.users;
    if (!user) {
      this.logger.warn('Cannot update user appearance: user not loaded');
      return;
    }
    const { theme, scheme, layout } = this.config();
    this.logger.debug('User appearance', user.appearance, { theme, scheme, layout });
    try {
      // Gets the one changed setting and, next to it, all three as they now stand.
      const { appearance } = await this.users.saveAppearance(chosen, { theme, scheme, layout });
      this.logger.info('Updated user appearance', appearance);
    } catch (error) {
      this.logger.error('Could not update the user appearance', error);
    }
  }
}
