import errors from '@feathersjs/errors';
import type { NextFunction } from '@feathersjs/feathers';
import type { Backend, Context } from '../core/backend.ts';
import { refuse } from '../core/reading.ts';
import type { StoredTrader } from './bots/bots.ts';

/** Refuses to change what a bot's open trades hang on: nobody would look after the money in them any more. */
export function refuseWhileInvested(backend: Backend, trader: StoredTrader): void {
  const open = investedIn(backend, trader);
  if (!open) return;
  const way = `${trader.running ? '' : 'start the trader again and '}sell ${open.them} on the dashboard first`;
  throw new errors.Conflict(`"${trader.name}": ${open.text} Please ${way}.`);
}

/** What of a bot's real money stands in open trades, in words. */
export function investedIn(
  backend: Backend,
  { _id: traderId, userId }: StoredTrader,
): { text: string; them: string } | undefined {
  const { length } = backend.records('trades').where({ traderId, is_open: true, dry_run: false }, userId);
  if (!length) return undefined;
  if (length === 1) return { text: '1 trade with real money is still open.', them: 'it' };
  return { text: `${length} trades with real money are still open.`, them: 'them' };
}

/**
 * Accounts and strategies can't be deleted while a bot needs them: one that runs, or whose trades with real money
 * are open. Bots that stand still lose them, and can choose others.
 */
export function protectWhatBotsUse(backend: Backend): void {
  const traders = backend.records('traders');
  const trades = backend.records('trades');
  for (const [path, field] of [
    ['exchanges', 'exchangeId'],
    ['strategies', 'strategyId'],
  ] as const) {
    const records = backend.records(path);
    const release = async ({ id, params }: Context, next: NextFunction) => {
      if (params.provider && id === null) refuse('Please delete one at a time');
      const record = records.one(id as string, params['scope']);
      if (!record) return next();
      const bots = traders.where({ [field]: record._id }, record.userId);
      const running = bots.filter((bot) => bot.running).map(({ name }) => `"${name}"`);
      if (running.length) {
        throw new errors.Conflict(`"${record.name}" is in use. Please stop ${running.join(' and ')} first.`);
      }
      const real = { is_open: true, dry_run: false };
      const invested = new Set(trades.where(real, record.userId).map(({ traderId }) => traderId));
      for (const bot of bots) if (invested.has(bot._id)) refuseWhileInvested(backend, bot);
      // First, so that none is left with what doesn't exist any more, should the server end in between.
      for (const { _id } of bots) await traders.patch(_id, { [field]: '' });
      await next();
    };
    records.hooks({ around: { remove: [release] } });
  }
}
