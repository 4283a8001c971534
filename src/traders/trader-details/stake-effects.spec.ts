/*
 * Checks which warnings effectsOf gives for a change of stake, field by field. The rows of one
 * table pair a trader with the edited fields and the text expected under each field; the test
 * fills in the other fields from the saved stake, so a row states just its change. The traders
 * share a few trades whose times and amounts are chosen so that the smallest sufficient wallet can
 * be worked out by hand.
 */
import type { Trade, Trader } from '../../records/trader';
import { effectsOf } from './stake-effects';

/**
 * Times are plain small numbers, as just their order counts. This trade pays 600 at 1 and returns
 * 550 at 3.
 */
const closed = {
  open_timestamp: 1,
  close_timestamp: 3,
  open_trade_value: 600,
  close_profit_abs: -50,
} as Trade;
/**
 * Opens at the very moment the first one closes, so the money returned at 3 can pay for it.
 */
const later = { ...closed, open_timestamp: 3, close_timestamp: 5, close_profit_abs: 0 };
/**
 * Has no open_trade_value, so its cost is read from stake_amount, which is text here.
 */
const open = { open_timestamp: 2, stake_amount: '300' } as Trade;
const saved = { dry_run: true, stake_currency: 'USDT', dry_run_wallet: 1000 };

/** A bot that trades simulated money, unless told otherwise. */
function bot(trades: Trader['trades'], others: Partial<Trader> = {}, count = 2): Trader {
  // The count says how many trades were ever closed, the lists how many are at hand. Two matches
  // both lists of two below, so their record counts as complete.
  const performance = { closed_trade_count: count } as Trader['performance'];
  return { ...saved, _id: 'a', name: 'A', trades, performance, ...others };
}

const live = bot({ closed: [closed, later] }, { dry_run: false });
/**
 * Needs 600 + 300 = 900 at time 2, and 50 lost + 300 + 600 = 950 at time 3. A wallet of 950
 * therefore passes and 899 does not.
 */
const simulated = bot({ closed: [later, closed], open: [open] });
/**
 * One trade at hand out of 900: a wallet of 700 covers its 600, but the others remain unknown.
 */
const busy = bot({ closed: [closed] }, {}, 900);

const LEFT_OUT = 'results with real USDT are then left out';
const UNKNOWN = 'may have traded with more';

it.each([
  ['real results leave with their currency', live, { stake_currency: 'BTC' }, { stake_currency: LEFT_OUT }],
  [
    'real results leave with Dry-Run, and simulated ones may be known',
    live,
    { dry_run: true, stake_currency: 'BTC' },
    { dry_run: LEFT_OUT, dry_run_wallet: UNKNOWN },
  ],
  ['the wallet of a live bot has no effect', live, { dry_run_wallet: 1 }, {}],
  ['a new bot has nothing to lose', { _id: 'a', name: 'A' }, { dry_run: true, stake_currency: 'BTC' }, {}],
  [
    'open trades end with their currency, and simulated results leave, too',
    simulated,
    { stake_currency: 'BTC' },
    {
      stake_currency: /^The open trades of the bot end .*results with simulated USDT .*newest trades\.$/,
      dry_run_wallet: UNKNOWN,
    },
  ],
  [
    'a running bot goes on with real money',
    { ...busy, 'traders/pods': { pod: { State: { Running: true } } } },
    { dry_run: false },
    { dry_run: /^The bot is running: its next trades are made with real money\. .*simulated USDT are/ },
  ],
  [
    'one that stands still has nothing to tell of that',
    { _id: 'a', name: 'A', dry_run: true },
    { dry_run: false },
    {},
  ],
  ['a larger wallet is fine', simulated, { dry_run_wallet: '2000' }, {}],
  ['a wallet that had paid for two at a time is fine', simulated, { dry_run_wallet: '950' }, {}],
  [
    'one that had not begins anew',
    simulated,
    { dry_run_wallet: '899' },
    { dry_run_wallet: 'has traded with more' },
  ],
  ['an emptied one, too', simulated, { dry_run_wallet: '' }, { dry_run_wallet: 'its open trades end' }],
  ['the record has not all trades', busy, { dry_run_wallet: 700 }, { dry_run_wallet: UNKNOWN }],
])('%s', (_case, trader: Trader, change, expected) => {
  // Starting from the trader's own mode keeps a row from switching Dry-Run unless it says so.
  const effects = effectsOf(trader, { ...saved, dry_run: trader.dry_run ?? true, ...change });
  // Fields without anything to tell can still be present, so they are dropped before comparing.
  const told = Object.entries(effects).filter(([, effect]) => effect);
  const texts = Object.entries(expected).map(([field, text]) => [field, expect.stringMatching(text)]);
  // Whole lists are compared, so an unexpected warning fails as well, and the changed field has to
  // come before the wallet.
  expect(told).toEqual(texts);
});
