/*
 * Runs `npm start` twice on one pair of ports and one data folder, and ends npm by SIGTERM, then
 * by SIGKILL. The second start comes right after the first npm's exit.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { expect, it } from 'vitest';
import { newFolder } from '../backend/testing.ts';
import { freePort, root } from '../tools/processes.mjs';
import { ownPorts } from './testing.ts';

it('ends all of it with whatever part is ended, and starts again at once', async () => {
  const ports = await ownPorts();
  const env = {
    ...process.env,
    BACKEND_PORT: String(ports[0]),
    PORT: String(ports[1]),
    DATA_DIR: newFolder(),
  };
  for (const signal of ['SIGTERM', 'SIGKILL'] as const) {
    const npm = spawn('npm', ['start'], { cwd: root, env, stdio: ['ignore', 'pipe', 'inherit'] });
    let said = '';
    npm.stdout.setEncoding('utf8').on('data', (text) => (said += text));
    await expect.poll(() => said).toContain(`runs at http://localhost:${ports[1]}`);
    npm.kill(signal);
    await once(npm, 'exit');
  }
  // npm can't catch SIGKILL or pass it on, so the ports may come free a little after its exit.
  await expect.poll(() => Promise.all(ports.map(freePort))).toEqual(ports);
});
