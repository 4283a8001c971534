/*
 * Tests the page of a hyperopt run against a store whose answers and announcements are set off by
 * hand. `openPage` replaces `getById` with promises that stay pending and `watch` with subjects,
 * then returns helpers that each wait until the page has redrawn. The tests can thus put answers,
 * patches and removals in whatever order they need and read the result from the page's text.
 */
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { OptimizationHyperoptDetailsComponent } from '../hyperopt-details/optimization-hyperopt-details.component';
import { HyperoptService } from '../../runs';
import type { HyperoptRun } from '../../records/run';
import { leave, provideApp } from '../../testing/app';
import { RunListDrawer } from '../run-list-drawer';

beforeEach(() => {
  // With "side", the toggle in the head draws no button, so it needs nothing else from the drawer.
  provideApp({ provide: RunListDrawer, useValue: { drawerMode: () => 'side' } });
});
afterEach(leave);

/** The page of a search, on runs whose answers come when the test wants them. */
function openPage() {
  const store = TestBed.inject(HyperoptService);
  // Holds the resolver of each pending request by id. Asking for the same id again replaces the
  // earlier one.
  const answers = new Map<string, (run: Partial<HyperoptRun>) => void>();
  const getById = vi
    .spyOn(store, 'getById')
    .mockImplementation((id) => new Promise((resolve) => answers.set(id, resolve as never)));
  const told = { patched: new Subject<Partial<HyperoptRun>>(), removed: new Subject<Partial<HyperoptRun>>() };
  // Has to be in place before the component is created, because `RunPage` subscribes in its
  // constructor.
  vi.spyOn(store, 'watch').mockImplementation((event) => told[event as keyof typeof told] as never);
  const fixture = TestBed.createComponent(OptimizationHyperoptDetailsComponent);
  const page: HTMLElement = fixture.nativeElement;
  const settle = async () => {
    // The timer lets settled promises run their callbacks first; the tick then runs effects, and
    // the last step draws what they changed.
    await new Promise((resolve) => setTimeout(resolve));
    TestBed.tick();
    fixture.detectChanges();
  };
  return {
    getById,
    text: () => page.textContent,
    open: async (id: string) => {
      fixture.componentRef.setInput('hyperoptId', id);
      await settle();
    },
    answer: async (id: string, run: Partial<HyperoptRun>) => {
      // The id must have been asked for before, or there is no resolver to call.
      answers.get(id)!({ _id: id, ...run });
      await settle();
    },
    announce: async (run: Partial<HyperoptRun>, event: keyof typeof told = 'patched') => {
      told[event].next(run);
      await settle();
    },
  };
}

it('shows the run that was opened last, whichever answer comes last', async () => {
  const page = openPage();
  await page.open('a');
  await page.open('b');
  await page.answer('b', { strategyName: 'Second', status: 'FAILED' });
  // The late answer is dropped because `load` compares its id with the one now open.
  await page.answer('a', { strategyName: 'First', status: 'FAILED' });
  expect(page.text()).toContain('Second');
  expect(page.text()).not.toContain('First');
});

it('follows its own run alone, and keeps what an announcement leaves out', async () => {
  const page = openPage();
  await page.open('a');
  await page.answer('a', { strategyName: 'Dip buyer', status: 'RUNNABLE' });
  expect(page.text()).toContain('Hyperopt Execution In Progress');
  await page.announce({ _id: 'b', status: 'FAILED' });
  // The patch has no strategy name, so "Dip buyer" must survive the merge; 42.25 is shown as
  // 42.3%.
  await page.announce({ _id: 'a', status: 'RUNNING', progress: 42.25 });
  expect(page.text()).toMatch(/Dip buyer.*RUNNING.*42\.3%/s);
  await page.announce({ _id: 'a', status: 'FAILED', results: { error: 'No candles' } });
  expect(page.text()).toMatch(/Execution FAILED.*No candles/s);
});

it('tells that its run was deleted elsewhere, which would seem to go on for ever', async () => {
  const page = openPage();
  await page.open('a');
  await page.answer('a', { strategyName: 'Dip buyer', status: 'RUNNING' });
  // Another run's removal comes first, to prove that it leaves this page alone.
  await page.announce({ _id: 'b' }, 'removed');
  expect(page.text()).toContain('RUNNING');
  await page.announce({ _id: 'a' }, 'removed');
  expect(page.text()).toContain('Hyperopt not found');
  expect(page.text()).not.toContain('RUNNING');
});

it('never asks for ids of made-up data', async () => {
  const page = openPage();
  // The first two match by their prefix, the third by its underscores and final digits.
  for (const id of ['hyperopt_1', 'backtest_x', 'run_a_12']) {
    await page.open(id);
    expect(page.text()).toContain('Invalid hyperopt ID format. This appears to be mock data.');
  }
  expect(page.getById).not.toHaveBeenCalled();
});
