import { inject, Injector, Service } from '@angular/core';
import { ConfirmationService } from '../../kit/confirmation/confirmation.service';
import type { Strategy } from '../../records/strategy';
import type { Trader } from '../../records/trader';
import { SnackBarService } from '../appearance/snack-bar.service';
import { TradersService } from './traders.service';

/** After a strategy has changed: its traders go on with the former one until they are started again. */
@Service()
export class RestartOffer {
  private readonly injector = inject(Injector);
  private readonly questions = inject(ConfirmationService);
  private readonly notices = inject(SnackBarService);

  /** `which` words the strategy, as markup. */
  async offer({ traders = [] }: Strategy, which = 'this strategy'): Promise<void> {
    const confirmed = await this.questions.ask({
      title: 'Restart traders',
      message: `Would you like to restart all traders running with ${which}?`,
      icon: { name: 'heroicons_outline:exclamation-triangle', tone: 'warning' },
      confirm: { label: 'Yes, please' },
      cancel: { label: 'No, thanks' },
    });
    if (!confirmed) return;
    // Only now: this store goes on loading all traders as soon as it exists.
    const failed = await restartTraders(this.injector.get(TradersService), traders);
    if (failed.length) {
      this.notices.open(
        `Please check ${failed.join(', ')}: the restart has failed`,
        'Ok',
        'right',
        'bottom',
        'snack-error',
      );
    }
  }
}

/**
 * Stops and starts the traders that run, one after the other: at a shared exchange account, whoever starts takes what those
 * leave that stand still. Those that are paused stay so. Resolves with the names of those for which this failed.
 */
async function restartTraders(store: TradersService, traders: readonly Trader[]): Promise<string[]> {
  const failed: string[] = [];
  for (const { _id, name, paused } of traders.filter(({ running }) => running)) {
    try {
      await store.switchTrader(_id, false);
      await store.switchTrader(_id, true);
      if (paused) await store.tradingStop(_id);
    } catch {
      failed.push(name);
    }
  }
  return failed;
}
