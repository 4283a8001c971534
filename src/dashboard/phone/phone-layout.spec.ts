/*
 * Draws the phone layout for a user who has just signed in and reads it as plain text. One case
 * checks that a tab claims nothing before its data is there, the other that a failed load offers
 * another try. Both go through `text()`, which runs change detection before it reads, so that
 * polling sees what has changed since.
 */
import { TestBed } from '@angular/core/testing';
import { BackendService } from '../../core/backend/backend.service';
import { MediaWatcherService } from '../../kit/media/media-watcher.service';
import { leave, provideApp, signIn } from '../../testing/app';
import { DashboardPage } from '../dashboard-page';
import { DashboardPanels } from '../panels/dashboard-panels';
import { RecordNames } from '../panels/record-names';
import { PhoneLayoutComponent } from './phone-layout.component';

beforeEach(() => provideApp(DashboardPage, DashboardPanels, RecordNames));
afterEach(leave);

it.each([
  ['trades', 'NO OPEN TRADES'],
  ['insights', 'NO INSIGHTS YET'],
] as const)('says only what it knows: the page "%s" of a new user', async (tab, nothing) => {
  await signIn();
  TestBed.inject(DashboardPage).mobileActiveTab.set(tab);
  const layout = TestBed.createComponent(PhoneLayoutComponent);
  const text = () => {
    layout.detectChanges();
    return layout.nativeElement.textContent as string;
  };
  // No await stands between drawing the layout and this read, so no answer can come in meanwhile.
  // Any digit or "NO ..." message would be a claim made too early.
  expect(text()).not.toMatch(/\d|NO [A-Z]/);
  await expect.poll(text).toContain('$0.00');
  expect(text()).toContain(nothing);
});

it('gives no all-clear while nobody knows what the copilot has to say', async () => {
  await signIn();
  vi.spyOn(TestBed.inject(MediaWatcherService), 'matches').mockReturnValue(false);
  const concerns = TestBed.inject(BackendService).app.service('copilot/concerns');
  // Only the first call fails. The spy then falls back to the real method, which is what the click
  // on "Try again" reaches. It has to be in place before the layout is drawn.
  vi.spyOn(concerns, 'find').mockRejectedValueOnce(new Error('Not now'));
  TestBed.inject(DashboardPage).mobileActiveTab.set('copilot');
  const layout = TestBed.createComponent(PhoneLayoutComponent);
  const text = () => {
    layout.detectChanges();
    return layout.nativeElement.textContent as string;
  };
  await expect.poll(text).toContain('The concerns could not be loaded');
  expect(text()).not.toContain('ALL CLEAR');
  const buttons: HTMLButtonElement[] = [...layout.nativeElement.querySelectorAll('phone-copilot button')];
  buttons.find(({ textContent }) => textContent.includes('Try again'))!.click();
  await expect.poll(text).toContain('ALL CLEAR');
});
