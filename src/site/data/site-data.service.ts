import { isPlatformBrowser } from '@angular/common';
import { HttpClient } from '@angular/common/http';
import {
  computed,
  effect,
  ErrorHandler,
  inject,
  makeStateKey,
  PLATFORM_ID,
  Service,
  signal,
  TransferState,
  untracked,
  type Signal,
} from '@angular/core';
import { Router } from '@angular/router';
import { shareReplay, tap, type Observable } from 'rxjs';
import { dataPath } from './data-path';

export type SiteRecords<T> = Readonly<Record<string, T>>;

interface DataFile {
  /** Undefined until they have been read. */
  records: Signal<SiteRecords<unknown> | undefined>;
  /** Whether the last try to read it has failed. */
  failed: Signal<boolean>;
  answer: Observable<SiteRecords<unknown>>;
}

/**
 * The site's data files: JSON under `assets/data`, or in the folder that their name gives, records by their slug.
 * The browser reads a file once a visit. What a page shows travels with it from the server, so that its first drawing
 * waits for nothing.
 */
@Service()
export class SiteData {
  private readonly http = inject(HttpClient);
  private readonly files = new Map<string, DataFile>();

  records(name: string): Signal<SiteRecords<unknown> | undefined> {
    return this.file(name).records;
  }

  hasFailed(name: string): Signal<boolean> {
    return this.file(name).failed;
  }

  /** The whole file, asked for once. A failure reaches all who wait for it, and is forgotten: the next one asks again. */
  read<T>(name: string): Observable<T> {
    return this.file(name).answer as Observable<T>;
  }

  private file(name: string): DataFile {
    let file = this.files.get(name);
    if (!file) {
      const records = signal<SiteRecords<unknown> | undefined>(undefined);
      const failed = signal(false);
      const answer = this.http.get<SiteRecords<unknown>>(`/assets/${dataPath(name)}`).pipe(
        tap({
          subscribe: () => failed.set(false),
          next: (read) => records.set(read),
          error: () => failed.set(true),
        }),
        shareReplay(1),
      );
      this.files.set(name, (file = { records, failed, answer }));
    }
    return file;
  }
}

/**
 * What a page makes of a data file: undefined until it is there. `choose` picks what the page shows, which alone is
 * handed over from server to browser; it runs again when a signal that it reads changes.
 */
export function injectSiteData<T, Chosen>(
  name: string,
  choose: (records: SiteRecords<T>) => Chosen,
  part: () => string = () => '',
  { served = false, failed }: Pick<Lookup<T>, 'served'> & { failed?: () => void } = {},
): Signal<Chosen | undefined> {
  const data = inject(SiteData);
  const errors = inject(ErrorHandler);
  const state = inject(TransferState);
  const isBrowser = isPlatformBrowser(inject(PLATFORM_ID));
  const key = () => makeStateKey<Chosen>(`site-data/${name}/${part()}`);

  const chosen = computed(() => {
    const handedOver =
      isBrowser && state.hasKey(key()) ? state.get<Chosen | undefined>(key(), undefined) : undefined;
    if (handedOver !== undefined) return handedOver;
    const records = data.records(name)();
    return records && choose(records as SiteRecords<T>);
  });
  // One try for each record: a page that stays open asks again only when its address changes.
  effect((onCleanup) => {
    part();
    if (untracked(chosen) !== undefined || (served && isBrowser)) return;
    const reading = data.read(name).subscribe({
      error: (error: unknown) => {
        errors.handleError(error);
        failed?.();
      },
    });
    onCleanup(() => reading.unsubscribe());
  });
  effect(() => {
    const value = chosen();
    if (!isBrowser && value !== undefined) state.set(key(), value);
  });
  return chosen;
}

export interface Lookup<T> {
  /** Finds the record when its key isn't the address's own word. */
  find?: (records: SiteRecords<T>, slug: string) => T | undefined;
  /** The list for which the page is left when there is no such record. */
  missing?: string | ((slug: string) => string);
  /** Whether it is left for that list when the file can't be read, too. */
  leaveOnFailure?: boolean;
  /** Only the site's server reads the file; a browser has what came with the page. */
  served?: boolean;
}

/**
 * The record that the address names: undefined until it is there. It follows the address while the page stays open,
 * and never shows one address's record under another's.
 */
export function injectSiteRecord<T>(
  name: string,
  slug: () => string,
  { find = ownRecord, missing, leaveOnFailure, served }: Lookup<T> = {},
): Signal<T | undefined> {
  const router = inject(Router);
  const leave = () => {
    if (missing) void router.navigateByUrl(typeof missing === 'string' ? missing : missing(untracked(slug)));
  };
  const record = injectSiteData<T, T | null>(name, (records) => find(records, slug()) ?? null, slug, {
    served,
    failed: leaveOnFailure ? leave : undefined,
  });
  effect(() => {
    if (record() === null) leave();
  });
  return computed(() => record() ?? undefined);
}

/** A name that every object has, such as "constructor", is no record. */
export function ownRecord<T>(records: SiteRecords<T>, slug: string): T | undefined {
  return Object.hasOwn(records, slug) ? records[slug] : undefined;
}
