/*
 * Exercises the store against real files, and partly against a real back end in a child process,
 * since a kill, a lock and an exit message can't be shown within one process. Each test gets its
 * own temporary folder, shared through `folder` by the helpers, the stores and the spawned
 * servers. Damage is done only while no store has the file open; what the next start or the next
 * read makes of it is then compared.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { mkdtempSync, rmSync, truncateSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { connect, DEMO } from '../testing.ts';
import { Collection, type Stored } from './collection.ts';
import { Store } from './store.ts';

let folder: string;
beforeEach(() => void (folder = mkdtempSync(join(tmpdir(), 'zentaro-'))));
afterEach(() => rmSync(folder, { recursive: true }));

/**
 * Port 0 lets the system choose a free one, so a test that needs it has to read it from the
 * output.
 */
const start = () =>
  spawn(process.execPath, [join(import.meta.dirname, '../main.ts')], {
    env: { ...process.env, BACKEND_PORT: '0', DATA_DIR: folder },
  });

it('has every acknowledged write after the process was killed among them', async () => {
  const child = start();
  const port = await new Promise<number>((resolve) =>
    child.stdout.on('data', (text) => /listens on (\d+)/.test(String(text)) && resolve(Number(RegExp.$1))),
  );
  const client = await connect(port);
  await client.signIn(DEMO);
  const acknowledged: string[] = [];
  const write = async () => {
    while (true) {
      const { _id } = await client.call('create', 'strategies', { name: 'One of many' }, {});
      // `push` returns the new length, so the kill comes once, at the 500th answer. Others may
      // still arrive, hence "at least 500" below.
      if (acknowledged.push(_id) === 500) child.kill('SIGKILL');
    }
  };
  for (let writer = 0; writer < 50; writer++) void write().catch(() => undefined);
  await new Promise((resolve) => child.once('exit', resolve));
  client.socket.close();

  const kept = new Set([...new Store(folder).load<{ _id: string }>('strategies')].map(({ _id }) => _id));
  expect(acknowledged.length).toBeGreaterThanOrEqual(500);
  expect(acknowledged.filter((id) => !kept.has(id))).toEqual([]);
});

// The damage stands in functions because this table is built before `beforeEach` has set `folder`.
it.each([
  ['a file that was cut off', () => truncateSync(file(), 5000), 'database disk image is malformed'],
  ['a record that was cut off', cutRecord, 'the record 5 of users is damaged'],
  [
    'an empty file where there were records',
    () => truncateSync(file(), 0),
    'it is empty, though it has held records. Copy a backup back, or delete it to begin anew',
  ],
])('ends its start with one line on %s', async (_, damage, reason) => {
  const store = new Store(folder);
  for (let user = 0; user < 100; user++) store.save('users', String(user), { secret: 'x'.repeat(100) });
  // Leaves a key file, by which the next start tells an emptied data file from a new service.
  store.secret('tokens');
  store.close();
  damage();
  const { stdout, stderr } = start();
  const said = await Promise.all([stdout, stderr].map((output) => output.setEncoding('utf8').toArray()));
  expect(said.flat().join('')).toBe(`The data file ${file()} can't be used: ${reason}\n`);
});

it('refuses a folder that another back end uses, and names that one, until its process is gone', async () => {
  const first = start();
  await once(first.stdout, 'data');
  expect(() => new Store(folder)).toThrow(`another back end (process ${first.pid}) is using it`);
  first.kill('SIGKILL');
  await once(first, 'exit');
  new Store(folder).close();
});

it('makes a secret once, and again where a full disk has left an empty one', () => {
  writeFileSync(join(folder, 'tokens.key'), '');
  const store = new Store(folder);
  const secret = store.secret('tokens');
  expect(secret).toHaveLength(64);
  expect(store.secret('tokens')).toBe(secret);
  store.close();
});

it('takes nothing of a change for done for which the disk has no room', async () => {
  const store = new Store(folder);
  const notes = new Collection<Stored & { text?: string }>('notes', store, {});
  for (let count = 0; count < 20; count++) await notes.create({ text: 'short' });
  const pages = store['database'].prepare('PRAGMA page_count').get()!['page_count'];
  // Two more pages of 8192 bytes can't take 20 texts of 2000 characters, so the patch fails
  // partway. The limit holds for this connection only, hence the store's own.
  store['database'].exec(`PRAGMA max_page_count = ${Number(pages) + 2}`);

  await expect(notes.patch(null, { text: 'x'.repeat(2000) })).rejects.toThrow('disk is full');
  expect(new Set([...notes.all()].map(({ text }) => text))).toEqual(new Set(['short']));
  // Would fail if the lost transaction had been left open.
  await notes.remove(null);
  expect([...notes.all(), ...store.load('notes')]).toEqual([]);
  store.close();
});

function file(): string {
  return join(folder, 'zentaro.sqlite');
}

/**
 * 50 characters end within the secret, so the JSON is broken while the database stays sound.
 */
function cutRecord(): void {
  const database = new DatabaseSync(file());
  database.exec("UPDATE records SET data = substr(data, 1, 50) WHERE id = '5'");
  database.close();
}
