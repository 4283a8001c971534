/*
 * Drives four list components through the same failure: the data stays pending, then its source
 * fails, and the page is read before and after. While pending, placeholders must stand and no
 * number may begin with zero; after the failure the placeholders must go and some text must
 * remain. Rows that name a file fail through the HTTP mock, while the indicators fail through a
 * promise that the strategies stub hands out.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { ErrorHandler, type Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { NEVER } from 'rxjs';
import { StrategiesService } from '../../core/strategies/strategies.service';
import { SitePageComponent } from '../page/site-page.component';
import { CoinListComponent } from './coins/coin-list.component';
import { CountryListComponent } from './countries/country-list.component';
import { GlossaryListComponent } from './glossary/glossary-list.component';
import { HomeIndicatorsComponent } from './indicators/home-indicators.component';

// The third entry is optional; without it the pattern /./ accepts any visible text.
it.each<[string, Type<unknown>, RegExp?]>([
  ['coins-seo', CoinListComponent, /Choose from 0\+ coins/],
  ['countries-seo', CountryListComponent],
  ['en', GlossaryListComponent, /0 terms and counting\.\s*No terms found matching your search\./],
  ['', HomeIndicatorsComponent],
])('a list that can not be read stops promising its records: %s', async (file, list, message = /./) => {
  let refuse: ((reason: Error) => void) | undefined;
  // Keeps the reject function of the newest promise, so that the test decides when the request
  // fails; it stays undefined if nobody asked.
  const getIndicators = () => new Promise((_, reject) => (refuse = reject));
  TestBed.configureTestingModule({
    providers: [
      provideRouter([]),
      provideHttpClient(),
      provideHttpClientTesting(),
      { provide: ErrorHandler, useValue: { handleError: () => undefined } },
      { provide: StrategiesService, useValue: { indicators$: NEVER, getIndicators } },
    ],
  });
  // The frame of the page is reduced to its projected content, so its own parts can't add text or
  // placeholders to what is counted.
  TestBed.overrideComponent(SitePageComponent, { set: { template: '<ng-content />', imports: [] } });
  const page = TestBed.createComponent(list);
  const element: HTMLElement = page.nativeElement;
  page.detectChanges();
  expect(element.querySelectorAll('.skeleton').length).toBeGreaterThan(0);
  // Catches "0 terms" or "0+ coins" while loading, but not "10", whose zero has no word boundary
  // before it.
  expect(element.textContent).not.toMatch(/\b0/);

  if (file) {
    const asked = TestBed.inject(HttpTestingController).match(({ url }) => url.endsWith(`/${file}.json`));
    asked[0].error(new ProgressEvent('error'));
  }
  refuse?.(new Error('Too busy'));
  // Polled, since the rejection reaches the component only in later microtasks.
  await expect.poll(() => element.querySelectorAll('.skeleton').length).toBe(0);
  expect(element.textContent).toMatch(message);
});
