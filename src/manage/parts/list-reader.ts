import { computed, inject, Service, signal } from '@angular/core';
import { QueryService, type Query } from '../../core/backend/query.service';
import type { Paths } from '../../records/paths';

/** Reads lists that a console keeps by itself, and knows whether one of them could not be read the last time. */
@Service({ autoProvided: false })
export class ListReader {
  private readonly queries = inject(QueryService);
  private readonly missing = signal<readonly string[]>([]);

  readonly failed = computed(() => this.missing().length > 0);

  isMissing(what: string): boolean {
    return this.missing().includes(what);
  }

  /** Nothing when it fails. `what` is its name in the console. */
  async read<P extends keyof Paths>(path: P, query: Query, what: string): Promise<Paths[P][] | undefined> {
    try {
      const records = await this.queries.readRecords(path, query);
      this.missing.update((missing) => missing.filter((one) => one !== what));
      return records;
    } catch (error) {
      console.error(`Failed to load ${what}`, error);
      this.missing.update((missing) => [...new Set([...missing, what])]);
      return undefined;
    }
  }
}
