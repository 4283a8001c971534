import errors from '@feathersjs/errors';
import type { Trader } from '../../../src/traders/trader.record.ts';
import type { Backend, Context, KeptService } from '../../core/backend.ts';
import type { Account } from '../../core/rights.ts';
import type { StoredStrategy } from '../strategies.ts';

const DAY = 24 * 60 * 60 * 1000;

/** What a strategy's address offers besides the record: POST `strategies/<id>/deploy` and `/hyperopt`. */
export function strategyActions(
  backend: Backend,
  strategies: KeptService<StoredStrategy>,
  tradersOf: (strategy: StoredStrategy) => Trader[],
): void {
  function offer(
    action: string,
    run: (strategy: StoredStrategy, data: Record<string, unknown>) => Promise<object>,
  ): void {
    const path = `strategies/:id/${action}`;
    backend.operation(path, 'accounts', async ({ id, ...data }, { _id }: Account) => {
      const strategy = strategies.one(String(id), _id);
      if (!strategy) throw new errors.NotFound('There is no such strategy');
      return run(strategy, data);
    });
    backend.app.service(path).hooks({
      before: {
        create: [
          async ({ data, params }: Context) => {
            Object.assign(data, { id: params['route']?.id });
          },
        ],
      },
    });
  }

  offer('deploy', async ({ _id: strategyId, userId, name, configured }, { traderId }) => {
    const traders = backend.app.services['traders'] as KeptService<Trader & { userId: string }> | undefined;
    if (!configured) throw new errors.BadRequest(`"${name}" is not set up yet`);
    if (!traders?.one(String(traderId), userId)) throw new errors.NotFound('There is no such trader');
    await traders.patch(String(traderId), { strategyId });
    return { strategyId, traderId };
  });

  offer('hyperopt', async (strategy) => {
    const [trader] = tradersOf(strategy);
    if (!trader?.exchangeId) throw new errors.BadRequest(`No trader uses "${strategy.name}" yet`);
    const { _id: traderId, exchangeId } = trader;
    const now = Date.now();
    const run = {
      ...{ userId: strategy.userId, strategyId: strategy._id, traderId, exchangeId },
      ...{ epochs: 100, function: 'SharpeHyperOptLoss', overrides: {}, options: {} },
      ...{ start: new Date(now - 30 * DAY).toISOString(), end: new Date(now).toISOString() },
    };
    return backend.app.service('strategies/hyperopt').create(run);
  });
}
