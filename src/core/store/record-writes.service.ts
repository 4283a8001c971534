import { inject, Service } from '@angular/core';
import type { Page } from '../backend/backend.service';
import { reasonOf } from '../backend/failure';
import { QueryService } from '../backend/query.service';
import { LostAnswers } from '../notices/lost-answers.service';
import { isSame } from './merge-edits';
import { recordsOf } from './queries';
import { randomUuid } from './random-uuid';

type Fields = Record<string, unknown>;

interface Kept {
  _id: string;
  updatedAt?: string;
  /** Chosen by the client that has made the record; not every service keeps it. */
  nonce?: string;
}

interface Way<T> {
  /** How the data leaves, where not over the socket. */
  send?: (data: Partial<T>) => Promise<T>;
  /** Whether the record tells what such a field holds; missing where it tells all. */
  isShown?: (field: string, record: T) => boolean;
}

/** Where a record must be that was made just now. */
const NEWEST = { $sort: { createdAt: -1 }, $limit: 20, $select: ['nonce'] };
/** So often a change is made anew, when others change the same each time. */
const MOST_TRIES = 10;

/**
 * The one way to make and to change the user's records: no save takes back what another window has saved, and no lost
 * answer leaves anybody in doubt.
 */
@Service()
export class RecordWrites {
  private readonly queries = inject(QueryService);
  private readonly lostAnswers = inject(LostAnswers);
  /** The last change of each record, as long as it is under way. */
  private readonly changes = new Map<string, Promise<unknown>>();

  /** Makes a record, which the user knows as `what` and which then "has been created", unless that is said otherwise. */
  create<T extends Kept>(
    path: string,
    data: object,
    what: string,
    { done = 'been created', send }: { done?: string } & Pick<Way<T>, 'send'> = {},
  ): Promise<T> {
    const service = this.queries.service(path);
    const nonce = randomUuid();
    const sent = { ...data, nonce };
    let newest: Kept[] = [];
    const made = this.lostAnswers.follow(send ? send(sent as object) : service.create<T>(sent), {
      maybe: `The connection broke before the service answered. Your ${what} may have ${done}.`,
      done: `Your ${what} has ${done}`,
      not: `The connection broke before your ${what} arrived`,
      find: async () => {
        newest = recordsOf(await service.find<Page<Kept>>({ query: NEWEST }));
        const own = newest.find((record) => record.nonce === nonce);
        return own && service.get<T>(own._id);
      },
      isCertain: () => !newest.length || newest.some((record) => record.nonce),
    });
    return made.finally(() => void this.queries.invalidate(path));
  }

  /**
   * Changes a record once earlier changes to it are done, from what it holds by then. What leaves is only what differs
   * from that, and the values that it was made from: where another window has been faster, the back end refuses, and
   * the change is made anew: `changesOf` may run several times, and starts from the record that it gets. The time of the
   * last change would be no sign, since a bot's figures change all the time.
   */
  async change<T extends Kept>(
    path: string,
    id: string,
    changesOf: (current: T) => Partial<T>,
    way: Way<T> = {},
  ): Promise<T> {
    const key = `${path}/${id}`;
    const earlier = this.changes.get(key);
    const change = (async () => {
      await earlier?.catch(() => undefined); // whoever asked for it is told
      for (let tries = 1; ; tries++) {
        try {
          return await this.changeOnce(path, id, changesOf, way);
        } catch (error) {
          if (tries === MOST_TRIES || !reasonOf(error).data?.['outdated']) throw error;
        }
      }
    })();
    this.changes.set(key, change);
    try {
      return await change;
    } finally {
      if (this.changes.get(key) === change) this.changes.delete(key);
    }
  }

  private async changeOnce<T extends Kept>(
    path: string,
    id: string,
    changesOf: (current: T) => Partial<T>,
    { send, isShown = () => true }: Way<T>,
  ): Promise<T> {
    const service = this.queries.service(path);
    const current = await service.get<T>(id, { isChange: true });
    const known = current as Fields;
    const wanted = Object.entries(changesOf(current));
    const changes = wanted.filter(([field, value]) => !holds(known[field], value));
    if (!changes.length) return current;
    // What stands for a credential is never sent back.
    const shown = wanted.filter(([field]) => isShown(field, current));
    const was = Object.fromEntries(shown.map(([field]) => [field, known[field] ?? null]));
    const sent = { ...Object.fromEntries(changes), was } as object;
    return this.lostAnswers.follow(send ? send(sent) : service.patch<T>(id, sent), {
      maybe: 'The connection broke before the service answered. Your changes may have been saved.',
      done: 'Your changes have been saved',
      not: 'The connection broke, and your changes were not saved. Please save them again.',
      find: async () => {
        const now = await service.get<T>(id);
        const told = changes.filter(([field]) => isShown(field, now));
        const isStored =
          now.updatedAt !== current.updatedAt &&
          told.every(([field]) => !isSame((now as Fields)[field], known[field]));
        if (!isStored) return undefined;
        this.queries.renew([path, 'get', id], now);
        return now;
      },
    });
  }
}

/** Whether a value is stored already. Forms send numbers as texts, and blanks or nulls where nothing is stored. */
function holds(stored: unknown, sent: unknown): boolean {
  if (isEmpty(stored) || isEmpty(sent)) return isEmpty(stored) && isEmpty(sent);
  if (typeof stored === 'object' && typeof sent === 'object') {
    if (Array.isArray(stored) !== Array.isArray(sent)) return false;
    const fields = Object.keys({ ...stored, ...sent });
    return fields.every((field) => holds((stored as Fields)[field], (sent as Fields)[field]));
  }
  if (typeof stored === 'string' && typeof sent === 'string') return stored === sent.trim();
  return Number(stored) === Number(sent);
}

function isEmpty(value: unknown): boolean {
  return value === undefined || value === null || value === '';
}
