import { once } from 'node:events';
import { readFileSync, writeFileSync } from 'node:fs';
import { connect } from 'node:net';
import { join } from 'node:path';
import { onTestFinished, vi } from 'vitest';
import { newFolder, PATIENCE } from '../backend/testing.ts';
import { freePort, startProcess } from '../tools/processes.mjs';

/** What is used of WebDriver, which both browsers speak, with the addresses that it has over HTTP. */
const COMMANDS = {
  NewSession: '',
  SetWindowRect: '/window/rect',
  Navigate: '/url',
  FindElement: '/element',
  ElementClick: '/element/{id}/click',
  ElementSendKeys: '/element/{id}/value',
};
type Send = (command: keyof typeof COMMANDS, params: Record<string, unknown>) => Promise<any>;

/** A program that ends with the test, or with whatever ends the test. What it says is of no use here. */
async function run(program: string, args: string[], env: Record<string, string> = {}): Promise<void> {
  const quietly = ['-c', 'echo begins; exec "$0" "$@" >/dev/null 2>&1', program, ...args];
  const { child } = await startProcess(quietly, { command: 'sh', ready: /begins/, env });
  onTestFinished(async () => {
    const ended = once(child, 'exit');
    if (child.kill()) await ended;
  });
}

/** Takes its commands over a socket: what has them come over HTTP is in no package. */
async function startFirefox(folder: string): Promise<Send> {
  const settings = { 'marionette.port': 0, 'browser.download.folderList': 2, 'browser.download.dir': folder };
  const lines = Object.entries(settings).map((entry) => `user_pref(${JSON.stringify(entry).slice(1, -1)});`);
  writeFileSync(join(folder, 'user.js'), lines.join('\n'));
  await run('firefox-esr', ['--marionette', '--headless', '--profile', folder]);
  const portFile = join(folder, 'MarionetteActivePort');
  const port = await vi.waitFor(() => Number(readFileSync(portFile, 'utf8')), PATIENCE);

  const socket = connect(port, '127.0.0.1').setEncoding('utf8');
  let text = '';
  socket.on('data', (more: string) => {
    text += more;
    const [length] = text.split(':', 1);
    if (Buffer.byteLength(text) <= length.length + Number(length)) return;
    socket.emit('answer', ...[JSON.parse(text.slice(length.length + 1))].flat());
    text = '';
  });
  await once(socket, 'answer'); // its greeting
  return async (command, params) => {
    const message = JSON.stringify([0, 0, `WebDriver:${command}`, params]);
    socket.write(`${Buffer.byteLength(message)}:${message}`);
    const [, , error, result] = await once(socket, 'answer');
    if (error) throw new Error(error.message);
    return result.value;
  };
}

/** Safari's engine, on a screen that nobody sees. */
async function startWebKit(folder: string): Promise<Send> {
  const port = (await freePort())!;
  const DISPLAY = `:${port}`;
  await run('Xvfb', [DISPLAY, '-screen', '0', '1440x900x24']);
  await run('WebKitWebDriver', [`--port=${port}`], { DISPLAY, HOME: folder });
  let session = '';
  return async (command, { id, ...params }) => {
    const address = `http://127.0.0.1:${port}/session${session}${COMMANDS[command].replace('{id}', String(id))}`;
    const answer = await fetch(address, { method: 'POST', body: JSON.stringify(params) });
    const { value } = await answer.json();
    if (!answer.ok) throw new Error(value.message);
    if (value?.sessionId) session = `/${value.sessionId}`;
    return value;
  };
}

/** What each needs, and the packages in which Debian has it. */
export const BROWSERS = [
  { name: 'Firefox', start: startFirefox, programs: ['firefox-esr'], packages: 'firefox-esr' },
  {
    name: 'the engine of Safari',
    start: startWebKit,
    programs: ['WebKitWebDriver', 'Xvfb'],
    packages: 'webkit2gtk-driver xvfb',
  },
];

/** A window that is used as by hand: what isn't there yet, or can't be pressed yet, is waited for. */
export async function openWindow(start: (folder: string) => Promise<Send>) {
  const folder = newFolder();
  const send = await start(folder);
  await vi.waitFor(() => send('NewSession', { capabilities: {} }), PATIENCE);
  await send('SetWindowRect', { x: 0, y: 0, width: 1440, height: 900 });
  /** Elements are named by XPath, since WebDriver knows no roles. */
  const find = async (path: string) =>
    Object.values(await send('FindElement', { using: 'xpath', value: path }))[0];
  return {
    folder,
    goTo: (url: string) => send('Navigate', { url }),
    see: (path: string) => vi.waitFor(() => find(path), PATIENCE),
    press: (path: string) => vi.waitFor(async () => send('ElementClick', { id: await find(path) }), PATIENCE),
    type: (path: string, text: string) =>
      vi.waitFor(async () => send('ElementSendKeys', { id: await find(path), text }), PATIENCE),
  };
}
