import type { BrowserContext } from 'playwright-core';

/**
 * Fields that this back end adds to the protocol, each with the paths where it does. Requests name them to no effect.
 * Name here what you add: where a service lacks it, pages may say less, but nothing untrue.
 */
const ADDED: Record<string, RegExp> = {
  accessToken: /^users\/change-password$/,
  browser: /./,
  browsers: /./,
  closed_duration_s: /./,
  closed_stake_amount: /./,
  dry_run: /^(trades|strategies)$/,
  found: /^strategies\/hyperopt$/,
  isUnproven: /^users$/,
  nonce: /^(?!exchanges\/download)/,
  paused: /^(traders|strategies)$/,
  simulated: /^snapshot$/,
  simulatedSince: /^trades$/,
  was: /./,
};
const ADDED_PATHS = ['users/forget-device'];
const COMMANDS = 'traders/pods/api';
/** What is answered without the socket. */
const REST =
  /^(GET users|POST affiliates\/clicks|(PATCH|DELETE) messages\/.+|(POST|PATCH|DELETE) (exchanges|strategies|traders)\/.*)$/;
/** So many records come at once, however many were asked for. */
const PAGE = 10;

const NOT_FOUND = { name: 'NotFound', message: 'Page not found', code: 404, className: 'not-found' };

/** Stands between a page and the back end, and lets through what every service has that keeps the protocol. */
export async function addNothing(context: BrowserContext): Promise<void> {
  await context.route('**/api/**', async (route) => {
    const request = route.request();
    const address = new URL(request.url()).pathname.replace('/api/', '');
    if (!REST.test(`${request.method()} ${address}`)) return route.fulfill({ status: 404, json: NOT_FOUND });
    const [path] = address.split('/');
    const data = request.postData();
    const answer = await route.fetch(data ? { postData: bare(path, data) } : {});
    return route.fulfill({ response: answer, body: bare(path, await answer.text()) });
  });

  await context.routeWebSocket('**/socket.io/**', (page) => {
    const service = page.connectToServer();
    const asked = new Map<string, string>();
    page.onMessage((message) => {
      const [, id, call] = /^42(\d+)(.+)/s.exec(String(message)) ?? [];
      if (!call) return service.send(message);
      const [method, path, ...rest] = JSON.parse(call);
      if (ADDED_PATHS.includes(path)) return page.send(`43${id}${JSON.stringify([NOT_FOUND])}`);
      if (method === 'find') rest[0] = { ...rest[0], $limit: Math.min(PAGE, rest[0]?.$limit ?? PAGE) };
      asked.set(id, path);
      service.send(`42${id}${bare(path, JSON.stringify([method, path, ...rest]))}`);
    });
    service.onMessage((message) => {
      const [, kind, id, told] = /^4([23])(\d*)(.+)/s.exec(String(message)) ?? [];
      if (!told) return page.send(message);
      const path = asked.get(id) ?? JSON.parse(told)[0].split(' ')[0];
      const answer = bare(path, told);
      const [event, record] = JSON.parse(answer);
      if (path !== COMMANDS || !record?.action) return page.send(`4${kind}${id}${answer}`);
      // A pod answers later than the command is stored.
      page.send(`4${kind}${id}${JSON.stringify([event, { ...record, result: null }])}`);
      if (event) page.send(`42${JSON.stringify([`${COMMANDS} patched`, record])}`);
    });
  });
}

function bare(path: string, json: string): string {
  return JSON.stringify(JSON.parse(json, (name, value) => (ADDED[name]?.test(path) ? undefined : value)));
}
