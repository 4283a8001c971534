import errors from '@feathersjs/errors';
import { pairText, type Market, type Marketplace, type PairRef } from '../../src/records/exchange.ts';
import type { Backend } from '../core/backend.ts';
import { whenChoiceChanges } from '../accounts/accounts.ts';
import { newId } from '../core/ids.ts';
import { isRecord } from '../core/query.ts';
import { nameOf, refuse } from '../core/reading.ts';
import type { Call, Data } from '../core/rights.ts';
import { dollarPrice, priceOf } from '../world/market.ts';
import {
  atExchange,
  balancesOf,
  broughtTo,
  HELD,
  holdingsNow,
  holdingsOf,
  ownAccount,
  upToDate,
  type StoredExchange,
} from './account.ts';
import { candleStreams } from './candle-streams.ts';
import { downloads } from './downloads.ts';
import { imports } from './imports.ts';
import { marketOf, marketplaceOf, marketplaces } from './marketplaces.ts';
import { demoExchanges } from './seed.ts';

export {
  balancesOf,
  holdingsNow,
  upToDate,
  withCandles,
  type CandleWish,
  type StoredExchange,
} from './account.ts';
export { marketOf, marketplaceOf } from './marketplaces.ts';

const LONGEST_CREDENTIAL = 10_000;
const MOST_PAIRS = 2000;
/** How long an exchange takes to answer. */
const ANSWER = 700;

declare module '../core/records.ts' {
  interface Records {
    exchanges: StoredExchange;
  }
}

/** The users' accounts at exchanges, and what they are asked about them. */
export function exchanges(backend: Backend): void {
  const { clock } = backend;
  marketplaces(backend);

  const accounts = backend.collection('exchanges', {
    readers: 'owner',
    writes: { create: 'accounts', patch: 'accounts', remove: 'accounts' },
    inTurn: true,
    whole: true,
    accept: acceptAccount,
    hidden: ['brought'],
    present: ({ downloaded }) => (downloaded ? { downloaded: upToDate(downloaded) } : {}),
  });
  accounts.fill(() => demoExchanges(backend));
  // Balances are kept in the user's own currency.
  whenChoiceChanges(backend, 'displayCurrency', async (userId, currency) => {
    for (const { _id, which, balances } of accounts.where({ balances: { $ne: null } }, userId)) {
      const holdings = holdingsOf({ _id, balances }, marketOf(backend, which)!);
      const valued = balancesOf(holdings, currency);
      await accounts.patch(_id, { balances: { ...valued, updatedAt: balances!.updatedAt } });
    }
  });

  async function acceptAccount(
    sent: Data,
    { account, method, current }: Call<StoredExchange>,
  ): Promise<Data> {
    if (method === 'patch' && !current) throw new errors.NotFound('There is no such exchange account');
    const accepted: Data = {};
    if (sent['name'] !== undefined) accepted['name'] = nameOf(sent['name'], 'An account').trim();
    for (const list of ['whitelist', 'blacklist'] as const) {
      if (sent[list] === undefined) continue;
      const pairs = readPairs(sent[list]);
      refuseUnknown(pairs, current?.[list] ?? [], marketOf(backend, current?.which));
      accepted[list] = pairs;
    }

    const { which } = sent;
    if (which && which !== current?.which) {
      if (current?.which) refuse('An account stays at its exchange: please add another one');
      const marketplace = marketplaceOf(backend, which);
      if (!marketplace) refuse('This exchange is not supported');
      Object.assign(accepted, {
        ...atExchange(marketplace),
        name: accepted['name'] ?? current?.name ?? marketplace.name,
      });
    }

    const required = (accepted['requiredCredentials'] ?? current?.requiredCredentials ?? []) as string[];
    const given = required.filter((key) => sent[key]);
    if (given.length) {
      for (const key of given) {
        const value = sent[key];
        if (typeof value !== 'string' || !value.trim() || value.length > LONGEST_CREDENTIAL)
          refuse(`The exchange refused the credential "${key}"`);
        accepted[key] = HELD;
      }
      await clock.wait(ANSWER);
      // What a new account holds is made up before it has an id of its own.
      const held = { _id: newId(), ...accounts.one(current?._id), ...accepted } as StoredExchange;
      accepted['connected'] = required.every((key) => held[key]);
      if (accepted['connected'] && !held.balances) {
        const holdings = holdingsOf(held, marketOf(backend, held.which)!);
        accepted['brought'] = holdings;
        accepted['balances'] = balancesOf(holdings, String(account?.['displayCurrency'] ?? 'USD'));
      }
    }
    return accepted;
  }

  backend.operation('exchanges/balance', 'accounts', async ({ exchangeId, currency = 'USD' }, caller) => {
    if (!dollarPrice(currency as string)) refuse('This currency is not supported');
    if (!ownAccount(backend, exchangeId, caller).connected) refuse('The account is not connected yet');
    await clock.wait(ANSWER);
    const account = ownAccount(backend, exchangeId, caller);
    const market = marketOf(backend, account.which)!;
    const balances = balancesOf(holdingsNow(backend, account, market), currency as string);
    await accounts.patch(account._id, { balances, brought: broughtTo(account, market) });
    return balances;
  });

  backend.operation('exchanges/ticker', 'accounts', async ({ exchangeId, symbol }, caller) => {
    ownAccount(backend, exchangeId, caller);
    const [pair] = readPairs([symbol]) as [PairRef];
    // Asked for a currency in itself too, to value what is held of it.
    const last = pair.left === pair.right ? 1 : priceOf(pairText(pair));
    if (!(last > 0 && last < Infinity)) refuse(`Nobody trades ${pairText(pair)}`);
    return { symbol, last, close: last };
  });

  downloads(backend);
  imports(backend);
  candleStreams(backend);
}

/** Opens an account at that exchange, which the user has still to connect. */
export async function openAccount(
  backend: Backend,
  userId: string,
  marketplace: Marketplace,
): Promise<StoredExchange> {
  const account = { userId, name: marketplace.name, ...atExchange(marketplace) };
  return backend.records('exchanges').create(account);
}

/**
 * A slip such as BTC/USTD looks right, and would neither be traded nor banned. What stands there already may stay.
 * No bad request: clients take that for a pair that is malformed or in the list already.
 */
function refuseUnknown(pairs: PairRef[], before: PairRef[], market: Market | undefined): void {
  const known = new Set(before.map(pairText));
  for (const pair of pairs.map(pairText)) {
    if (market && !known.has(pair) && !Object.hasOwn(market.pairs, pair))
      throw new errors.Unprocessable(`${pair} is not traded at this exchange`);
  }
}

/** Pairs come as "BTC/USDT" or as their two sides. */
function readPairs(list: unknown): PairRef[] {
  if (!Array.isArray(list) || list.length > MOST_PAIRS) refuse('Pairs come as a list');
  const known = new Set<string>();
  return list.map((entry: unknown) => {
    const text = isRecord(entry)
      ? `${String(entry['left'] ?? '')}/${String(entry['right'] ?? '')}`
      : String(entry);
    const pair = text.replace(/\s/g, '').toUpperCase();
    const [, left, right] = /^([\w.-]{1,30})\/([\w.:-]{1,30})$/.exec(pair) ?? [];
    if (!left || !right) refuse('A pair needs two currencies, such as BTC/USDT');
    if (known.has(pair)) refuse(`${pair} is already in the list`);
    known.add(pair);
    return { left, right };
  });
}
