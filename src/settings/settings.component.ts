/*
 * Works out which settings panel to draw from three signals: the route's `section`, the list of
 * panels left for this account, and the user's `anon` flag. `panelFor` settles on one of them
 * again whenever any of these changes, and the content then scrolls back to its top. The media
 * watcher decides whether the drawer stands beside the panel or covers it, which `leaveList` goes
 * by. Apart from that, a debug flag is read at the start and switched by `toggleDebug` or from the
 * console.
 */
import {
  afterRenderEffect,
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatDrawer, MatDrawerContent, MatSidenavModule } from '@angular/material/sidenav';
import { RouterLink } from '@angular/router';
import type { User } from '../records/user';
import { UserService } from '../core/session/user.service';
import { DrawerFocusDirective } from '../kit/focus/drawer-focus.directive';
import { MediaWatcherService } from '../kit/media/media-watcher.service';
import { TipDirective } from '../kit/tip/tip.directive';
import { remember } from '../kit/storage/remembered';
import { isNativePlatform } from '../phone/platform';
import { SettingsAccountComponent } from './account/settings-account.component';
import { SettingsConfigComponent } from './appearance/settings-config.component';
import { SettingsDebugComponent, type DebugInfo } from './debug/settings-debug.component';
import { SettingsNotificationsComponent } from './notifications/settings-notifications.component';
import { isListed, panelFor, PANELS, type Panel } from './panels';
import { SettingsPreferencesComponent } from './preferences/settings-preferences.component';
import { SettingsSecurityComponent } from './security/settings-security.component';
import { SettingsUpdateComponent } from './update/settings-update.component';

const DEBUG_KEY = 'settings-debug';

/** The list of the settings' panels and, beside it, the one that the address names. */
@Component({
  selector: 'settings',
  imports: [
    DrawerFocusDirective,
    MatIcon,
    MatIconButton,
    MatSidenavModule,
    RouterLink,
    SettingsAccountComponent,
    SettingsConfigComponent,
    SettingsDebugComponent,
    SettingsNotificationsComponent,
    SettingsPreferencesComponent,
    SettingsSecurityComponent,
    SettingsUpdateComponent,
    TipDirective,
  ],
  templateUrl: './settings.component.html',
  host: { class: 'block h-full' },
})
export class SettingsComponent {
  private readonly media = inject(MediaWatcherService);

  /** From the address. */
  readonly section = input<string>();

  /**
   * A required query throws when it is read before the view exists, so these two are read just in
   * `leaveList` and in the after-render effect.
   */
  protected readonly drawer = viewChild.required(MatDrawer);
  private readonly content = viewChild.required(MatDrawerContent);
  protected readonly user = inject(UserService)._userSignal;
  /** What an account has lost stays away while the page is open. */
  protected readonly panels = linkedSignal<User | undefined, readonly Panel[]>({
    source: this.user,
    // Starts from its own last result and not from `PANELS`, so the list can only shrink: when
    // `anon` goes from true to false, the panels unlisted for the new state go, and those dropped
    // earlier don't come back. Without a user the list passes through unchanged.
    computation: (user, previous) => {
      const panels = previous?.value ?? PANELS;
      return user ? panels.filter((panel) => isListed(panel, !!user.anon, isNativePlatform())) : panels;
    },
  });
  /**
   * `||` and not `??`, so that an empty section falls back to `account` just as a missing one
   * does.
   */
  protected readonly selectedPanel = computed(() => this.section() || 'account');
  protected readonly shownPanel = computed(() =>
    panelFor(this.selectedPanel(), this.panels(), !!this.user()?.anon),
  );
  /** Whether there is room for the list beside the panel. */
  protected readonly drawerOpened = computed(() => this.media.matches('lg'));
  protected readonly drawerMode = computed(() => (this.drawerOpened() ? 'side' : 'over'));
  /**
   * Read once, while the component is built: setting the window's property later has no effect on
   * this instance.
   */
  protected readonly debug = signal(
    localStorage.getItem(DEBUG_KEY) === 'true' ||
      (window as { settingsDebug?: unknown }).settingsDebug === true,
  );

  constructor() {
    afterRenderEffect(() => {
      // Read for the dependency alone: without it the effect wouldn't run again when the panel
      // changes.
      this.shownPanel();
      this.content().scrollTo({ top: 0 });
    });
    // For support: to be called from the browser's console.
    Object.assign(window, {
      // The arrow functions hold on to this instance; a later one puts its own in their place.
      enableSettingsDebug: () => {
        this.setDebug(true);
        console.log('Settings debug mode enabled!');
      },
      disableSettingsDebug: () => {
        this.setDebug(false);
        console.log('Settings debug mode disabled!');
      },
    });
  }

  /** A list that covers the panels gives way to the one that was chosen, also where that was shown before. */
  protected leaveList(): void {
    if (this.drawerMode() === 'over') void this.drawer().close();
  }

  toggleDebug(): void {
    this.setDebug(!this.debug());
  }

  /**
   * `selected` is what the address asked for, not what `panelFor` settled on, so a section that is
   * missing from `available` can still be seen here.
   */
  getDebugInfo(): DebugInfo | undefined {
    const user = this.user();
    if (!user) return undefined;
    const { _id: id, email, name, anon, country, createdAt, updatedAt } = user;
    return {
      user: { id, email, name, anon, country, createdAt, updatedAt },
      panels: {
        available: this.panels().map(({ id, title }) => ({ id, title })),
        selected: this.selectedPanel(),
      },
      ui: { drawerMode: this.drawerMode(), drawerOpened: this.drawerOpened() },
    };
  }

  private setDebug(on: boolean): void {
    this.debug.set(on);
    remember(DEBUG_KEY, on);
  }
}
