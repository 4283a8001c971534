/*
 * Holds the promises of the public pages against the data of the back end and the files on disk.
 * Each test runs signed in to a fresh test app and fetches its records through `listOf`. The
 * numbers come partly from `CLAIMS` and partly from a scan of the site's own texts by
 * `publicTexts`.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { TestBed } from '@angular/core/testing';
import { BackendService } from '../core/backend/backend.service';
import type { AffiliateContract } from '../records/affiliate';
import type { Marketplace } from '../records/exchange';
import type { Indicator, StrategyTemplate } from '../records/strategy';
import { leave, provideApp, signIn } from '../testing/app';
import { CLAIMS, KEY_EXCEPTION } from './claims';
import { pageOf } from './directory/exchanges/exchange-records';

/**
 * Some services answer with a bare list and others with a page that holds it in `data`; both come
 * out as a list.
 */
async function listOf<T>(path: string, query = {}): Promise<T[]> {
  const answer = await TestBed.inject(BackendService).app.service(path).find<T[] | { data: T[] }>({ query });
  return Array.isArray(answer) ? answer : answer.data;
}

beforeEach(async () => {
  provideApp();
  await signIn();
});
afterEach(leave);

it('the product has what its public pages say', async () => {
  const exchanges = await listOf<Marketplace>('marketplaces', { $limit: 1000 });
  const indicators = await listOf<Indicator>('strategies/indicators');
  const templates = await listOf<StrategyTemplate>('strategies/templates', { $limit: 99 });
  const tested = templates.filter(({ origin }) => origin?.metrics?.totalTrades);
  // Strictly more, because the pages say "more than": a claim of 90 needs at least 91 exchanges.
  expect(exchanges.length).toBeGreaterThan(CLAIMS.exchanges);
  expect(indicators.length).toBeGreaterThan(CLAIMS.indicators);
  expect(tested.length).toBeGreaterThan(CLAIMS.testedTemplates);

  const counts = { exchange: exchanges.length, indicator: indicators.length, template: templates.length };
  // Finds a number, an optional plus, at most one word between, and the plural: "160+ technical
  // indicators" gives 160 and "indicator". A claim is wrong only when it exceeds the real count; a
  // lower one still holds.
  const wrong = publicTexts().flatMap(([file, text]) =>
    Array.from(text.matchAll(/(\d[\d,]*)\+? (?:\w+ )?(exchange|indicator|template)s\b/gi))
      .filter(([, count, kind]) => {
        return Number(count!.replace(',', '')) > counts[kind!.toLowerCase() as keyof typeof counts];
      })
      .map(([claim]) => `${file}: ${claim}`),
  );
  expect(wrong).toEqual([]);
});

it('pages of exchanges come from the server with the figures that the back end then gives', async () => {
  const served = JSON.parse(readFileSync('src/assets/data/exchanges-seo.json', 'utf8'));
  for (const exchange of await listOf<Marketplace>('marketplaces', { $limit: 1000 })) {
    const { name, tradingPairs, founded, headquarters } = pageOf(exchange);
    // The second argument is shown when the check fails and names the tool to run. The served
    // record may hold more fields than these four.
    expect(served[exchange.alias], 'tools/make-directory.mjs writes them anew').toMatchObject({
      name,
      tradingPairs,
      founded,
      headquarters,
    });
  }
});

it('no other exchange has keys that can withdraw', async () => {
  const exchanges = await listOf<Marketplace>('marketplaces', { $limit: 1000 });
  const asking = (credential: string) =>
    exchanges
      .filter(({ requiredCredentials = {} }) => requiredCredentials[credential])
      .map(({ name }) => name);
  expect(asking('privateKey').length).toBeGreaterThan(0);
  // The names are joined as the sentence has them, so a second exchange that asks for a login
  // breaks the match until the text names it.
  expect(KEY_EXCEPTION).toContain(`${asking('login').join(', ')} for the login`);
});

it('partners get the commissions that the public page names', async () => {
  const [{ tiers }] = await listOf<AffiliateContract>('affiliates/contracts', { status: 'active' });
  // `parseInt` stops at the first character that is no digit: "20%" gives 20, "1 – 10 active
  // subscribers" gives 1. So only the lower end of a range is compared, and a tier without a
  // minimum counts from 1. The order of the tiers must agree as well.
  expect(CLAIMS.commissions.map(({ name, rate, range }) => [name, parseInt(rate), parseInt(range)])).toEqual(
    tiers.map(({ name, commissionRate, minReferrals }) => [name, commissionRate, minReferrals || 1]),
  );
});

/**
 * The paths are relative, so the tests must run from the project's root. Spec files are left out,
 * which keeps the examples in tests from counting as claims.
 */
function publicTexts(): [file: string, text: string][] {
  return ['src/site', 'src/assets/data'].flatMap((folder) =>
    readdirSync(folder, { recursive: true, encoding: 'utf8' })
      .filter((name) => /(?<!\.spec)\.(ts|html|json)$/.test(name))
      .map((name): [string, string] => [name, readFileSync(`${folder}/${name}`, 'utf8')]),
  );
}
