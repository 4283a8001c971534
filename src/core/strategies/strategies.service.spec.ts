import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { leave, provideApp, signIn } from '../../testing/app';
import { BackendService } from '../backend/backend.service';
import { AuthService } from '../session/auth.service';
import { StrategiesService } from './strategies.service';

const DEMO = { email: 'demo@zentaro.local', password: 'demo-Passw0rd' };

beforeEach(() => provideApp());
afterEach(leave);

it('asks for nothing without a session, and forgets everything when one ends', async () => {
  const store = TestBed.inject(StrategiesService);
  const find = vi.spyOn(TestBed.inject(BackendService).app.service('strategies'), 'find');
  const seen: unknown[] = [];
  store.strategy$.subscribe((strategy) => seen.push(strategy?._id));
  TestBed.tick();
  expect(store.strategiesQuery.fetchStatus()).toBe('idle');

  await signIn(DEMO);
  await expect.poll(() => store.strategiesList().length).toBeGreaterThan(0);
  const [{ _id }] = store.strategiesList();
  await store.getStrategyById(_id);
  const late = store.getStrategyById(_id);

  await firstValueFrom(TestBed.inject(AuthService).signOut(), { defaultValue: undefined });
  await late;
  expect(seen).toEqual([undefined, _id, undefined]);
  await expect.poll(() => store.strategies()).toBeUndefined();
  TestBed.tick();
  const replayed = vi.fn();
  store.strategies$.subscribe(replayed);
  expect(replayed).not.toHaveBeenCalled();
  expect(find).toHaveBeenCalledOnce();

  await signIn();
  await expect.poll(() => store.strategies()).toMatchObject({ total: 0 });
});
