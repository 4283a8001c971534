/*
 * Fetches the release notes through a cached query and turns them into text for display. The query
 * runs only while a user is signed in, and its data flows through computed signals: first the raw
 * releases, then the formatted ones. Observables made from the same signals serve callers that
 * work with streams. A refetch goes through the query service, so its result reaches readers by
 * the same path.
 */
import { computed, inject, Service } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';
import { injectQuery } from '@tanstack/angular-query-experimental';
import type { Observable } from 'rxjs';
import { MINUTE } from '../../records/time';
import { QueryService } from '../backend/query.service';
import { UserService } from '../session/user.service';
import { toObservableOnDemand } from '../store/on-demand';
import { TimezoneService } from '../timezone/timezone.service';

interface Commit {
  scope?: string;
  message: string;
  hash?: string;
}

export interface ChangelogRelease {
  version: string;
  releaseDate: string;
  releaseType: 'major' | 'minor' | 'patch';
  sections?: { type: string; commits: Commit[] }[];
}

declare module '../../records/paths' {
  interface Paths {
    changelog: ChangelogRelease;
  }
}

/** A release as the changelog page shows it. */
export interface FormattedRelease {
  version: string;
  releaseDate: string;
  releaseType: string;
  changes: { type: string; list: string[] }[];
}

const BADGES: Record<string, string> = {
  major: '\u{1F680} Major',
  minor: '✨ Minor',
  patch: '\u{1F41B} Patch',
};

/** The client's release notes, newest first. */
@Service()
export class ChangelogService {
  private readonly queries = inject(QueryService);
  private readonly zone = inject(TimezoneService);
  /**
   * An answer counts as fresh for 30 minutes; refreshChangelog asks again regardless of that.
   */
  private readonly query = injectQuery(
    this.queries.records('changelog', undefined, {
      staleTime: 30 * MINUTE,
      enabled: inject(UserService).signedIn,
    }),
  );

  /**
   * An empty list stands in until data arrives, so readers needn't handle undefined.
   */
  readonly changelog = computed(() => this.query.data() ?? []);
  readonly changelog$ = toObservable(this.changelog);
  readonly formattedChangelog = computed(() => this.transformToComponentFormat(this.changelog()));
  /**
   * True during each fetch, also when releases are already there and are only being renewed.
   */
  readonly loading = computed(() => this.query.isFetching());
  readonly loading$ = toObservable(this.loading);
  private readonly formattedChangelog$ = toObservableOnDemand(this.formattedChangelog);

  refreshChangelog(): Promise<void> {
    return this.queries.refetch('changelog');
  }

  getFormattedChangelog(): Observable<FormattedRelease[]> {
    return this.formattedChangelog$;
  }

  transformToComponentFormat(releases: ChangelogRelease[]): FormattedRelease[] {
    // Keeps the order of the releases. A date that the zone service formats to nothing is shown as
    // it came, and missing or empty sections give one entry, such as "✨ Minor release".
    return releases.map(({ version, releaseDate, releaseType, sections }) => ({
      version,
      releaseDate: this.zone.format(releaseDate, 'longDate') || releaseDate,
      releaseType,
      changes: sections?.length
        ? sections.map(({ type, commits }) => ({
            type: type.charAt(0).toUpperCase() + type.slice(1),
            list: commits.map(describeCommit),
          }))
        : [{ type: 'Release', list: [`${this.getReleaseTypeBadge(releaseType)} release`] }],
    }));
  }

  getReleaseTypeBadge(type: string): string {
    return BADGES[type] ?? '\u{1F4E6} Release';
  }
}

function describeCommit({ scope, message, hash }: Commit): string {
  // Scope "bots", message "Pause" and hash "0123456789abcdef" give "**bots:** Pause (0123456)"; a
  // missing or empty scope or hash drops out together with its punctuation.
  return (scope ? `**${scope}:** ` : '') + message + (hash ? ` (${hash.slice(0, 7)})` : '');
}
