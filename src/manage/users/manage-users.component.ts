/*
 * Loads the newest accounts, filters them by text in the browser, and reads the last logins and
 * events of the one selected. Signals hold the lists and the loading and failure states, and
 * ListReader does the reading. A read without a result counts as failed, which is kept apart from
 * an empty list. Retrying and a restored connection take the same path: the users and the details
 * of the selected user are read again side by side.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { QueryService } from '../../core/backend/query.service';
import type { Column } from '../../kit/table/column';
import { TableComponent } from '../../kit/table/table.component';
import type { AccessRecord } from '../../records/access';
import type { UserEvent } from '../../records/manage';
import type { User } from '../../records/user';
import { ago } from '../parts/ago';
import { BrowserComponent } from '../parts/browser.component';
import { FailureComponent } from '../parts/failure.component';
import { ListReader } from '../parts/list-reader';
import { PanelComponent } from '../parts/panel.component';

/**
 * The search covers only these newest accounts; an older one beyond the limit is not found by it.
 */
const MOST_USERS = 500;
const EVENT_TONES: Record<string, string> = {
  created: 'bg-profit-soft text-profit',
  patched: 'bg-info-soft text-info',
  updated: 'bg-info-soft text-info',
  removed: 'bg-loss-soft text-loss',
};
const ROLE_TONES: Record<string, string> = {
  admin: 'bg-warning-soft text-warning',
  user: 'bg-info-soft text-info',
};

/** All accounts, and what each has done last. */
@Component({
  selector: 'manage-users',
  imports: [BrowserComponent, FailureComponent, MatProgressSpinner, PanelComponent, TableComponent],
  providers: [ListReader],
  templateUrl: './manage-users.component.html',
  host: { class: 'flex flex-col gap-6 p-4 sm:p-6' },
})
export class ManageUsersComponent {
  private readonly lists = inject(ListReader);

  protected readonly users = signal<readonly User[]>([]);
  protected readonly searchQuery = signal('');
  protected readonly filteredUsers = computed(() => {
    const text = this.searchQuery().trim().toLowerCase();
    // An empty text is contained in any string, so without a search the users all pass by their
    // id. Missing fields are skipped.
    return this.users().filter(({ email, name, _id }) =>
      [email, name, _id].some((field) => field?.toLowerCase().includes(text)),
    );
  });
  protected readonly selectedUser = signal<User | undefined>(undefined);
  protected readonly accessRecords = signal<readonly AccessRecord[]>([]);
  protected readonly userEvents = signal<readonly UserEvent[]>([]);
  /**
   * The records come newest first, so the first is the latest login; without any it is undefined.
   */
  protected readonly lastAccess = computed(() => this.accessRecords().at(0));
  protected readonly loading = signal(true);
  /**
   * True only while there is nothing to show: when a later read fails, the users loaded before
   * stay in place.
   */
  protected readonly isUnknown = computed(() => !this.users().length && this.lists.isMissing('users'));
  protected readonly loadingDetail = signal(false);
  private readonly detailFailed = signal(false);

  protected readonly accessColumns: Column<AccessRecord>[] = [
    { title: 'When', text: ({ createdAt }) => ago(createdAt) },
    { title: 'Strategy', text: ({ strategy }) => strategy, tone: () => 'badge' },
    { title: 'IP', text: ({ ip }) => ip, tone: () => 'font-mono' },
  ];
  protected readonly eventColumns: Column<UserEvent>[] = [
    { title: 'When', text: ({ createdAt }) => ago(createdAt) },
    { title: 'Event', text: ({ event }) => event, tone: ({ event }) => `badge ${EVENT_TONES[event] ?? ''}` },
    { title: 'Service', text: ({ service }) => service, tone: () => 'font-mono' },
    {
      title: 'Resource',
      text: ({ resourceId }) => resourceId,
      hint: ({ resourceId }) => resourceId ?? '',
      tone: () => 'block max-w-60 truncate font-mono',
    },
  ];
  protected readonly most = MOST_USERS;
  protected readonly roleTones = ROLE_TONES;
  protected readonly ago = ago;

  /**
   * A failed detail counts only while a user is selected. Going back to the list therefore hides
   * it, though detailFailed itself keeps its value.
   */
  protected readonly reading = {
    failed: computed(() => this.lists.isMissing('users') || (!!this.selectedUser() && this.detailFailed())),
    load: () => this.loadAgain(),
  };

  constructor() {
    void this.loadUsers();
    // What could not be loaded without a connection looks as if there were nothing.
    inject(QueryService)
      .watchReconnection()
      .pipe(takeUntilDestroyed())
      .subscribe(() => void this.loadAgain());
  }

  /** Both lists come up together; those of a user chosen before are dropped. */
  protected async selectUser(user: User | undefined): Promise<void> {
    // Set before the reads start, since the check after them compares against it.
    this.selectedUser.set(user);
    if (!user) return;
    // Until the answers are in, the lists may still hold the records of the user before; this flag
    // marks that time.
    this.loadingDetail.set(true);
    const query = { userId: user._id, $sort: { createdAt: -1 } };
    const [logins, events] = await Promise.all([
      this.lists.read('users/access', { ...query, $limit: 10 }, 'access records'),
      this.lists.read('events', { ...query, $limit: 20 }, 'user events'),
    ]);
    // Compares the objects themselves. If Ann is chosen and then Bob, an answer for Ann that
    // arrives last ends here and changes neither the lists nor the flags of Bob.
    if (this.selectedUser() !== user) return;
    this.accessRecords.set(logins ?? []);
    this.userEvents.set(events ?? []);
    // One missing answer is enough. The lists were set to empty in its place, so without this flag
    // a failure would look like a user who has done nothing.
    this.detailFailed.set(!logins || !events);
    this.loadingDetail.set(false);
  }

  private async loadAgain(): Promise<void> {
    // Handing over the same object lets the check in selectUser pass, unless another user is
    // chosen during the reads.
    const selected = this.selectedUser();
    await Promise.all([this.loadUsers(), selected && this.selectUser(selected)]);
  }

  private async loadUsers(): Promise<void> {
    const query = { $sort: { createdAt: -1 }, $limit: MOST_USERS };
    const users = await this.lists.read('users', query, 'users');
    // Without an answer the former list stays, but loading ends either way, so the first failure
    // does not leave the page waiting.
    if (users) this.users.set(users);
    this.loading.set(false);
  }
}
