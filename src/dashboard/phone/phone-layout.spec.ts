import { TestBed } from '@angular/core/testing';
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
  expect(text()).not.toMatch(/\d|NO [A-Z]/);
  await expect.poll(text).toContain('$0.00');
  expect(text()).toContain(nothing);
});
