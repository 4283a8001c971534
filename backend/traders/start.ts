import type { Strategy } from '../../src/records/strategy.ts';
import { refuse } from '../core/reading.ts';
import { hasRules, NO_BUY_RULES } from '../world/engine/rules.ts';
import type { Bots, StoredTrader } from './bots/bots.ts';
import { settingsOf } from './bots/settings.ts';
import type { RealMoney } from './real-money.ts';

/** Whether a bot goes on with other money: its open trades have no place in the books of that. */
export function isAnotherGame(before: StoredTrader, changes: Partial<StoredTrader>): boolean {
  const [was, is] = [settingsOf(before), settingsOf({ ...before, ...changes })];
  return was.dry_run !== is.dry_run || was.stake_currency !== is.stake_currency;
}

/** Whether a bot turns to other real money while it runs, which needs all that a start needs. */
export function goesLive(before: StoredTrader, changes: Partial<StoredTrader>): boolean {
  const after = { ...before, ...changes };
  return !!after.running && !settingsOf(after).dry_run && isAnotherGame(before, changes);
}

/** Refuses a strategy with which a bot would never trade. */
export function refuseUnready({ name, configured, buywhen }: Strategy): void {
  if (configured === false) refuse(`The strategy "${name}" is not set up yet`);
  if (!hasRules(buywhen)) refuse(NO_BUY_RULES);
}

/** Gives a bot what it begins with, or refuses to start one that could not trade. */
export function begin(
  trader: StoredTrader,
  { bots, money, displayCurrency }: { bots: Bots; money: RealMoney; displayCurrency: unknown },
): Partial<StoredTrader> {
  const { name } = trader;
  const account = bots.accountOf(trader);
  const strategy = bots.strategyOf(trader);
  const settings = settingsOf(trader);
  const { dry_run, stake_currency: currency } = settings;
  if (!account?.which) refuse(`Please choose an exchange account for "${name}" first`);
  if (!strategy) refuse(`Please choose a strategy for "${name}" first`);
  refuseUnready(strategy);
  if (!dry_run && !account.connected)
    refuse(
      `The exchange account "${account.name}" is not connected yet: add its API keys, or switch Dry-Run on`,
    );
  if (!bots.pairsOf(trader).length) refuse(`No pair at "${account.name}" can be traded with ${currency}`);

  const begun = {
    // Whoever reads of a running bot finds the settings that it goes by.
    ...settings,
    since: trader.since ?? Date.now(),
    initial_state: 'running',
    fiat_display_currency: trader.fiat_display_currency ?? String(displayCurrency ?? 'USD'),
  };
  if (dry_run) return begun;
  const funds = money.fundsFor(trader);
  if (funds) return { ...begun, ...funds };
  const isBarred = !settings.max_open_trades || !settings.tradable_balance_ratio;
  return refuse(
    isBarred
      ? `"${name}" can't buy anything while "Max Number of Open Trades" or "Tradable Balance Ratio" is 0`
      : `There is no free ${currency} at "${account.name}"`,
  );
}
