/*
 * Holds the list of extensions in memory, together with a working copy of one of them and the
 * baseline it started from. Reads and removals go to the queried service, creations and changes
 * through RecordWrites. The list changes only after a call has succeeded; a failure is logged and
 * passed on to the caller. An edit begins with setCurrentExtension or createNewExtension, gathers
 * changes in updateCurrentExtension and ends with saveCurrentExtension.
 */
import { inject, Service, signal } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import type { Page } from '../core/backend/backend.service';
import { QueryService, type Query } from '../core/backend/query.service';
import { mergeEdits } from '../core/store/merge-edits';
import { recordsOf } from '../core/store/queries';
import { RecordWrites } from '../core/store/record-writes.service';
import { LoggerService } from '../kit/logger/logger.service';
import {
  groupByType,
  groupsOf,
  newExtension,
  OWN_AUTHOR,
  OWN_ID,
  search,
  type ExtensionTypeGroup,
} from './extension.record';
import type { Extension } from '../records/extension';

const PATH = 'extensions';

/**
 * The extensions that the user can see, and the one being edited. The server announces no changes of them: the
 * list follows the answers to its own calls, and changes made elsewhere show with the next load.
 */
@Service()
export class ExtensionsService {
  private readonly queries = inject(QueryService);
  private readonly records = inject(RecordWrites);
  private readonly logger = inject(LoggerService);

  /**
   * Replaced only by publish, which keeps it and the stream on the same array.
   */
  private readonly held = signal<Extension[]>([]);
  private readonly stream = new BehaviorSubject<Extension[]>([]);
  private readonly current = signal<Extension | null>(null);
  /**
   * Set together with the current extension and left alone by edits, so it can serve both the
   * dirty check and the merge on saving.
   */
  private readonly baseline = signal<Extension | null>(null);
  /**
   * Goes from "loading" to "loaded" or "failed", and from "failed" back to "loading" on a retry.
   * Once "loaded", it stays so.
   */
  private readonly state = signal<'loading' | 'loaded' | 'failed'>('loading');

  readonly extensions = this.held.asReadonly();
  /** Speaks after the signal has changed. */
  readonly extensions$ = this.stream.asObservable();
  readonly currentExtension = this.current.asReadonly();
  /** The current extension as it was when it became current. */
  readonly openedExtension = this.baseline.asReadonly();
  /** Whether there is anything to show yet; a later failure keeps the list. */
  readonly loadState = this.state.asReadonly();

  constructor() {
    // Without the catch, the error that loadExtensions throws again would become an unhandled
    // rejection. Callers still see the failure in loadState.
    this.loadExtensions().catch(() => undefined); // logged already
  }

  async loadExtensions(): Promise<Extension[]> {
    // Only a failed first load shows as loading again; a reload over an existing list leaves the
    // state alone.
    if (this.state() === 'failed') this.state.set('loading');
    console.log('Loading extensions from backend...');
    try {
      // The answer may be a page or a bare array; recordsOf turns either into the list.
      const answer = await this.service.find<Page<Extension> | Extension[]>({ query: { $limit: 100 } });
      const extensions = recordsOf(answer);
      console.log('Extensions API result:', answer);
      console.log('Parsed extensions:', extensions);
      // Set before publishing, so that a subscriber to extensions$ who reads loadState already
      // finds "loaded".
      this.state.set('loaded');
      this.publish(extensions);
      this.logger.debug('Extensions loaded successfully', extensions.length);
      return extensions;
    } catch (error) {
      console.error('Error loading extensions:', error);
      this.logger.error('Error loading extensions', error);
      if (this.state() === 'loading') this.state.set('failed');
      throw error;
    }
  }

  /**
   * Hands the answer through in the form it came and leaves the held list untouched.
   */
  async findExtensions(query: Query = {}): Promise<Page<Extension> | Extension[]> {
    const answer = await this.logged(
      this.service.find<Page<Extension> | Extension[]>({ query }),
      'Error finding extensions',
    );
    this.logger.debug('Extensions found', query, Array.isArray(answer) ? 0 : (answer.data?.length ?? 0));
    return answer;
  }

  /**
   * Asks the server and does not update the list; getExtensionById looks only in the list.
   */
  async getExtension(id: string): Promise<Extension> {
    const extension = await this.logged(this.service.get<Extension>(id), 'Error getting extension');
    this.logger.debug('Extension retrieved', id, extension.name);
    return extension;
  }

  async createExtension(data: Partial<Extension>): Promise<Extension> {
    const created = await this.logged(
      this.records.create<Extension>(PATH, data, 'extension'),
      'Error creating extension',
    );
    // The list is read after the await, so changes published during the call are kept.
    this.publish([...this.held(), created]);
    this.logger.debug('Extension created', created._id, created.name);
    return created;
  }

  updateExtension(id: string, changes: Partial<Extension>): Promise<Extension> {
    // These changes are sent whatever the stored record holds; only saveCurrentExtension merges
    // with it.
    return this.changeExtension(id, () => changes);
  }

  async deleteExtension(id: string): Promise<Extension> {
    const removed = await this.logged(this.service.remove<Extension>(id), 'Error deleting extension');
    this.publish(this.held().filter(({ _id }) => _id !== id));
    this.logger.debug('Extension deleted', id, removed.name);
    return removed;
  }

  installExtension(id: string): Promise<Extension> {
    // Builds a new array, so the held record stays as it is until the server has answered.
    const installedBy = [...(this.getExtensionById(id)?.installedBy ?? []), OWN_ID];
    return this.updateExtension(id, { isInstalled: true, installedBy });
  }

  /**
   * Being async, it reports an unknown id as a rejected promise, before anything is sent.
   */
  async uninstallExtension(id: string): Promise<Extension> {
    const extension = this.getExtensionById(id);
    if (!extension) throw new Error('Extension not found');
    const installedBy = (extension.installedBy ?? []).filter((installer) => installer !== OWN_ID);
    return this.updateExtension(id, { isInstalled: false, installedBy });
  }

  /**
   * Leaves the working copy and its baseline as they are. After a creation the copy still has its
   * empty _id, so pass the answer to setCurrentExtension before editing further.
   */
  async saveCurrentExtension(): Promise<Extension> {
    const extension = this.current();
    if (!extension) throw new Error('Extension not found');
    if (!extension._id) return this.createExtension(extension);
    // Never null here, because setCurrentExtension sets both signals and nothing clears them.
    const baseline = this.baseline()!;
    // The merge sees the edited, the opened and the stored version. If the user changed the
    // version and someone else the description, both changes survive.
    return this.changeExtension(extension._id, (stored) => mergeEdits(extension, baseline, stored));
  }

  getExtensionTypes(): ExtensionTypeGroup[] {
    console.log('Getting extension types, current extensions:', this.held());
    const groups = groupByType(this.held());
    console.log('Extension types with extensions:', groups);
    return groups;
  }

  getExtensionGroups(type: string): string[] {
    return groupsOf(type);
  }

  searchExtensions(query: string): Extension[] {
    return search(this.held(), query);
  }

  getExtensionById(id: string): Extension | undefined {
    return this.held().find(({ _id }) => _id === id);
  }

  /** Takes a copy, so that editing leaves the list alone. */
  setCurrentExtension(extension: Extension): void {
    // Two separate clones: with a shared one, a change inside a nested object would reach the
    // baseline too and go unnoticed.
    this.current.set(structuredClone(extension));
    this.baseline.set(structuredClone(extension));
  }

  updateCurrentExtension(changes: Partial<Extension>): void {
    // Does nothing while there is no current extension. The merge is shallow, so a nested object
    // such as configuration must be passed whole.
    this.current.update((extension) => extension && { ...extension, ...changes });
  }

  createNewExtension(): void {
    // The blank record becomes the baseline too, so a new extension starts out as not dirty.
    this.setCurrentExtension(newExtension());
  }

  /**
   * Begins a blank extension; it does not return to the one that was opened.
   */
  resetCurrentExtension(): void {
    this.createNewExtension();
  }

  isCurrentExtensionDirty(): boolean {
    // Compares text, so the order of keys counts. Spreading changes keeps existing keys in place:
    // a name changed to "Changed" and back to "Mine" is clean again.
    return JSON.stringify(this.current()) !== JSON.stringify(this.baseline());
  }

  canEditExtension({ editable, type, author }: Extension): boolean {
    // A custom extension by another author stays closed even if it is marked editable; for other
    // types the mark alone decides. A missing mark counts as no.
    return editable === true && (type !== 'custom' || author === OWN_AUTHOR);
  }

  canDeleteExtension({ type, author }: Extension): boolean {
    return type === 'custom' && author === OWN_AUTHOR;
  }

  isCustomExtension({ type }: Extension): boolean {
    return type === 'custom';
  }

  getPublicCustomExtensions(): Extension[] {
    // The user's own public extensions are left out here and appear in getUserCustomExtensions.
    return this.held().filter((one) => one.type === 'custom' && one.public && one.author !== OWN_AUTHOR);
  }

  getUserCustomExtensions(): Extension[] {
    return this.held().filter((one) => one.type === 'custom' && one.author === OWN_AUTHOR);
  }

  /**
   * The common path of all updates. The changes are given as a function of the stored record, so
   * that a save can merge with what is there now.
   */
  private async changeExtension(
    id: string,
    changesOf: (extension: Extension) => Partial<Extension>,
  ): Promise<Extension> {
    const patched = await this.logged(this.records.change(PATH, id, changesOf), 'Error updating extension');
    // Swaps the record in place, so the order of the list stays. If the id is not in the list,
    // nothing is added.
    this.publish(this.held().map((one) => (one._id === id ? patched : one)));
    this.logger.debug('Extension updated', id, patched.name);
    return patched;
  }

  private get service() {
    return this.queries.service(PATH);
  }

  private publish(extensions: Extension[]): void {
    // The signal goes first: subscribers to the stream call methods such as getExtensionTypes,
    // which read the signal.
    this.held.set(extensions);
    this.stream.next(extensions);
  }

  private async logged<T>(call: Promise<T>, failure: string): Promise<T> {
    try {
      // The await is needed: if the promise were returned directly, its rejection would bypass the
      // catch and go unlogged.
      return await call;
    } catch (error) {
      this.logger.error(failure, error);
      throw error;
    }
  }
}
