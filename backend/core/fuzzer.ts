import { Random } from './random.ts';

/** Values that turn up where something else belongs. */
const VALUES: (() => unknown)[] = [
  () => undefined,
  () => null,
  () => true,
  () => -1,
  () => 1e308,
  () => '',
  () => '__proto__',
  () => 'x'.repeat(30_000),
  () => '/'.repeat(30_000),
  () => '.{0,999}'.repeat(20),
  () => '(.*)*'.repeat(40),
  () => [],
  () => [[[[{}]]]],
  () => ({}),
  () => ({ toString: 1, valueOf: 1 }),
  () => JSON.parse('{"__proto__":{"role":"admin"},"constructor":{"prototype":1}}'),
  () => Buffer.alloc(5000),
];

const FIELDS = [
  '_id',
  'userId',
  'name',
  'data',
  'email',
  'password',
  'token',
  'strategy',
  'accessToken',
  'options',
  'action',
  'values',
  'exchange',
  'traderId',
  'strategyId',
  'type',
];
const OPERATORS = [
  '$limit',
  '$skip',
  '$sort',
  '$select',
  '$or',
  '$and',
  '$regex',
  '$in',
  '$ne',
  '$gt',
  '$where',
];

/** Makes socket messages and REST requests as no honest client sends them; the same seed makes the same ones. */
export class Fuzzer {
  private readonly random: Random;
  private readonly paths: readonly string[];

  constructor(seed: string, paths: readonly string[]) {
    this.random = new Random(seed);
    this.paths = paths;
  }

  /** Method, path and arguments of a socket message. */
  message(): unknown[] {
    const { random } = this;
    const method = random.pick([
      'find',
      'get',
      'create',
      'update',
      'patch',
      'remove',
      'onboard',
      'explode',
      7,
    ]);
    const path = random.next() < 0.8 ? random.pick(this.paths) : this.value();
    const anything = Array.from({ length: random.whole(0, 4) }, () => this.value());
    // Half of them have the right form, so that they get further.
    const data = [this.record(), {}];
    const found = { find: [this.record()], update: [null, ...data], patch: [null, ...data] }[String(method)];
    return [method, path, ...(random.next() < 0.5 ? anything : (found ?? data))];
  }

  /** Path, method and body of a request. */
  request(): [path: string, init: RequestInit] {
    const { random } = this;
    const method = random.pick(['GET', 'POST', 'PUT', 'PATCH', 'DELETE']);
    const part = () => random.pick(['', '/', '//', '%00', '..%2f', 'x'.repeat(3000), '{}', 'null', '%7B']);
    const query = `?${random.pick(FIELDS)}[${random.pick(OPERATORS)}]=${part()}&$sort[${part()}]=1&$limit=${part()}`;
    const path = `/${random.pick(this.paths)}${random.pick(['', `/${part()}`])}${random.pick(['', query])}`;
    if (method === 'GET') return [path, { method }];
    const type = random.pick(['application/json', 'text/plain', 'application/x-www-form-urlencoded', 'x']);
    const record = JSON.stringify(this.record());
    const body = random.pick(['', '{', '[1,2', 'null', '"text"', '[]', '{}', 'a=b&a[b]=c', record]);
    return [path, { method, body, headers: { 'content-type': type } }];
  }

  private value(): unknown {
    return this.random.next() < 0.5 ? this.record() : this.random.pick(VALUES)();
  }

  private record(): Record<string, unknown> {
    const { random } = this;
    const names = Array.from({ length: random.whole(1, 4) }, () =>
      random.pick(random.next() < 0.7 ? FIELDS : OPERATORS),
    );
    return Object.fromEntries(
      names.map((name) => [name, random.next() < 0.2 ? this.record() : random.pick(VALUES)()]),
    );
  }
}
