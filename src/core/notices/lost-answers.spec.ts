import { TestBed } from '@angular/core/testing';
import { Unavailable } from '@feathersjs/errors';
import { firstValueFrom } from 'rxjs';
import { AdvisorService } from '../../advisor/advisor.service';
import { openTradesOf } from '../../records/trader';
import { leave, provideApp, signIn } from '../../testing/app';
import { SnackBarService } from '../appearance/snack-bar.service';
import { BackendService } from '../backend/backend.service';
import { UNREACHABLE } from '../backend/failure';
import { ExchangesService } from '../exchanges/exchanges.service';
import { StrategiesService } from '../strategies/strategies.service';
import { TradersService } from '../traders/traders.service';

const DEMO = { email: 'demo@zentaro.local', password: 'demo-Passw0rd' };

let told: string[];
beforeEach(() => {
  provideApp();
  told = [];
  const bar = TestBed.inject(SnackBarService);
  const open = bar.open.bind(bar);
  vi.spyOn(bar, 'open').mockImplementation(
    (message, ...look) => (told.push(message), open(message, ...look)),
  );
});
afterEach(() => {
  leave();
  vi.restoreAllMocks();
});

const traders = () => TestBed.inject(TradersService);
const strategies = () => TestBed.inject(StrategiesService);
const accounts = () => TestBed.inject(ExchangesService);

/** The answer to what is created next there gets lost. */
function lose(path: string): void {
  const service = TestBed.inject(BackendService).app.service(path);
  const create = service.create.bind(service);
  vi.spyOn(service, 'create').mockImplementationOnce(async (data) => {
    await create(data).catch(() => undefined);
    throw Object.assign(new Unavailable(UNREACHABLE), { sent: true });
  });
}

/** The next write over REST brings no answer; what happens to it is up to the test. */
function loseOverRest(fate: (send: () => Promise<unknown>) => Promise<unknown>): void {
  const { fetch } = globalThis;
  vi.spyOn(globalThis, 'fetch').mockImplementationOnce(async (...request) => {
    await fate(() => fetch(...request));
    throw new TypeError('Failed to fetch');
  });
}

it('finds a trade sold though the trader could not say so', async () => {
  await signIn(DEMO);
  const busy = () =>
    traders()
      .tradersList()
      .find((trader) => trader.running && openTradesOf(trader).length);
  await expect.poll(busy).toBeTruthy();
  const trader = busy()!;
  lose('traders/pods/api');
  await traders().forceSell(trader._id, openTradesOf(trader)[0].trade_id!);
  expect(told).toEqual([expect.stringContaining('may have been sold')]);
  await expect(traders().forceSell(trader._id, -1)).rejects.toMatchObject({ code: 400 });
});

it('says that a trader goes on when the way to stop it broke', async () => {
  await signIn(DEMO);
  const atWork = () =>
    traders()
      .tradersList()
      .find(({ running }) => running);
  await expect.poll(atWork).toBeTruthy();
  loseOverRest(async () => undefined);
  await expect(traders().switchTrader(atWork()!._id, false)).rejects.toThrow('is still running');
  expect(told).toEqual([expect.stringContaining('may be running')]);
});

it('finds the research that a lost answer was about', async () => {
  await signIn();
  const advisor = TestBed.inject(AdvisorService);
  lose('advisor');
  const { type, content } = await advisor.sendMessage({ message: 'Is ETH cheap? ' });
  expect([type, content]).toEqual(['assistant_response', expect.stringContaining('Is ETH cheap?')]);
  expect(told).toEqual([expect.stringContaining('may have started'), 'Your research has started']);
  expect(await advisor.loadAdvisors()).toHaveLength(1);
});

it.each([
  {
    kind: 'traders',
    add: () => traders().createTrader(),
    rename: (id: string, name: string) => traders().changeTrader(id, () => ({ name })),
    other: { max_open_trades: 3 },
  },
  {
    kind: 'strategies',
    add: () => strategies().createStrategy(),
    rename: (id: string, name: string) => strategies().changeStrategy(id, () => ({ name })),
    other: { max_open_trades: 3 },
  },
  {
    kind: 'exchanges',
    add: () => accounts().createExchange(),
    rename: (id: string, name: string) => accounts().changeExchange(id, () => ({ name })),
    other: { blacklist: ['BTC/USDT'] },
  },
])('tells whether changes of $kind were saved when the answer got lost', async (sample) => {
  const { kind, add, rename, other } = sample;
  await signIn();
  const { _id } = await firstValueFrom<{ _id: string }>(add());
  loseOverRest((send) => send());
  expect(await rename(_id, 'Arrived ')).toMatchObject({ _id, name: expect.stringMatching(/^Arrived/) });

  const elsewhere = TestBed.inject(BackendService).app.service(kind);
  loseOverRest(() => elsewhere.patch(_id, other));
  await expect(rename(_id, 'Lost')).rejects.toThrow('were not saved');
  const unknown = expect.stringContaining('may have been saved');
  expect(told).toEqual([unknown, 'Your changes have been saved', unknown]);
});
