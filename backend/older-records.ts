import { BLANK_AGENT } from '../src/records/agent.ts';
import { NO_TEMPLATE, valuesIn } from '../src/records/strategy.ts';
import type { Path, Records } from './core/records.ts';
import type { Store } from './core/store.ts';
import { heldIn, withTrades } from './exchanges/account.ts';
import { listed } from './exchanges/marketplaces.ts';
import { named } from './strategies/reading.ts';
import type { StoredTrader } from './traders/bots/bots.ts';
import { riskOf } from './traders/bots/settings.ts';
import { linkTo } from './traders/events.ts';

/** All records of a path by their ids, as they are by then. */
type Stored = <P extends Path>(path: P) => ReadonlyMap<string, Records[P]>;
type Lacking = { [P in Path]?: (record: Records[P], stored: Stored) => Partial<Records[P]> | undefined };

/** The real money of a bot once stood in these fields. */
interface FormerTrader {
  capital?: { currency: string; amount: number };
  earlier?: Record<string, number>;
  /** It had stayed at another exchange account. */
  moved?: boolean;
}

/**
 * What records that earlier versions have stored lack, and the code relies on. A rule that needs a new field, or
 * another value in an old one, has a line here. They are filled in path by path, in this order.
 */
const LACKING: Lacking = {
  marketplaces: ({ alias }) => listed(alias)?.marketplace,
  markets: ({ exchange }) => listed(exchange)?.market,
  // Before the trades: balances have counted only those that know their account.
  exchanges({ _id, balances, brought }, stored) {
    if (brought || !balances) return undefined;
    const told = balances.updatedAt!;
    const trades = [...stored('trades').values()]
      .filter((trade) => trade.exchangeId === _id && !trade.dry_run && trade.createdAt! <= told)
      .map((trade) => ({ ...trade, is_open: trade.is_open || trade.updatedAt! > told }));
    return { brought: withTrades(heldIn(balances), trades, -1) };
  },
  trades({ exchangeId, traderId, exchange, close_profit_abs: profit, realized_profit }, stored) {
    const trader = exchangeId ? undefined : stored('traders').get(traderId);
    return {
      // Lists are sorted by it, with the open trades among the others.
      close_profit_abs: profit ?? realized_profit ?? 0,
      // A bot may have moved to another exchange since.
      ...(trader && trader.which === exchange && { exchangeId: trader.exchangeId }),
    };
  },
  agents: (agent) => ({ ...BLANK_AGENT, ...agent }),
  // Research has made them without a template once.
  strategies(strategy) {
    const values = valuesIn(strategy);
    return {
      ...values,
      indicators: values.indicators.map(named),
      ...(strategy.configured && !strategy.templateId && { templateId: NO_TEMPLATE }),
    };
  },
  'strategies/templates': ({ values }) => ({
    values: { ...values, indicators: values.indicators.map(named) },
  }),
  traders(trader) {
    const { capital, earlier, moved } = trader as FormerTrader;
    const completed: StoredTrader = { ...riskOf(undefined), ...trader };
    if (capital) {
      const amounts = moved ? {} : { ...earlier, [capital.currency]: capital.amount };
      const given = Object.entries(amounts).map(([currency, given]) => [currency, { given, gone: 0 }]);
      const former = { capital: undefined, earlier: undefined, moved: undefined };
      Object.assign(completed, { ...former, funds: Object.fromEntries(given) });
    }
    const { running, dry_run, stake_currency = '', tradable_balance_ratio: ratio = 100, funds } = completed;
    const used = running && !dry_run && funds?.[stake_currency];
    if (!used) return completed;
    // It has followed each change of the ratio. Of money that isn't in use nobody knows.
    return { ...completed, funds: { ...funds, [stake_currency]: { ...used, ratio: used.ratio ?? ratio } } };
  },
  'traders/pods'({ _id, strategy, tradedUntil }, stored) {
    const { strategyId = '', trades } = stored('traders').get(_id) ?? {};
    return {
      strategy: strategy ?? stored('strategies').get(strategyId),
      tradedUntil: tradedUntil ?? (Date.parse(trades?.last ?? '') || Date.now()),
    };
  },
  // With parameters, an address names no agent.
  messages: ({ link }) =>
    link?.startsWith('/agents/') ? { link: link.replace('?session=', '#') } : undefined,
  'traders/pods/events'({ link, traderId }, stored) {
    const trader = link ? undefined : stored('traders').get(traderId);
    return trader && linkTo(trader);
  },
};

/** Completes what is stored, before anybody works with it. */
export function completeOlderRecords(store: Store): void {
  const known = new Map<Path, Map<string, unknown>>();
  const stored = <P extends Path>(path: P) => {
    const load = () => new Map([...store.load<Records[P]>(path)].map((record) => [record._id, record]));
    if (!known.has(path)) known.set(path, load());
    return known.get(path) as Map<string, Records[P]>;
  };
  const complete = <P extends Path>(path: P) => {
    for (const [id, record] of stored(path)) {
      const added = LACKING[path]?.(record, stored);
      const completed = { ...record, ...added };
      if (!added || JSON.stringify(completed) === JSON.stringify(record)) continue;
      stored(path).set(id, completed);
      store.save(path, id, completed);
    }
  };
  store.together(() => Object.keys(LACKING).forEach((path) => complete(path as Path)));
}
