// Figures on speed and size, measured in one run: node tools/bench.mjs
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { io } from 'socket.io-client';
import { Store } from '../backend/core/store.ts';
import { launchBrowser, provideChromium, signIn } from './browser.mjs';
import { buildClient, freePort, runProcess, startBackend, startSite } from './processes.mjs';

/** Pages, whether they need a session, and the aim for their scripts in kB. */
const PAGES = [
  { path: '/sign-in', aim: 220 },
  { path: '/dashboard', session: true, aim: 450 },
  { path: '/strategies', session: true, aim: 450 },
];
const FAST_4G = { offline: false, latency: 165, downloadThroughput: 1_012_500, uploadThroughput: 168_750 };
const ROUNDS = 5;
const RECORDS = 100_000;

provideChromium();
await buildClient();
const [backendPort, port] = [String(await freePort()), String(await freePort())];
const env = { PORT: port, BACKEND_PORT: backendPort, DATA_DIR: ':memory:' };
const quiet = () => undefined;
const [{ child: server }] = await Promise.all([startBackend(env, quiet), startSite(env, quiet)]);
const browser = await launchBrowser();

console.log('page          scripts  aim     paint   answered click   throttled: paint   click');
for (const { path, session, aim } of PAGES) {
  const plain = await measure(path, session, false);
  const slow = await measure(path, session, true);
  const figures = [`${plain.scripts} kB`, `${aim} kB`, plain.paint, plain.click, slow.paint, slow.click];
  console.log(path.padEnd(14) + figures.map((figure) => String(figure).padEnd(9)).join(''));
}
await browser.close();
await measureBackEnd();
await measureStart();
process.exit(await runProcess(process.execPath, ['--expose-gc', 'tools/endurance.mjs']));

async function measure(path, session, throttled) {
  const runs = [];
  for (let round = 0; round < ROUNDS; round++) runs.push(await visit(path, session, throttled));
  const median = (name) => runs.map((run) => run[name]).sort((a, b) => a - b)[Math.floor(ROUNDS / 2)];
  return { scripts: median('scripts'), paint: `${median('paint')} ms`, click: `${median('click')} ms` };
}

/** One visit with an empty cache; the click goes to the button that changes the scheme. */
async function visit(path, session, throttled) {
  const context = await browser.newContext({ baseURL: `http://localhost:${port}` });
  if (session) await signIn(context, 'demo@zentaro.local');
  const page = await context.newPage();
  const client = await context.newCDPSession(page);
  await client.send('Network.enable');
  if (throttled) {
    await client.send('Network.emulateNetworkConditions', FAST_4G);
    await client.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  }
  const scripts = new Set();
  let bytes = 0;
  client.on('Network.responseReceived', ({ requestId, type }) => type === 'Script' && scripts.add(requestId));
  client.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    if (scripts.has(requestId)) bytes += encodedDataLength;
  });
  await page.addInitScript(() => {
    new PerformanceObserver((list) => {
      window.largestPaint = list.getEntries().at(-1).startTime;
    }).observe({ type: 'largest-contentful-paint', buffered: true });
    const press = () => {
      const { className } = document.body;
      document.querySelector('[aria-label="Toggle Theme"]')?.click();
      setTimeout(() => {
        if (document.body.className === className) press();
        else window.answeredClick = performance.now();
      }, 16);
    };
    document.addEventListener('DOMContentLoaded', press);
  });
  await page.goto(path);
  await page.waitForFunction(() => window.answeredClick);
  await page.waitForTimeout(throttled ? 1500 : 700);
  const { paint, click } = await page.evaluate(() => ({
    paint: window.largestPaint,
    click: window.answeredClick,
  }));
  await context.close();
  return { scripts: Math.round(bytes / 1000), paint: Math.round(paint), click: Math.round(click) };
}

async function measureBackEnd() {
  const socket = io(`http://127.0.0.1:${backendPort}`, { transports: ['websocket'] });
  const call = (...args) =>
    new Promise((resolve, reject) =>
      socket.emit(...args, (error, result) => (error ? reject(error) : resolve(result))),
    );
  const account = { strategy: 'local', email: 'demo@zentaro.local', password: 'demo-Passw0rd' };
  await call('create', 'authentication', account, {});
  const start = performance.now();
  const count = 5000;
  for (let done = 0; done < count; done += 50) {
    await Promise.all(Array.from({ length: 50 }, () => call('find', 'strategies', { $limit: 20 })));
  }
  const seconds = (performance.now() - start) / 1000;
  console.log(
    `\nback end: ${Math.round(count / seconds)} finds a second over one socket, ${memoryOf(server)}`,
  );
  socket.close();
}

/** How soon a back end answers that has kept many records. */
async function measureStart() {
  const folder = mkdtempSync(join(tmpdir(), 'zentaro-'));
  const store = new Store(folder);
  store.together(() => {
    for (let count = 0; count < RECORDS; count++) {
      const _id = count.toString(16).padStart(24, '0');
      store.save('emails', _id, { _id, userId: 'somebody', subject: `Number ${count}`, to: 'a@b.c' });
    }
  });
  store.close();
  const start = performance.now();
  const { child } = await startBackend({ BACKEND_PORT: '0', DATA_DIR: folder }, quiet);
  const took = Math.round(performance.now() - start);
  console.log(`back end with ${RECORDS} records: starts in ${took} ms, ${memoryOf(child)}`);
  child.kill();
  rmSync(folder, { recursive: true });
}

function memoryOf({ pid }) {
  const kilobytes = /VmRSS:\s+(\d+)/.exec(readFileSync(`/proc/${pid}/status`, 'utf8'))?.[1];
  return `${Math.round(kilobytes / 1000)} MB`;
}
