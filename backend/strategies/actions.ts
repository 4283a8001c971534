import errors from '@feathersjs/errors';
import type { Backend, Context, KeptService } from '../core/backend.ts';
import type { Account, Data } from '../core/rights.ts';
import type { Runs } from '../runs/runs.ts';
import type { StoredStrategy } from './strategies.ts';
import type { StoredTrader } from '../traders/traders.ts';

const DAY = 24 * 60 * 60 * 1000;

interface Areas {
  strategies: KeptService<StoredStrategy>;
  traders: KeptService<StoredTrader>;
  runs: Pick<Runs, 'start'>;
}

/** What a strategy's address offers besides the record: POST `strategies/<id>/deploy` and `/hyperopt`. */
export function strategyActions(backend: Backend, { strategies, traders, runs }: Areas): void {
  offer('deploy', async ({ _id: strategyId, userId, name, configured }, { traderId }) => {
    if (!configured) throw new errors.BadRequest(`"${name}" is not set up yet`);
    if (!traders.one(String(traderId), userId)) throw new errors.NotFound('There is no such trader');
    await traders.patch(String(traderId), { strategyId });
    return { strategyId, traderId };
  });

  offer('hyperopt', async ({ _id: strategyId, userId, name }) => {
    const trader = [...traders.all(userId)].find((one) => one.strategyId === strategyId);
    if (!trader) throw new errors.BadRequest(`No trader uses "${name}" yet`);
    const { _id: traderId, exchangeId } = trader;
    const end = Date.now();
    return runs.start('hyperopt', userId, { strategyId, traderId, exchangeId, start: end - 30 * DAY, end });
  });

  function offer(action: string, run: (strategy: StoredStrategy, data: Data) => Promise<object>): void {
    const path = `strategies/:id/${action}`;
    backend.operation(path, 'accounts', async ({ id, ...data }, { _id }: Account) => {
      const strategy = strategies.one(String(id), _id);
      if (!strategy) throw new errors.NotFound('There is no such strategy');
      return run(strategy, data);
    });
    const nameStrategy = async ({ data, params }: Context) => {
      data.id = params['route']?.id;
    };
    backend.app.service(path).hooks({ before: { create: [nameStrategy] } });
  }
}
