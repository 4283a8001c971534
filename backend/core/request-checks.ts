import type { IncomingHttpHeaders } from 'node:http';
import errors, { type FeathersError } from '@feathersjs/errors';
import type { Settings } from './backend.ts';
import { isRecord } from './query.ts';

// Checks of each request, before all others: its origin (against CSRF and DNS rebinding) and its form.

/** The phone application brings its pages along: their origin is the same on every phone. */
const PHONES = ['capacitor://localhost', 'https://localhost'];
const LONGEST_PATH = 200;
/** Several times as long as a session's token. Reading a header takes the square of its length. */
const LONGEST_AUTHORIZATION = 2000;

/**
 * Every web page can reach this machine through the browser that shows it, and everybody knows the demo
 * accounts' password. So only pages from the address that they call are served, and only under names that
 * nobody else can point here. Programs send no origin.
 */
export function originCheck({ site, origins = [] }: Settings): (headers: IncomingHttpHeaders) => boolean {
  const { origin: own, hostname } = new URL(site);
  const names = ['localhost', '127.0.0.1', hostname];
  const guests = [own, ...PHONES, ...origins];
  return ({ host = '', origin, authorization = '' }) =>
    authorization.length <= LONGEST_AUTHORIZATION &&
    names.includes(host.replace(/:\d+$/, '')) &&
    (origin === undefined || guests.includes(origin) || URL.parse(origin)?.host === host);
}

/** Where the query stands behind the path of a socket message; it comes second unless this says otherwise. */
const QUERY_POSITION: Record<string, number> = { find: 0, patch: 2 };

/**
 * Answers socket messages that aren't of the protocol's form. The socket layer would let them wait for their
 * answer for ever, take `a/b` for the record `b` of `a`, or spread a long text into a query field by field.
 */
export function refuseMalformed(services: object, methods: ReadonlySet<unknown>) {
  return (message: unknown[], next: () => void): void => {
    const fault = faultOf(message, services, methods);
    const answer = message.at(-1);
    if (!fault) next();
    else if (typeof answer === 'function') answer(fault.toJSON());
  };
}

function faultOf(
  [method, path, ...args]: unknown[],
  services: object,
  methods: ReadonlySet<unknown>,
): FeathersError | undefined {
  if (!isPath(path) || !Object.hasOwn(services, path.replace(/^\/+|\/+$/g, '')))
    return new errors.NotFound('There is no such service');
  if (typeof method !== 'string' || !methods.has(method))
    return new errors.MethodNotAllowed('There is no such method');
  const query = args[QUERY_POSITION[method] ?? 1];
  const missing = query === undefined || query === null || typeof query === 'function';
  return missing || isRecord(query) ? undefined : new errors.BadRequest('The query must be a record');
}

/** Looking a path up takes the longer, the more slashes are in it: with the square of their number. */
export function isPath(path: unknown): path is string {
  return typeof path === 'string' && path.length <= LONGEST_PATH;
}
