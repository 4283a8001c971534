import type { Trade, Trader } from '../../records/trader';
import { effectsOf } from './stake-effects';

const closed = {
  open_timestamp: 1,
  close_timestamp: 3,
  open_trade_value: 600,
  close_profit_abs: -50,
} as Trade;
const later = { ...closed, open_timestamp: 3, close_timestamp: 5, close_profit_abs: 0 };
const open = { open_timestamp: 2, stake_amount: '300' } as Trade;
const saved = { dry_run: true, stake_currency: 'USDT', dry_run_wallet: 1000 };

/** A bot that trades simulated money, unless told otherwise. */
function bot(trades: Trader['trades'], others: Partial<Trader> = {}, count = 2): Trader {
  const performance = { closed_trade_count: count } as Trader['performance'];
  return { ...saved, _id: 'a', name: 'A', trades, performance, ...others };
}

const live = bot({ closed: [closed, later] }, { dry_run: false });
const simulated = bot({ closed: [later, closed], open: [open] });
const busy = bot({ closed: [closed] }, {}, 900);

it.each([
  ['real results leave with their currency', live, { stake_currency: 'BTC' }, 'stake_currency', 'real USDT'],
  ['real results leave with Dry-Run', live, { dry_run: true, stake_currency: 'BTC' }, 'dry_run', 'real USDT'],
  ['the wallet of a live bot says nothing', live, { dry_run_wallet: 1 }],
  ['no results, nothing to lose', bot({}, { dry_run: false }, 0), { stake_currency: 'BTC' }],
  [
    'open trades end with their currency',
    simulated,
    { stake_currency: 'BTC' },
    'stake_currency',
    'open trades',
  ],
  ['a larger wallet is fine', simulated, { dry_run_wallet: '2000' }],
  ['a wallet that had paid for two at a time is fine', simulated, { dry_run_wallet: '950' }],
  [
    'one that had not begins anew',
    simulated,
    { dry_run_wallet: '899' },
    'dry_run_wallet',
    'has traded with more',
  ],
  ['an emptied one, too', simulated, { dry_run_wallet: '' }, 'dry_run_wallet', 'open trades end'],
  ['nobody knows all trades', busy, { dry_run_wallet: 700 }, 'dry_run_wallet', 'may have traded with more'],
])('%s', (_case, trader, change, field?: string, text = '') => {
  const effects = Object.entries(effectsOf(trader, { ...saved, dry_run: trader.dry_run!, ...change }));
  expect(effects.filter(([, effect]) => effect)).toEqual(
    field ? [[field, expect.stringContaining(text)]] : [],
  );
});
