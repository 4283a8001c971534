import type { Backend } from '../core/backend.ts';
import type { Collection, Stored } from '../core/collection.ts';
import { randomId } from '../core/ids.ts';
import type { Account } from '../core/rights.ts';
import { INDICATORS } from '../simulation/indicators.ts';

interface Strategy extends Stored {
  name: string;
  configured: boolean;
}

export function strategies(backend: Backend, users: Collection<Account>): void {
  // The public pages list them too, and nobody wants them page by page.
  backend.answer('strategies/indicators', 'visitors', () => INDICATORS);

  const kept = backend.collection<Strategy>('strategies', { readers: 'owner', newId: randomId });
  kept.fill(() =>
    [...users.all()].flatMap(({ _id: userId }) =>
      ['Momentum breakout 4h', 'RSI dip buyer', 'Bollinger mean reversion'].map((name) => ({
        userId,
        name,
        configured: true,
      })),
    ),
  );
}
