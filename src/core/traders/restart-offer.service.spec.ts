/*
 * Follows a confirmed restart through stubs that note each call in order. The traders cover three
 * cases: one whose start fails, one that is paused and one that doesn't run.
 */
import { TestBed } from '@angular/core/testing';
import { ConfirmationService } from '../../kit/confirmation/confirmation.service';
import type { Trader } from '../../records/trader';
import { SnackBarService } from '../appearance/snack-bar.service';
import { RestartOffer } from './restart-offer.service';
import { TradersService } from './traders.service';

it('lets no trader stand still while another one starts, which would take its money, keeps it paused, and names what has failed', async () => {
  const steps: string[] = [];
  const switchTrader = async (id: string, running: boolean) => {
    // The step is noted only after a timer, so a restart that didn't wait for each call would show
    // up as a different order.
    await new Promise((resolve) => setTimeout(resolve));
    steps.push(`${running ? 'start' : 'stop'} ${id}`);
    if (id === 'a' && running) throw new Error('Not today');
  };
  const tradingStop = async (id: string) => steps.push(`pause ${id}`);
  const open = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      { provide: ConfirmationService, useValue: { ask: async () => true } },
      { provide: SnackBarService, useValue: { open } },
      { provide: TradersService, useValue: { switchTrader, tradingStop } },
    ],
  });
  const traders = ['a', 'b', 'c'].map((id) => ({
    _id: id,
    name: `Trader ${id}`,
    running: id !== 'c',
    paused: id === 'b',
  }));
  await TestBed.inject(RestartOffer).offer({ traders: traders as Trader[] } as never);
  // The failed start of a doesn't keep b from its turn, b is paused again only once it has
  // started, and c, which wasn't running, is left alone.
  expect(steps).toEqual(['stop a', 'start a', 'stop b', 'start b', 'pause b']);
  expect(open.mock.calls[0]![0]).toBe('Please check Trader a: the restart has failed');
});
