// The project's commands: node tools/run.mjs start | dev | test | fix | bench.
// `exec` in package.json lets them have npm itself as parent, which then hands on what ends it, and waits for them.
// Runs on whatever Node the machine has; the commands themselves run on the one that the project installs.
import { spawn, spawnSync } from 'node:child_process';
import { existsSync, statSync } from 'node:fs';
import { delimiter, join, resolve } from 'node:path';
import { pathToFileURL } from 'node:url';

const root = resolve(import.meta.dirname, '..');
const [command, ...rest] = process.argv.slice(2);

function installed() {
  const done = join(root, 'node_modules/.package-lock.json');
  return existsSync(done) && statSync(done).mtimeMs >= statSync(join(root, 'package-lock.json')).mtimeMs;
}

if (!installed()) {
  console.log('Installing what the project needs …');
  // The packages name the Node that the project brings along; until it is there, their wish can't be met.
  const { status } = spawnSync('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'], {
    cwd: root,
    stdio: 'inherit',
  });
  if (status !== 0) process.exit(status ?? 1);
}
const bin = join(root, 'node_modules/.bin');
const env = { ...process.env, PATH: bin + delimiter + process.env.PATH };
const withParent = pathToFileURL(join(root, 'tools/with-parent.mjs')).href;
// Started by hand, it may go on when its shell has ended.
if (process.env.npm_lifecycle_event) await import(withParent);
const child = spawn(
  join(bin, 'node'),
  ['--import', `${withParent}?${process.pid}`, join(root, `tools/${command}.mjs`), ...rest],
  {
    cwd: root,
    stdio: 'inherit',
    env,
  },
);
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => child.kill(signal));
child.once('exit', (code) => process.exit(code ?? 1));
