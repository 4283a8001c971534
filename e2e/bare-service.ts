import type { BrowserContext } from 'playwright-core';

/** What this back end adds to records and answers, by path; `*` is any. Requests may name it to no effect. */
const ADDED: Record<string, string[]> = {
  '*': ['nonce', '$was', 'browser', 'browsers', 'found', 'paused', 'goesOn', 'simulated'],
  trades: ['dry_run'],
  traders: ['closed_stake_amount', 'closed_duration_s'],
  'users/change-password': ['accessToken'],
};
/** The other client that makes things up for its records is that for candles, as the service has it. */
const KEPT: Record<string, string[]> = {
  'exchanges/download': ['nonce'],
  'exchanges/download/webhooks': ['nonce'],
};
const MISSING = ['users/forget-device'];
/** All that is answered without the socket. */
const REST =
  /^(GET users|PATCH messages\/.+|DELETE messages\/.+|(POST|PATCH|DELETE) (exchanges|strategies|traders)\/.*|POST affiliates\/clicks)$/;

/** So many records it gives to whoever names no number. */
const PAGE = 3;

const NOT_FOUND = { name: 'NotFound', message: 'Page not found', code: 404, className: 'not-found' };

/**
 * Puts a service before the back end that does what the protocol says, and nothing more: the client has to tell the
 * truth there, too.
 */
export async function addNothing(context: BrowserContext): Promise<void> {
  await context.route('**/api/**', async (route) => {
    const request = route.request();
    const path = new URL(request.url()).pathname.replace('/api/', '');
    if (!REST.test(`${request.method()} ${path}`)) return route.fulfill({ status: 404, json: NOT_FOUND });
    const service = path.split('/')[0];
    const data = request.postData();
    const answer = await route.fetch(data ? { postData: bare(service, data) } : {});
    return route.fulfill({ response: answer, body: bare(service, await answer.text()) });
  });

  await context.routeWebSocket('**/socket.io/**', (page) => {
    const service = page.connectToServer();
    const asked = new Map<string, string>();
    page.onMessage((message) => {
      const [, call, list] = /^42(\d+)(.+)/s.exec(String(message)) ?? [];
      if (!list) return service.send(message);
      const [method, path, ...rest] = JSON.parse(list);
      if (MISSING.includes(path)) return page.send(`43${call}${JSON.stringify([NOT_FOUND])}`);
      if (method === 'find') rest[0] = { $limit: PAGE, ...rest[0] };
      asked.set(call, path);
      service.send(`42${call}${bare(path, JSON.stringify([method, path, ...rest]))}`);
    });
    service.onMessage((message) => {
      const [, kind, call, list] = /^4([23])(\d*)(.+)/s.exec(String(message)) ?? [];
      if (!list) return page.send(message);
      const path = asked.get(call) ?? JSON.parse(list)[0].split(' ')[0];
      page.send(`4${kind}${call}${bare(path, list)}`);
    });
  });
}

function bare(path: string, json: string): string {
  const added = [...ADDED['*'], ...(ADDED[path] ?? [])].filter((name) => !KEPT[path]?.includes(name));
  return JSON.stringify(JSON.parse(json, (name, value) => (added.includes(name) ? undefined : value)));
}
