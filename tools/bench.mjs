// Figures on speed and size, measured in one run: node tools/bench.mjs
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { io } from 'socket.io-client';
import { Store } from '../backend/core/store.ts';
import { launchBrowser, provideChromium, signIn } from './browser.mjs';
import { buildClient, freePort, runProcess, startBackend, startSite } from './processes.mjs';

/**
 * Pages, whether they need a session, and the aim for their scripts in kB; a link that is in sight there, and what stands
 * only on the page that it leads to.
 */
const PAGES = [
  { path: '/home', aim: 200, link: '/cloud', answer: 'landing-cloud' },
  { path: '/sign-in', aim: 200, link: '/sign-up', answer: 'auth-sign-up' },
  { path: '/dashboard', session: true, aim: 350, link: '/traders', answer: 'traders-list' },
  { path: '/traders', session: true, aim: 350, link: '/strategies', answer: 'strategy-list' },
  { path: '/strategies', session: true, aim: 350, link: '/traders', answer: 'traders-list' },
];
const FAST_4G = { offline: false, latency: 165, downloadThroughput: 1_012_500, uploadThroughput: 168_750 };
const ROUNDS = 5;
/** How often a link is pressed on each page: `npm run bench 50` shows also what is lost rarely. */
const PRESSES = Number(process.argv[2] ?? 5);
/** After so many ms a press counts as lost. */
const PATIENCE = 15_000;
const RECORDS = 100_000;

provideChromium();
await buildClient();
const [backendPort, port] = [String(await freePort()), String(await freePort())];
const env = { PORT: port, BACKEND_PORT: backendPort, DATA_DIR: ':memory:' };
const quiet = () => undefined;
const [{ child: server }] = await Promise.all([startBackend(env, quiet), startSite(env, quiet)]);
const browser = await launchBrowser();

const print = (cells) => console.log(cells.map((cell) => String(cell).padEnd(10)).join(''));
print(['page', 'scripts', 'aim', 'data', 'paint', 'click', '| slowed:', 'paint', 'click', 'shift']);
for (const { path, session, aim } of PAGES) {
  const plain = await measure(path, session, false);
  const slow = await measure(path, session, true);
  print([
    path,
    `${plain.scripts} kB`,
    aim,
    `${plain.data} kB`,
    plain.paint,
    plain.click,
    '|',
    slow.paint,
    slow.click,
    slow.shift,
  ]);
}
console.log('\nslowed, a menu link that is pressed once, as soon as it is seen:');
for (const page of PAGES) await measurePresses(page);
await measureChange();
await browser.close();
await measureBackEnd();
await measureStart();
process.exit(await runProcess(process.execPath, ['--expose-gc', 'tools/endurance.mjs']));

async function measure(path, session, throttled) {
  const runs = [];
  for (let round = 0; round < ROUNDS; round++) runs.push(await visit(path, session, throttled));
  const median = (name) => runs.map((run) => run[name]).sort((a, b) => a - b)[Math.floor(ROUNDS / 2)];
  return {
    scripts: median('scripts'),
    data: median('data'),
    paint: `${median('paint')} ms`,
    click: `${median('click')} ms`,
    shift: median('shift').toFixed(3),
  };
}

/** A new window with an empty cache. */
async function openWindow(session, throttled) {
  const context = await browser.newContext({ baseURL: `http://localhost:${port}` });
  if (session) await signIn(context, 'demo@zentaro.local');
  const page = await context.newPage();
  const client = await context.newCDPSession(page);
  await client.send('Network.enable');
  if (throttled) {
    await client.send('Network.emulateNetworkConditions', FAST_4G);
    await client.send('Emulation.setCPUThrottlingRate', { rate: 4 });
  }
  return { context, page, client };
}

/** One visit; the click goes to the button that changes the scheme. */
async function visit(path, session, throttled) {
  const { context, page, client } = await openWindow(session, throttled);
  const scripts = new Set();
  let [bytes, data] = [0, 0];
  client.on('Network.responseReceived', ({ requestId, type }) => type === 'Script' && scripts.add(requestId));
  client.on('Network.loadingFinished', ({ requestId, encodedDataLength }) => {
    if (scripts.has(requestId)) bytes += encodedDataLength;
  });
  client.on('Network.webSocketFrameReceived', ({ response }) => (data += response.payloadData.length));
  await page.addInitScript(() => {
    window.shift = 0;
    new PerformanceObserver((list) => {
      for (const { value } of list.getEntries()) window.shift += value;
    }).observe({ type: 'layout-shift', buffered: true });
    new PerformanceObserver((list) => {
      window.largestPaint = list.getEntries().at(-1).startTime;
    }).observe({ type: 'largest-contentful-paint', buffered: true });
    let answered;
    window.answeredClick = new Promise((resolve) => (answered = resolve));
    const press = () => {
      const { className } = document.body;
      document.querySelector('[aria-label="Toggle Theme"]')?.click();
      setTimeout(() => {
        if (document.body.className === className) press();
        else answered(performance.now());
      }, 16);
    };
    document.addEventListener('DOMContentLoaded', press);
  });
  await page.goto(path);
  // The test library's own ways of asking would put a script into the page while that starts.
  const { result } = await client.send('Runtime.evaluate', {
    expression: 'answeredClick',
    awaitPromise: true,
  });
  const click = result.value;
  await page.waitForTimeout(throttled ? 2500 : 700);
  const { paint, shift } = await page.evaluate(() => ({ paint: window.largestPaint, shift: window.shift }));
  await context.close();
  const kilobytes = (count) => Math.round(count / 1000);
  return {
    scripts: kilobytes(bytes),
    data: kilobytes(data),
    paint: Math.round(paint),
    click: Math.round(click),
    shift,
  };
}

async function measurePresses({ path, session, link, answer }) {
  const times = [];
  for (let count = 0; count < PRESSES; count++) times.push(await pressLink(path, session, link, answer));
  const answered = times.filter((time) => time).sort((a, b) => a - b);
  const median = answered[Math.floor(answered.length / 2)];
  const after = median ? `answered after ${Math.round(median)} ms, ` : '';
  console.log(`${path.padEnd(12)}${after}${PRESSES - answered.length} of ${PRESSES} lost`);
}

/**
 * Presses as a finger does: 80 ms from down to up, however busy the page is. Gives the time from the start of the visit
 * until the page behind the link stands, or nothing when the press was lost.
 */
async function pressLink(path, session, link, answer) {
  const { context, page, client } = await openWindow(session, true);
  const told = { seen: Promise.withResolvers(), answered: Promise.withResolvers() };
  await client.send('Runtime.enable');
  await client.send('Runtime.addBinding', { name: 'tell' });
  client.on('Runtime.bindingCalled', ({ payload }) => {
    const { event, ...details } = JSON.parse(payload);
    told[event].resolve(details);
  });
  // The way may lead through several documents, and each has this.
  const watch = (target, tag) => {
    let isSeen = location.pathname === target;
    const look = () => {
      const time = performance.timeOrigin + performance.now();
      const links = [...document.querySelectorAll(`a[href="${target}"]`)];
      const link = !isSeen && links.find((one) => one.checkVisibility({ visibilityProperty: true }));
      if (link) {
        isSeen = true;
        const { x, y, width, height } = link.getBoundingClientRect();
        const start = performance.timeOrigin;
        window.tell(JSON.stringify({ event: 'seen', start, x: x + width / 2, y: y + height / 2 }));
      }
      if (document.querySelector(tag) && !document.getElementById('splash'))
        window.tell(JSON.stringify({ event: 'answered', time }));
      else requestAnimationFrame(look);
    };
    requestAnimationFrame(look);
  };
  await page.addInitScript(`(${watch})(${JSON.stringify(link)}, ${JSON.stringify(answer)})`);
  void page.goto(path, { waitUntil: 'commit' }).catch(() => undefined);
  const { start, x, y } = await told.seen.promise;
  const mouse = (type) =>
    client.send('Input.dispatchMouseEvent', { type, x, y, button: 'left', clickCount: 1 }).catch(() => {});
  void mouse('mousePressed');
  await wait(80);
  void mouse('mouseReleased');
  const end = await Promise.race([told.answered.promise, wait(PATIENCE)]);
  await context.close();
  return end && end.time - start;
}

/** A program that is signed in as the demo user. */
async function connect() {
  const socket = io(`http://127.0.0.1:${backendPort}`, { transports: ['websocket'] });
  const call = (...args) =>
    new Promise((resolve, reject) =>
      socket.emit(...args, (error, result) => (error ? reject(error) : resolve(result))),
    );
  const account = { strategy: 'local', email: 'demo@zentaro.local', password: 'demo-Passw0rd' };
  await call('create', 'authentication', account, {});
  return { socket, call };
}

/** From a record that one window changes to the changed list in another one. */
async function measureChange() {
  const context = await browser.newContext({ baseURL: `http://localhost:${port}` });
  await signIn(context, 'demo@zentaro.local');
  const page = await context.newPage();
  await page.goto('/strategies');
  await page.waitForSelector('a[href^="/strategies/"]');
  const { socket, call } = await connect();
  const [{ _id }] = (await call('find', 'strategies', { $limit: 1, $sort: { updatedAt: -1 } })).data;
  const times = [];
  for (let count = 0; count < 15; count++) {
    const name = `Renamed ${count}`;
    const seen = page.waitForFunction((text) => document.body.textContent.includes(text), name);
    const start = performance.now();
    await call('patch', 'strategies', _id, { name }, {});
    await seen;
    times.push(performance.now() - start);
    await page.waitForTimeout(1200);
  }
  const median = times.sort((a, b) => a - b)[7];
  console.log(`\na renamed strategy is on another window's list after ${Math.round(median)} ms`);
  socket.close();
  await context.close();
}

async function measureBackEnd() {
  const { socket, call } = await connect();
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
