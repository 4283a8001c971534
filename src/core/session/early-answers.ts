import { withoutNulls } from '../backend/without-nulls';
import { apiUrl } from '../environment';
import { TOKEN_KEY } from './token';

/** A list that the application is going to ask for. */
export type Wish = readonly [path: string, query?: object];

declare global {
  interface Window {
    /** What the page's first script has asked for while the others were on their way, and with which token. */
    early?: { token: string; answers: Record<string, Promise<unknown>> };
  }
}

const PATIENCE = 10_000;

/**
 * Asks for lists, in the order of their importance. Answers that don't come, or are refusals, are nothing: the
 * application then asks by itself.
 */
export function askEarly(wishes: readonly Wish[], priority: RequestPriority = 'auto'): Promise<unknown>[] {
  const token = localStorage.getItem(TOKEN_KEY)!;
  const answers = wishes.map(([path, query = {}]) =>
    fetch(addressOf(path, query), {
      headers: { Authorization: `Bearer ${token}` },
      cache: 'no-store', // the way back to a page would bring old answers, maybe those of another user
      signal: AbortSignal.timeout(PATIENCE),
      priority,
    })
      .then(async (answer) => (answer.ok ? withoutNulls(await answer.json()) : undefined))
      .catch(() => undefined),
  );
  const found = wishes.map((wish, index) => [keyOf(...wish), answers[index]]);
  window.early = { token, answers: { ...window.early?.answers, ...Object.fromEntries(found) } };
  return answers;
}

/** The early answer, for the first who needs it; once the page stands, it is old. */
export function takeEarly<T>(...[path, query]: Wish): Promise<T | undefined> | undefined {
  const isNew = document.getElementById('splash') && window.early?.token === localStorage.getItem(TOKEN_KEY);
  if (!isNew) return undefined;
  const { answers } = window.early!;
  const key = keyOf(path, query);
  const answer = answers[key];
  delete answers[key];
  return answer as Promise<T | undefined>;
}

function keyOf(path: string, query: object = {}): string {
  return path + JSON.stringify(query);
}

function addressOf(path: string, query: object): string {
  const parameters = new URLSearchParams(parametersOf(query)).toString();
  return `${apiUrl}/${path}${parameters && '?'}${parameters}`;
}

/** `{ $sort: { time: -1 } }` is `$sort[time]=-1` in an address. */
function parametersOf(query: object, name = (key: string) => key): string[][] {
  return Object.entries(query).flatMap(([key, value]) =>
    typeof value === 'object'
      ? parametersOf(value, (part) => `${name(key)}[${part}]`)
      : [[name(key), String(value)]],
  );
}
