/*
 * Adds one POST action on a strategy: a hook copies the id from the route into the data, then the
 * operation looks the strategy up among the caller's own and hands it to the given function.
 */
import errors from '@feathersjs/errors';
import type { Backend, Context } from '../core/backend.ts';
import type { Account, Data } from '../core/rights.ts';
import type { StoredStrategy } from './strategies.ts';

/** Offers something that is done with a strategy: POST `strategies/<id>/<action>`. */
export function strategyAction(
  backend: Backend,
  action: string,
  run: (strategy: StoredStrategy, data: Data) => Promise<object>,
): void {
  const path = `strategies/:id/${action}`;
  backend.operation(path, 'accounts', async ({ id, ...data }, { _id }: Account) => {
    // Keyed by the account, so the lookup and the action share one turn.
    return backend.mutex.run(_id, async () => {
      const strategy = backend.records('strategies').one(String(id), _id);
      if (!strategy) throw new errors.NotFound('There is no such strategy');
      return run(strategy, data);
    });
  });
  const nameStrategy = async ({ data, params }: Context) => {
    // Replaces an id sent in the body, so the path alone decides which strategy is meant.
    data.id = params['route']?.id;
  };
  backend.app.service(path).hooks({ before: { create: [nameStrategy] } });
}
