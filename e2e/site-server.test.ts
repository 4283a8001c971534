/*
 * Checks what the site's server answers before a browser has a say in it: status, headers,
 * redirects, drawn pages and what it passes on to the back end. Requests that need an exact path
 * or unusual headers go through ask, the others through fetch. Most tests share one system, and
 * those that need other settings start a server of their own with startOwnSite, which ends with
 * its test. The sign-in test compares the latest access records, so it relies on nobody else
 * signing in meanwhile.
 */
import { request, type IncomingMessage } from 'node:http';
import { io } from 'socket.io-client';
import { expect, it, onTestFinished } from 'vitest';
import { DEMO } from '../backend/testing.ts';
import { startSite } from '../tools/processes.mjs';
import { ownPorts, useSystem } from './testing.ts';

const system = useSystem();

/** Sends what browsers wouldn't; gives the answer, or nothing when the connection was closed instead. */
function ask(path: string, headers = {}): Promise<IncomingMessage | undefined> {
  const { port } = new URL(system.site);
  return new Promise((resolve) => {
    // The path goes out exactly as written, whereas a URL made of it would turn backslashes into
    // slashes. Redirects aren't followed, so callers see the answer itself. Headers given by the
    // caller replace the usual host, and an upgraded socket is closed at once because its answer
    // is enough.
    request({ port, path, headers: { host: `localhost:${port}`, ...headers } })
      .once('response', resolve)
      .once('upgrade', (answer, socket) => (socket.destroy(), resolve(answer)))
      .once('error', () => resolve(undefined))
      .end();
  });
}

it('answers briefly under a name that it does not have, or that is none', async () => {
  for (const host of ['evil.example', 'x<y', 'localhost:none']) {
    const answer = (await ask('/home', { host }))!;
    const text = (await answer.toArray()).join('');
    expect([answer.statusCode, text]).toEqual([400, 'This site has another name.']);
  }
});

it('hands out the copies of its scripts that the build has packed, to be kept for ever', async () => {
  // The name of the script changes with its content, so it is read from a page. Without a match
  // the test fails right here.
  const [script] = /\/?main-[\w-]+\.js/.exec(await (await fetch(`${system.site}/home`)).text())!;
  for (const encoding of ['br', 'gzip']) {
    // The match may or may not begin with a slash. Removing it and adding one gives the same path
    // in both cases.
    const answer = await ask(`/${script.replace('/', '')}`, { 'accept-encoding': encoding });
    // The headers are enough, and a body that nobody reads would keep the connection busy.
    answer?.destroy();
    // Only what is stored has a known length.
    expect(answer?.headers).toMatchObject({
      'content-encoding': encoding,
      'content-length': expect.stringMatching(/^\d+$/),
      'cache-control': expect.stringContaining('immutable'),
    });
  }
});

it('leads a link with a mistake to the page that it means, never to another host', async () => {
  // Browsers take an address that begins with two slashes for a host, so sending //blog on
  // unchanged would leave the site. A percent sign without two hexadecimal digits after it is no
  // valid code and becomes %25, as with %zz and the cut-off %A, while the query stays as it is.
  for (const [path, meant] of [
    ['//blog?page=2', '/blog?page=2'],
    ['//', '/'],
    ['//\\evil', '/evil'],
    ['/\\evil%zz', '/evil%25zz'],
    ['/coins/%E0%A4%A?page=2', '/coins/%25E0%25A4%25A?page=2'],
  ]) {
    const answer = await ask(path);
    expect([answer?.statusCode, answer?.headers.location]).toEqual([301, meant]);
  }
});

it('sends everybody the same frame of a signed-in page, whatever the first one has asked for', async () => {
  const read = async (path: string) => (await fetch(system.site + path)).text();
  // Asked for first on purpose: a frame that is kept for later visitors must not take on the
  // layout that this one wished for.
  const first = await read('/strategies?layout=classic');
  expect(first).toContain('<compact-layout');
  expect(await read('/strategies')).toBe(first);
  expect(first).toContain('What are Strategies?');
  const opened = await read('/strategies/some-id');
  expect(opened).not.toContain('What are Strategies?');
  // Another id and a deeper path still get the same frame, so nothing of a single strategy may
  // stand in it.
  expect(await read('/strategies/another-id/history')).toBe(opened);
  expect((await fetch(`${system.site}/docs/nothing`)).status).toBe(404);
  expect(await read('/docs/custom-extensions')).toContain('<compact-layout');
});

/** A site of a test's own, whose back end can't be reached unless one is named. */
async function startOwnSite(env = {}): Promise<string> {
  // Nothing is started on the first port, so calls to the back end fail there. The settings passed
  // in come last and can name another port.
  const [backendPort, port] = await ownPorts();
  const { child } = await startSite({ PORT: String(port), BACKEND_PORT: String(backendPort), ...env });
  // Runs after a failed test too, so no server is left behind.
  onTestFinished(() => void child.kill());
  return `http://localhost:${port}`;
}

it('draws a page anew when something was missing on it', async () => {
  // The first icons don't arrive, and what the server writes about it is no news here.
  const breakOnce = `
    console.error = () => undefined;
    const ask = globalThis.fetch;
    globalThis.fetch = (...request) => (globalThis.fetch = ask, Promise.reject(new Error('broken off')));`;
  // The code is loaded ahead of the server's own. Its fetch puts the real one back and then fails,
  // so exactly one request is lost.
  const site = await startOwnSite({
    NODE_OPTIONS: `--import=data:text/javascript,${encodeURIComponent(breakOnce)}`,
  });
  const icons = async () => (await (await fetch(`${site}/tax`)).text()).match(/<svg/g)?.length ?? 0;
  // The first drawing lacks icons and must not be kept. The second has more, and the third has as
  // many as the second, so nothing is missing any longer.
  const first = await icons();
  const all = await icons();
  expect(all).toBeGreaterThan(first);
  expect(await icons()).toBe(all);
});

it('draws whole pages for visitors who reach it by another name over TLS', async () => {
  const site = await startOwnSite({ SITE: 'https://zentaro.example' });
  const read = async (path: string) => (await fetch(site + path)).text();
  const page = await read('/marketplaces/binance');
  expect(page).toContain('href="https://zentaro.example/marketplaces/binance"');
  expect(page).toContain('Key Features'); // which stands in a file of the site's own
  // Inside, the server is reached as localhost over plain HTTP, and no address of that kind may
  // get into what visitors or search engines read.
  const pages = [page, await read('/dashboard'), await read('/sitemap.xml')];
  expect(pages.filter((text) => text.includes('http://localhost'))).toEqual([]);
});

it('has words for who follows a link to the back end while that is away', async () => {
  const answer = await fetch(`${await startOwnSite()}/api/oauth/google`);
  expect([answer.status, await answer.text()]).toEqual([504, expect.stringContaining('try again later')]);
});

it('passes on the socket of its own pages, compressed, and closes all others', async () => {
  const upgrade = {
    connection: 'Upgrade',
    upgrade: 'websocket',
    'sec-websocket-version': 13,
    'sec-websocket-key': 'dGhlIHNhbXBsZSBub25jZQ==',
    'sec-websocket-extensions': 'permessage-deflate',
  };
  const path = '/socket.io/?EIO=4&transport=websocket';
  const own = await ask(path, { ...upgrade, origin: system.site });
  expect(own?.headers['sec-websocket-extensions']).toMatch('permessage-deflate');
  expect((await ask(path, { ...upgrade, origin: 'http://evil.example' }))?.statusCode).toBe(400);
  // On another path the connection is closed without an answer, which ask reports as undefined. A
  // foreign origin on the right path does get one, the 400 above.
  expect(await ask('/elsewhere', upgrade)).toBeUndefined();
});

it('tells the back end from where somebody signs in, whatever the caller claims', async () => {
  // Both entries are made up by the caller. Without a proxy in front they count for nothing, and
  // the address of the connection is recorded.
  const headers = { 'x-forwarded-for': '198.51.100.24, 203.0.113.99', 'content-type': 'application/json' };
  const account = { strategy: 'local', ...DEMO };
  const body = JSON.stringify(account);
  await fetch(`${system.site}/api/authentication`, { method: 'POST', headers, body });

  const socket = io(system.site, {
    transports: ['websocket'],
    forceNew: true,
    extraHeaders: headers,
  } as never);
  await new Promise((answered) => socket.emit('create', 'authentication', account, {}, answered));
  socket.disconnect();
  const logins = [...system.backEnd.backend.records('users/access').all()];
  expect(logins.slice(-2).map(({ ip }) => ip)).toEqual(['127.0.0.1', '127.0.0.1']);

  const behindOne = await startOwnSite({ BACKEND_PORT: String(system.backEnd.port), PROXIES: '1' });
  await fetch(`${behindOne}/api/authentication`, { method: 'POST', headers, body });
  expect([...system.backEnd.backend.records('users/access').all()].at(-1)?.ip).toBe('203.0.113.99');
});

it('marks sample reviews as such, and tells search engines of none', async () => {
  const page = await (await fetch(`${system.site}/home`)).text();
  const has = (text: string) => page.includes(text);
  // The label is there for readers and the organization for search engines, but no review is
  // offered to them as data.
  expect(['Sample review', '"@type":"Organization"', '"@type":"Review"'].map(has)).toEqual([
    true,
    true,
    false,
  ]);
});

it('answers a missing file briefly, and the name of an installer with a download', async () => {
  // Takes the place of the ask above within this test. It drops the character set from the type,
  // so that text/html; charset=utf-8 compares as text/html.
  const ask = async (path: string, accept: string) => {
    const { status, headers } = await fetch(system.site + path, { headers: { accept } });
    return [status, headers.get('content-type')?.split(';')[0], headers.get('content-disposition')];
  };
  expect(await ask('/assets/images/nothing.png', 'image/*')).toEqual([404, 'text/plain', null]);
  // A page opened before a new build may still ask for its old scripts. Who accepts HTML by name
  // gets a whole page, others a line of plain text.
  expect(await ask('/chunk-OLDBUILD.js', '*/*')).toEqual([404, 'text/plain', null]);
  expect(await ask('/assets/images/nothing.png', 'text/html,*/*')).toEqual([404, 'text/html', null]);
  // These pages stay, empty, and search engines shouldn't keep them.
  for (const list of ['glossary', 'marketplaces'])
    expect(await ask(`/${list}/nothing`, 'text/html')).toEqual([404, 'text/html', null]);

  const feeds = ['latest-mac.yml', 'latest-linux.yml'].map(async (name) =>
    (await fetch(`${system.site}/assets/releases/${name}`)).text(),
  );
  const names = (await Promise.all(feeds)).join().match(/Zentaro-\S+/g)!;
  expect(names).toContain('Zentaro-0.0.182.dmg');
  // Names with 181 in place of 182 are tried as well, so links to the version before have to go on
  // working.
  for (const name of [...names, ...names.map((one) => one.replace('182', '181'))])
    expect(await ask(`/assets/releases/${name}`, 'text/html')).toEqual([
      200,
      'text/plain',
      `attachment; filename=${name}.txt`,
    ]);
});

it('leads on from an address without a page, also to one where nothing is either', async () => {
  const answer = await ask('/marketplaces/nothing/BTC');
  expect([answer?.statusCode, answer?.headers.location]).toEqual([302, '/marketplaces/nothing']);
  expect((await ask('/marketplaces/nothing'))?.statusCode).toBe(404);
  expect((await ask('/?ref=partner&x=%20'))?.headers.location).toBe('/home?ref=partner&x=%20');
});

it('has a page behind every public link', async () => {
  // Redirects aren't followed and don't count as there, so a link to an address that leads on is
  // reported as broken. The root is excepted, as it leads to the home page.
  const read = async (path: string) => {
    const answer = await fetch(system.site + path, { redirect: 'manual' });
    return { there: answer.ok || path === '/', text: await answer.text() };
  };
  const listed = (await read('/sitemap.xml')).text.matchAll(/<loc>([^<]+)/g);
  const known = new Set(Array.from(listed, ([, address]) => new URL(address).pathname));
  // An empty or shortened list would let the rest pass without checking much.
  expect(known.size).toBeGreaterThan(3000);

  /** One page of each shape stands for its family; a link to a listed page is a good one. */
  const shape = (path: string) => path.split('/').slice(1, 2) + '/'.repeat(path.split('/').length);
  const pages = new Map([...known].map((path) => [shape(path), path]));
  const broken: string[] = [];
  for (const path of pages.values()) {
    const { there, text } = await read(path);
    if (!there) broken.push(`${path} is listed`);
    for (const [, link] of text.matchAll(/<a[^>]+href="(\/[^"#?]*)/g)) {
      if (known.has(link) || /^\/assets/.test(link)) continue;
      // Remembered before it is asked for, so a link found on many pages is fetched and reported
      // once.
      known.add(link);
      if (!(await read(link)).there) broken.push(`${path} leads to ${link}`);
    }
  }
  expect(broken).toEqual([]);
});
