/*
 * Lists the user's API keys and lets the user make, copy, switch and delete them. The list is a
 * query that follows the user signal; switching and deleting are mutations, while a new key goes
 * through createKey and make. The inputs for it live in signals, which resetForm puts back to
 * their defaults. The text of a new key is held in createdRawKey until the form is opened anew or
 * cancelled. Failures of the back end end up in tellFailure.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatInputModule } from '@angular/material/input';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatTooltip } from '@angular/material/tooltip';
import { injectMutation, injectQuery } from '@tanstack/angular-query-experimental';
import { messageOf } from '../../core/backend/failure';
import { SnackBarService } from '../../core/appearance/snack-bar.service';
import { QueryService } from '../../core/backend/query.service';
import { UserService } from '../../core/session/user.service';
import { RecordWrites } from '../../core/store/record-writes.service';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { RelativeTimePipe } from '../../core/timezone/relative-time.pipes';
import { TimezoneService } from '../../core/timezone/timezone.service';
import { BusyDirective } from '../../kit/busy/busy.directive';
import { KeepsFocusDirective } from '../../kit/focus/keeps-focus.directive';
import { TakesFocusDirective } from '../../kit/focus/takes-focus.directive';
import { LoggerService } from '../../kit/logger/logger.service';
import { SettingsFoldComponent } from '../panel/settings-fold.component';
import {
  EXPIRATIONS,
  expiryAfter,
  isExpired,
  withScopeToggled,
  type ApiKey,
  type NewApiKey,
  type Scope,
} from './api-key';

/** The keys that let programs act for the user. A new one is shown once. */
@Component({
  selector: 'settings-api-keys',
  imports: [
    BusyDirective,
    KeepsFocusDirective,
    MatButton,
    MatIcon,
    MatIconButton,
    MatInputModule,
    MatProgressSpinner,
    MatTooltip,
    RelativeTimePipe,
    SettingsFoldComponent,
    TakesFocusDirective,
    TzDatePipe,
  ],
  templateUrl: './settings-api-keys.component.html',
  host: { class: 'block' },
})
export class SettingsApiKeysComponent {
  private readonly queries = inject(QueryService);
  private readonly records = inject(RecordWrites);
  private readonly notices = inject(SnackBarService);
  private readonly logger = inject(LoggerService);
  private readonly zone = inject(TimezoneService);
  private readonly user = inject(UserService)._userSignal;

  protected readonly list = injectQuery(
    this.queries.records('keys', () => ({ userId: this.user()?._id }), {
      // Without a user the filter would have no userId, so the query waits for one.
      enabled: () => !!this.user(),
    }),
  );
  /**
   * Both mutations are made as fields because injectMutation needs an injection context, which a
   * later click doesn't have.
   */
  private readonly activation = injectMutation(this.queries.patchMutation<ApiKey>('keys'));
  private readonly removal = injectMutation(this.queries.removeMutation('keys'));

  /**
   * Empty also while the list is loading or its query waits, so an empty array alone doesn't mean
   * that there are no keys.
   */
  protected readonly keys = computed(() => this.list.data() ?? []);
  protected readonly isAdmin = computed(() => this.user()?.role === 'admin');
  /**
   * Follows the user signal, so a change of role changes the offer.
   */
  protected readonly availableScopes = computed<Scope[]>(() =>
    this.isAdmin() ? ['read', 'write', 'admin'] : ['read', 'write'],
  );
  /**
   * The Record type makes the compiler ask for a colour when a scope is added.
   */
  protected readonly scopeColours: Record<Scope, string> = {
    read: 'bg-info-soft text-info',
    write: 'bg-warning-soft text-warning',
    admin: 'bg-loss-soft text-loss',
  };
  protected readonly expirations = EXPIRATIONS;
  /**
   * A template reaches only members of its class, hence this field for an imported function.
   */
  protected readonly isExpired = isExpired;
  protected readonly chosenLook = 'border-primary bg-raised text-primary';

  protected readonly showCreateForm = signal(false);
  protected readonly newKeyName = signal('');
  /**
   * Begins with one scope, and withScopeToggled doesn't take the last one away, so it doesn't
   * become empty.
   */
  protected readonly newKeyScopes = signal<Scope[]>(['read']);
  /**
   * Days from now, or null for a key without expiry, as in EXPIRATIONS.
   */
  protected readonly newKeyExpiration = signal<number | null>(null);
  protected readonly createdRawKey = signal<string | null>(null);
  protected readonly creating = signal(false);

  protected openCreateForm(): void {
    this.resetForm();
    this.createdRawKey.set(null);
    this.showCreateForm.set(true);
  }

  /**
   * Leaves the typed values as they are, since openCreateForm resets them before the form shows
   * again.
   */
  protected cancelCreate(): void {
    this.showCreateForm.set(false);
    this.createdRawKey.set(null);
  }

  /**
   * From ['read'], pressing write gives ['read', 'write'], then pressing read gives ['write'], and
   * pressing write once more changes nothing.
   */
  protected toggleScope(scope: Scope): void {
    this.newKeyScopes.update((scopes) => withScopeToggled(scopes, scope));
  }

  protected hasScope(scope: Scope): boolean {
    return this.newKeyScopes().includes(scope);
  }

  protected async createKey(): Promise<void> {
    const name = this.newKeyName().trim();
    // A name of blanks alone does nothing, and a second press during the creation would otherwise
    // make a second key.
    if (!name || this.creating()) return;
    const days = this.newKeyExpiration();
    this.creating.set(true);
    try {
      // With null days this is null, and spreading null adds no field, so the key is sent without
      // expiresAt; with 30 it gets the same time of day 30 days on, in the user's zone.
      const expiry = days && { expiresAt: expiryAfter(days, this.zone.timezone) };
      this.createdRawKey.set(await this.make({ name, scopes: this.newKeyScopes(), ...expiry }));
      // Comes after the wait, so that a failure leaves the inputs for another try.
      this.resetForm();
    } catch (error) {
      this.tellFailure(error, 'Failed to create API key');
    }
    this.creating.set(false);
  }

  /** The key can't be shown again: only a copy that was made is called one. */
  protected async copyKey(key: string): Promise<void> {
    try {
      // Rejects when the browser denies access; where the page has no clipboard at all, the
      // TypeError lands in the same catch.
      await navigator.clipboard.writeText(key);
      this.notices.open('API key copied to clipboard', 'OK', 'center', 'bottom', '', 3000);
    } catch (error) {
      this.logger.error('Could not copy the API key', error);
      const message = 'The API key could not be copied. Please select and copy it yourself.';
      this.notices.open(message, 'Close', 'center', 'bottom', '', 5000);
    }
  }

  protected async toggleActive({ _id, active }: ApiKey): Promise<void> {
    try {
      // Sends the opposite of what the given key says, and only that field.
      await this.activation.mutateAsync({ id: _id, data: { active: !active } });
    } catch (error) {
      this.tellFailure(error, 'Failed to update key');
    }
  }

  protected async deleteKey({ _id }: ApiKey): Promise<void> {
    try {
      // Rejects on failure, so the notice of success shows only after the removal went through.
      await this.removal.mutateAsync(_id);
      this.notices.open('API key deleted', 'OK', 'center', 'bottom', '', 3000);
    } catch (error) {
      this.tellFailure(error, 'Failed to delete key');
    }
  }

  /** Only the first answer has the key in it: where that got lost, another key takes the place of the unknown one. */
  private async make(key: NewApiKey): Promise<string> {
    const { _id, raw } = await this.records.create<ApiKey>('keys', key, 'API key');
    if (raw) return raw;
    // Removed before another is made: if this fails, the error goes up to createKey and no further
    // key comes into being.
    await this.queries.service('keys').remove(_id);
    // Goes round until an answer has the key in it; as each round clears up its own record, the
    // rounds don't pile up keys.
    return this.make(key);
  }

  /**
   * Must leave createdRawKey alone, because createKey calls this right after setting it.
   */
  private resetForm(): void {
    this.newKeyName.set('');
    this.newKeyScopes.set(['read']);
    this.newKeyExpiration.set(null);
  }

  private tellFailure(error: unknown, otherwise: string): void {
    this.notices.open(messageOf(error, otherwise), 'Close', 'center', 'bottom', '', 5000);
  }
}
