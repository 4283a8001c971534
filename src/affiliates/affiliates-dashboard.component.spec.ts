/*
 * Opens the partner area over a back end that refuses one path, and checks that what is unknown is
 * not shown as empty. Both tests get the page from openArea, which returns once the offer to try
 * again has appeared.
 */
import { TestBed } from '@angular/core/testing';
import { NEVER } from 'rxjs';
import { QueryService } from '../core/backend/query.service';
import { provideApp } from '../testing/app';
import { AffiliatesDashboardComponent } from './affiliates-dashboard.component';

const PROFILE = { _id: 'ann', referralCode: 'ANN' };

/** Opens the area of a partner, while the back end refuses to read some paths. */
async function openArea(broken: string) {
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  vi.spyOn(console, 'log').mockImplementation(() => undefined);
  // Being async, it turns the throw into a rejected promise, as a failed request would be.
  const find = async (path: string) => {
    if (path === broken) throw new Error('Refused');
    return path === 'affiliates' ? [PROFILE] : [];
  };
  const service = (path: string) => ({ find: () => find(path) });
  provideApp({
    provide: QueryService,
    useValue: { service, on: () => NEVER, watchReconnection: () => NEVER },
  });
  const fixture = TestBed.createComponent(AffiliatesDashboardComponent);
  const page: HTMLElement = fixture.nativeElement;
  await expect.poll(() => page.textContent).toContain('Try again');
  return page;
}

it('shows what could not be read as unknown, and what is nothing as nothing', async () => {
  // Must equal the requested path letter for letter, or nothing would be refused.
  const page = await openArea('affiliates/comissions');
  const tiles = Array.from(page.querySelectorAll('[statTile]'), (tile) => [
    tile.querySelector('dt')!.textContent.trim(),
    tile.querySelector('dd')!.textContent.trim(),
  ]);
  // A dash stands for earnings that could not be read, 0 for a list that was read and is empty.
  expect(Object.fromEntries(tiles)).toMatchObject({ 'Total Earnings': '—', Signups: '0' });
});

it('asks nobody to join whose profile could not be read', async () => {
  const page = await openArea('affiliates');
  expect(page.textContent).not.toContain('Become an Affiliate');
});
