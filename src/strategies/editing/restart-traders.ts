import { firstValueFrom } from 'rxjs';
import type { TradersService } from '../../core/traders/traders.service';
import type { Trader } from '../../records/trader';

/** Stops and starts the traders that run. Resolves with the names of those for which this failed. */
export async function restartTraders(store: TradersService, traders: readonly Trader[]): Promise<string[]> {
  const restarts = traders
    .filter(({ running }) => running)
    .map(async ({ _id, name }) => {
      try {
        await firstValueFrom(store.updateTrader(_id, { running: false }));
        await firstValueFrom(store.updateTrader(_id, { running: true }));
        return '';
      } catch {
        return name;
      }
    });
  return (await Promise.all(restarts)).filter((name) => !!name);
}
