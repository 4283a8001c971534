// Starting, awaiting and ending the processes that make up the running system.
import { spawn } from 'node:child_process';
import { readdirSync, statSync } from 'node:fs';
import { readFile, rm, utimes, writeFile } from 'node:fs/promises';
import { createServer } from 'node:net';
import { join, resolve } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { pathToFileURL } from 'node:url';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';
import { writeEarlyScripts } from './early-scripts.mjs';
import { packScripts } from './pack-scripts.mjs';

export const root = resolve(import.meta.dirname, '..');
const SERVER = 'dist/zentaro/server/server.mjs';
const SOURCES = [
  'src',
  'angular.json',
  'package-lock.json',
  'tsconfig.json',
  'tsconfig.app.json',
  '.postcssrc.json',
];

// Whatever ends this process ends what it started.
const children = new Set();
process.on('exit', () => children.forEach((child) => child.kill()));
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => process.exit());

/** Starts a program and resolves once it has printed a line that matches; its output goes on to the log. */
export function startProcess(args, { env = {}, ready, log = console.log, command = process.execPath }) {
  const withParent = pathToFileURL(join(root, 'tools/with-parent.mjs')).href;
  const options = command === process.execPath ? ['--import', `${withParent}?${process.pid}`] : [];
  const child = spawn(command, [...options, ...args], {
    cwd: root,
    env: { ...process.env, ...env },
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  children.add(child);
  child.once('exit', () => children.delete(child));
  return new Promise((resolveStart, reject) => {
    child.once('error', reject);
    child.once('exit', (code) => reject(new Error(`${args.join(' ')} ended with ${code}`)));
    child.stdout.setEncoding('utf8').on('data', (text) => {
      for (const line of text.split('\n').filter(Boolean)) {
        const found = ready.exec(line);
        if (found) resolveStart({ child, found });
        else log(line);
      }
    });
  });
}

/** Runs a program to its end and gives its exit code. */
export function runProcess(command, args, env = {}, stdio = 'inherit') {
  const child = spawn(command, args, { cwd: root, env: { ...process.env, ...env }, stdio });
  children.add(child);
  child.once('exit', () => children.delete(child));
  return new Promise((resolveEnd, reject) =>
    child.once('error', reject).once('exit', (code) => resolveEnd(code ?? 1)),
  );
}

/** Builds the client when a source is newer than the last build. */
export async function buildClient() {
  const built = modified(join(root, SERVER));
  if (built && SOURCES.every((source) => newest(join(root, source)) < built)) return;
  console.log('Building the client …');
  const begun = new Date();
  // Warnings and errors come on the other stream; the list of hundreds of files tells nobody anything.
  const code = await runProcess('ng', ['build', '--progress=false', '--stats-json'], {}, [
    'ignore',
    'ignore',
    'inherit',
  ]);
  if (code) throw new Error('The client could not be built');
  const dist = join(root, 'dist/zentaro');
  await packScripts(dist);
  await writeEarlyScripts(dist);
  // What the build tells of itself is large, and of no more use.
  await Promise.all(['browser', 'server'].map((part) => rm(join(dist, `${part}-stats.json`))));
  await compress(join(dist, 'browser'));
  // What was changed meanwhile may not be in it.
  await utimes(join(root, SERVER), begun, begun);
}

/** Puts compressed copies beside every text, as small as they get: done once, sent often. */
async function compress(folder) {
  const files = readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile() && /\.(js|css|svg|json|txt)$/.test(entry.name))
    .map((entry) => join(entry.parentPath, entry.name));
  await Promise.all(
    files.map(async (file) => {
      const text = await readFile(file);
      if (text.length <= 1000) return;
      const params = { [constants.BROTLI_PARAM_SIZE_HINT]: text.length };
      await writeFile(`${file}.br`, await promisify(brotliCompress)(text, { params }));
      await writeFile(`${file}.gz`, await promisify(gzip)(text, { level: 9 }));
    }),
  );
}

export function startBackend(env, log, options = []) {
  return startProcess([...options, 'backend/main.ts'], { env, log, ready: /back end listens on (\d+)/ });
}

export function startSite(env, log) {
  return startProcess([SERVER], { env, log, ready: /site listens on (\d+)/ });
}

/** The settings that site and back end share, as their environment. What is wrong with them ends the program. */
export async function readSettings() {
  const { PORT = '4200', BACKEND_PORT = '3030', SITE, SPEED = '1' } = process.env;
  if (SITE !== undefined && !/^https?:$/.test(URL.parse(SITE)?.protocol))
    refuse(`SITE must be an address such as https://zentaro.example, not '${SITE}'.`);
  if (!(SPEED > 0)) refuse(`SPEED must be a number above 0, not '${SPEED}'.`);
  if (PORT === BACKEND_PORT) refuse('PORT and BACKEND_PORT must differ.');
  const ports = { PORT, BACKEND_PORT };
  for (const [name, port] of Object.entries(ports)) {
    if (!/^[1-9]\d{0,4}$/.test(port) || port > 65535)
      refuse(`${name} must be the number of a port, not '${port}'.`);
    if (!(await becomesFree(Number(port))))
      refuse(`Port ${port} is taken. Choose another one: ${name}=…
If that is Zentaro itself, a second one also needs a folder of its own: DATA_DIR=…`);
  }
  return ports;
}

/** A system that was ended just now has a moment to leave its port. */
async function becomesFree(port) {
  for (let tries = 0; tries < 30; tries++) {
    if (await freePort(port)) return true;
    await wait(100);
  }
  return false;
}

function refuse(reason) {
  console.error(reason);
  process.exit(1);
}

/** Whether a port can be had; 0 asks for any free one. Resolves with its number, or with nothing. */
export function freePort(wanted = 0) {
  return new Promise((resolvePort) => {
    const server = createServer().once('error', () => resolvePort(undefined));
    server.listen(wanted, '127.0.0.1', () => {
      const { port } = server.address();
      server.close(() => resolvePort(port));
    });
  });
}

function modified(path) {
  return statSync(path, { throwIfNoEntry: false })?.mtimeMs ?? 0;
}

function newest(path) {
  const stats = statSync(path, { throwIfNoEntry: false });
  if (!stats) return 0;
  if (!stats.isDirectory()) return stats.mtimeMs;
  return Math.max(stats.mtimeMs, ...readdirSync(path).map((entry) => newest(join(path, entry))));
}
