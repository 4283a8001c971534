import { spawn } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { connect, DEMO } from '../testing.ts';
import { Store } from './store.ts';

let folder: string;
beforeEach(() => void (folder = mkdtempSync(join(tmpdir(), 'zentaro-'))));
afterEach(() => rmSync(folder, { recursive: true }));

it('has every acknowledged write after the process was killed among them', async () => {
  const main = join(import.meta.dirname, '../main.ts');
  const child = spawn(process.execPath, [main], {
    env: { ...process.env, BACKEND_PORT: '0', DATA_DIR: folder },
  });
  const port = await new Promise<number>((resolve) =>
    child.stdout.on('data', (text) => /listens on (\d+)/.test(String(text)) && resolve(Number(RegExp.$1))),
  );
  const client = await connect(port);
  await client.signIn(DEMO);
  const acknowledged: string[] = [];
  const write = async () => {
    while (true) {
      const { _id } = await client.call('create', 'strategies', { name: 'One of many' }, {});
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
