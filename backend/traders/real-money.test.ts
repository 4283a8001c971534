/*
 * Checks how much real money a bot goes on with after trades, restarts and changes of its ratio.
 * `openAccount` sets up an account with 1000 dollars and returns a function that makes running
 * bots there. `trade` and `sell` then book a chosen profit directly in the records, so that the
 * expected totals can be worked out by hand.
 */
import { expect, it } from 'vitest';
import type { RuleGroup } from '../../src/records/strategy.ts';
import type { Trader } from '../../src/records/trader.ts';
import { invest, useBackend } from '../testing.ts';

const { server, demo } = useBackend();

const change = (bot: Trader, changes: object): Promise<Trader> =>
  demo.call('patch', 'traders', bot._id, changes, {});
const totalOf = async (bot: Trader): Promise<number> => (await change(bot, {})).wallet!.total;

/**
 * A closing price is not below 0, so the rule never has a bot buy by itself and disturb the sums.
 */
const NEVER: RuleGroup = {
  logic: 'AND',
  conditions: [{ indicator: 'close', condition: '<', compare_to: { type: 'number', value: 0 } }],
};
const STOP = { running: false };
const START = { running: true };
const RATIO = 'tradable_balance_ratio';

/** Makes bots with real money at one exchange account with 1000 dollars. They trade only what the test has them trade. */
async function openAccount() {
  const { _id: exchangeId } = await demo.call('create', 'exchanges', {}, {});
  const keys = { which: 'bitget', apiKey: 'k', secret: 's', password: 'p' };
  await demo.call('patch', 'exchanges', exchangeId, keys, {});
  await server.backend.records('exchanges').patch(exchangeId, { brought: { USDT: 1000 } });
  const { _id: strategyId } = await demo.call('create', 'strategies', {}, {});
  await server.backend.records('strategies').patch(strategyId, { configured: true, buywhen: NEVER });
  const live = { exchangeId, strategyId, dry_run: false, stake_currency: 'USDT', stake_amount: 'unlimited' };
  // The bot's share is 95 percent unless `settings` says otherwise. `START` comes last, so the bot
  // runs in any case.
  return (settings = {}): Promise<Trader> =>
    demo.call('create', 'traders', { ...live, [RATIO]: 95, ...settings, ...START }, {});
}

/** What it has bought for that much is sold, and has brought so much. */
async function trade(bot: Trader, stake: number, profit: number): Promise<void> {
  const { _id } = await invest(server.backend, bot._id, 'ETH/USDT', stake);
  await sell(_id, profit);
}

async function sell(id: string, profit: number): Promise<void> {
  // The totals follow from the absolute profit, so the relative one can stay 0.
  const end = { is_open: false, close_timestamp: Date.now(), close_profit: 0, close_profit_abs: profit };
  await server.backend.records('trades').patch(id, end);
}

it.each([
  { what: 'nothing was traded', earned: 0, steps: [STOP, START], total: 950 },
  { what: 'it has gained', earned: 100, steps: [STOP, START], total: 1050 },
  { what: 'it has lost, which its account makes up for', earned: -100, steps: [STOP, START], total: 855 },
  { what: 'another setting was saved', earned: 100, steps: [{ max_open_trades: 3 }], total: 1050 },
  { what: 'the ratio was raised', earned: 100, steps: [{ [RATIO]: 100 }], total: 1100 },
  {
    what: 'the ratio was raised by less than it has gained',
    earned: 100,
    steps: [{ [RATIO]: 95.2 }],
    total: 1050,
  },
  { what: 'the ratio was lowered', earned: 100, steps: [{ [RATIO]: 50 }], total: 550 },
  { what: 'it was lowered and raised', earned: 100, steps: [{ [RATIO]: 50 }, { [RATIO]: 95 }], total: 1045 },
  { what: 'it was lowered meanwhile', earned: 100, steps: [STOP, { [RATIO]: 50 }, START], total: 550 },
  {
    what: 'it was lowered for a dry run',
    earned: 100,
    steps: [{ dry_run: true }, { [RATIO]: 50 }, { dry_run: false }],
    total: 550,
  },
])('has a bot go on with $total of real money when $what', async ({ earned, steps, total }) => {
  const bot = await (await openAccount())();
  if (earned) await trade(bot, 100, earned);
  // One more restart after the steps: it must not change what they have led to.
  for (const step of [...steps, STOP, START]) await change(bot, step);
  expect(await totalOf(bot)).toBeCloseTo(total, 5);
});

it('leaves to each bot at an account what it has earned, whichever is started again', async () => {
  const make = await openAccount();
  const bots = [await make({ [RATIO]: 50 }), await make({ [RATIO]: 50 })];
  await trade(bots[0]!, 100, 100);
  await trade(bots[1]!, 100, -50);
  // The second has lost 50 and its share of 1050 would be 525, yet it gets only 450, as the first
  // still claims its 600. Filling it up would take the other's profit.
  for (const bot of bots) for (const step of [STOP, START]) await change(bot, step);
  expect(await Promise.all(bots.map(totalOf))).toEqual([600, 450]);
});

it('has less money once a lowered ratio is no longer exceeded by what is open', async () => {
  const bot = await (await openAccount())();
  const { _id } = await invest(server.backend, bot._id, 'ETH/USDT', 700);
  // Half of 1000 is 500, but 700 is in the trade and can't be taken out, so the bot keeps that and
  // has nothing free.
  const { wallet } = await change(bot, { [RATIO]: 50 });
  expect(wallet!.currencies[0]!.free).toBeCloseTo(0, 5);
  await sell(_id, 0);
  // The bot still has the old ratio noted, because the lower one could not be carried out yet.
  // This start therefore sees it as lowered and cuts the total to 500. Had 50 been noted at once,
  // the 700 from the sale would pass as the bot's own.
  for (const step of [STOP, START]) await change(bot, step);
  expect(await totalOf(bot)).toBeCloseTo(500, 5);
});
