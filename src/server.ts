import { existsSync, readdirSync, readFileSync } from 'node:fs';
import type { IncomingMessage, ServerResponse } from 'node:http';
import type { Socket } from 'node:net';
import { extname, join } from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, brotliDecompress, constants } from 'node:zlib';
import { AngularNodeAppEngine, createNodeRequestHandler, isMainModule } from '@angular/ssr/node';
import compression from 'compression';
import express, { type ErrorRequestHandler } from 'express';
import files from 'express-static-gzip';
import { createProxyMiddleware } from 'http-proxy-middleware';
import { environment } from './core/environment';
import { asFirstView, signedInArea } from './shell/first-view/first-view-page';
import { dataPath } from './site/data/data-path';
import { PageStore } from './site/page-store';
import { siteFiles } from './site/seo/site-files';

const port = Number(process.env['PORT'] ?? 4200);
const backend = `http://127.0.0.1:${process.env['BACKEND_PORT'] ?? 3030}`;

const browser = join(import.meta.dirname, '../browser');

/** Where this server itself reaches what it serves. */
const here = `http://localhost:${port}`;
/** The address at which a deployment's visitors reach it, by way of others that may speak TLS; else each sees their own. */
const site = process.env['SITE'] && new URL(process.env['SITE']).origin;

/** Pages are drawn under these names alone, since they bear the one under which they were asked for. */
const allowedHosts = site ? [new URL(site).hostname] : ['localhost', '127.0.0.1'];

const app = express();
const engine = new AngularNodeAppEngine({ allowedHosts });

// One origin for the browser: its calls and its socket go on to the back end. Each call has a connection of its
// own: one that was kept may be closed by the back end in the moment in which it is used again.
const proxy = { target: backend, agent: false, on: { error: tellAway } };
const api = createProxyMiddleware({ ...proxy, pathRewrite: { '^/api': '' }, pathFilter: '/api/**' });
// Its socket is taken up below, not by `ws`: while developing, the server around this one does that.
const socket = createProxyMiddleware({ ...proxy, pathFilter: '/socket.io/**' });
/** For who has followed a link to the back end; the client has words of its own. An answer that breaks off stays broken. */
function tellAway(_error: Error, _request: IncomingMessage, response: ServerResponse | Socket): void {
  if (!('headersSent' in response) || response.headersSent) response.destroy();
  else response.writeHead(504).end('The service can not be reached at the moment. Please try again later.');
}
/** So many proxies of the deployment stand before this server: each adds the address that it was asked from. */
const proxies = Number(process.env['PROXIES'] ?? 0);
let isWarned = !!process.env['PROXIES'];
/** Tells the back end where a call comes from, and nothing that callers only claim about their way here. */
function nameOrigin({ headers, socket }: IncomingMessage): void {
  const last = String(socket.remoteAddress);
  const named = headers['x-forwarded-for'];
  if (named && !isWarned) {
    isWarned = true;
    console.warn(
      'A call has come with X-Forwarded-For. Where proxies stand before this server, PROXIES has to say how many: ' +
        'else all visitors count as one, and share the limits of one.',
    );
  }
  const way = [...String(named ?? '').split(','), last];
  for (const name of Object.keys(headers)) if (name.startsWith('x-forwarded-')) delete headers[name];
  headers['x-forwarded-for'] = way.at(-1 - proxies) || last;
}

app.disable('x-powered-by');
app.use((request, _response, next) => (nameOrigin(request), next()));
app.use('/api', compression());
app.use(api, socket);

// Links with a slash too many, as what follows two of them would be read as a host, and those that were cut off within a
// special character, which neither server nor browser could read: it stands there as it was written.
app.use((request, response, next) => {
  const address = request.originalUrl.replace(/^\/[/\\]+/, '/');
  const readable = isReadable(address) ? address : address.replaceAll('%', '%25');
  if (readable === request.originalUrl) next();
  else response.redirect(301, readable);
});
function isReadable(address: string): boolean {
  try {
    return !!decodeURIComponent(address);
  } catch {
    return false;
  }
}

app.use(
  files(browser, {
    index: false,
    enableBrotli: true, // the build has compressed them
    orderPreference: ['br'],
    serveStatic: {
      redirect: false,
      setHeaders: (response, path) => {
        // What the build names by its content never changes; everything else is asked for again.
        const named = /-[\w-]{8}\.(js|css|woff2)(\.(br|gz))?$/.test(path);
        response.setHeader('Cache-Control', named ? 'public, max-age=31536000, immutable' : 'no-cache');
      },
    },
  }),
);
app.use(compression()); // what follows is written here

// A deployment puts its installers beside their feeds; until then their names say so.
const INSTALLERS = /^\/assets\/releases\/(Zentaro-[\d.]+(?:-arm64)?\.(?:dmg|AppImage))$/;
app.get(INSTALLERS, (request, response) => {
  const name = request.params[0];
  response
    .attachment(`${name}.txt`)
    .send(`This is no installer yet. A deployment of Zentaro serves ${name} at this address.\n`);
});

// Files for crawlers name the address at which the site is reached.
const assets = environment.production ? join(browser, 'assets') : 'src/assets'; // while developing, nothing is built
const readData = (name: string) => JSON.parse(readFileSync(join(assets, dataPath(name)), 'utf8'));
function fileAt(address: string): Response | undefined {
  const { origin, pathname } = new URL(address);
  const write = new Map(Object.entries(siteFiles(environment.domain || origin, readData))).get(
    pathname.slice(1),
  );
  return write && new Response(Buffer.from(write()));
}
for (const name of Object.keys(siteFiles('', readData)))
  app.get(`/${name}`, (request, response) => sendPage(request, response.type(extname(name))));

// The one font that every page draws at once: browsers would find it only after the styles.
const media = join(browser, 'media');
const font = existsSync(media) && readdirSync(media).find((name) => name.includes('sans-latin-wght'));

// Who opens the address of a missing file sees a page; a page that needs the file has no use for one.
app.use((request, response, next) => {
  const isFile = /^\/assets\/|\.\w+$/.test(request.path);
  if (!isFile || request.headers.accept?.includes('text/html')) next();
  else response.status(404).type('text').send('There is no such file.');
});

const early = join(import.meta.dirname, 'early.js');
const earlyScript = existsSync(early) ? readFileSync(early, 'utf8') : ''; // while developing, there is none

/** Draws a page for everybody: nothing of a visitor's own request is known to it, so nothing of it can reach others. */
async function draw(address: string, edit = (page: string) => page) {
  const answer = fileAt(address) ?? (await engine.handle(new Request(address), { here }));
  if (!answer) throw Object.assign(new Error(`Nothing is at ${address}`), { status: 404 });
  const { headers } = answer;
  // Who is led on comes to hear there that nothing is at that address either.
  const status = headers.has('Location') ? 302 : answer.status;
  const text = Buffer.from(edit(await answer.text()));
  const isShared = status < 400 && !headers.has('Set-Cookie') && !headers.has('Cache-Control');
  if (!isShared) return { status, headers, text, isShared, size: 0 };
  const brotli = await compress(text, { params: { [constants.BROTLI_PARAM_QUALITY]: 5 } });
  // Where it leads elsewhere there is no text, but it takes some room, too.
  return { status, headers, text: brotli, isShared, size: brotli.length + 1000 };
}
const [compress, unpack] = [promisify(brotliCompress), promisify(brotliDecompress)];

/** Of public pages, a changed one is seen within a minute; while developing, at once. */
const pages = new PageStore(environment.production ? 50_000 : 0, 100_000_000, (address) => draw(address));

/**
 * What stands of the signed-in pages before their scripts have come: drawn only once for each area, and once for all
 * that is opened in it.
 */
const firstViews = new PageStore(Infinity, 100_000_000, (path) =>
  draw(`${site ?? here}/${path}`, (page) => asFirstView(page, earlyScript)),
);

app.use((request, response) => {
  if (font) response.setHeader('Link', `</media/${font}>; rel=preload; as=font; crossorigin`);
  return sendPage(request, response);
});

async function sendPage(request: express.Request, response: express.Response): Promise<unknown> {
  // Callers can name any host, or what is none: that is no failure of this server.
  const asked = URL.parse(site ?? `${request.protocol}://${request.host}`);
  if (!asked || !allowedHosts.includes(asked.hostname))
    return response.status(400).type('text').send('This site has another name.');
  const area = signedInArea(request.path);
  // What stands behind the path is read in the browser alone: anybody can make it up, and each would be a page more.
  const { page, until } = await (area
    ? firstViews.read(request.path.length > area.length + 2 ? `${area}/opened` : area)
    : pages.read(new URL(request.path, asked.origin).href));

  response.status(page.status).setHeaders(page.headers);
  const aim = page.headers.get('Location');
  if (aim) response.set('Location', aim + new URL(request.originalUrl, here).search);
  if (!page.isShared) return response.send(page.text);
  // Then browsers ask whether it has changed.
  const age = area ? 0 : Math.max(0, Math.floor((until - Date.now()) / 1000));
  response.set('Cache-Control', `public, max-age=${age}`);
  if (!request.acceptsEncodings('br')) return response.send(await unpack(page.text));
  return response.set('Content-Encoding', 'br').send(page.text);
}

// The log tells what went wrong; who has asked learns only that it did.
const tellNothing: ErrorRequestHandler = (error: Error & { status?: number }, request, response, next) => {
  if (request.destroyed) return; // it was given up, which is no failure
  const { status = 500 } = error;
  const isBusy = status === 503; // then there are too many to log each
  if (!isBusy) console.error(error);
  const reason = isBusy
    ? 'Too many pages are asked for at this moment. Please try again soon.'
    : 'This page can not be shown.';
  if (response.headersSent) next(error);
  else response.status(status).type('text').send(reason);
};
app.use(tellNothing);

if (isMainModule(import.meta.url)) {
  app
    .listen(port, '127.0.0.1', (error) => {
      if (error) throw error;
      console.log(`site listens on ${port}`);
    })
    .on('upgrade', (request, connection: Socket, head) => {
      nameOrigin(request);
      if (request.url?.startsWith('/socket.io/')) socket.upgrade(request, connection, head);
      else connection.destroy(); // nobody else would ever answer
    });
}

export const reqHandler = createNodeRequestHandler(app);
