/*
 * Tests how a page gets its record from a data file, with two small components in place of real
 * pages and a mocked HTTP back end. `openPage` creates one and drives it through its `slug`; each
 * test then answers or fails the request by hand and looks at the text or at the navigation. The
 * two components differ in whether a failed read makes them leave.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component, ErrorHandler, input, type Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { injectSiteRecord } from './site-data.service';

@Component({ template: '{{ coin() ?? "nothing yet" }}' })
class CoinPage {
  readonly slug = input.required<string>();
  readonly coin = injectSiteRecord<string>('coins', this.slug, { missing: '/coins' });
}

@Component({ template: '' })
class DetailPage {
  readonly slug = input.required<string>();
  readonly coin = injectSiteRecord<string>('coins', this.slug, { missing: '/coins', leaveOnFailure: true });
}

/**
 * Change detection runs the effects that send the request, so it must follow each new slug. `text`
 * runs it again to draw what has arrived since.
 */
function openPage(slug: string, kind: Type<CoinPage | DetailPage> = CoinPage) {
  const page = TestBed.createComponent(kind);
  const show = (next: string) => {
    page.componentRef.setInput('slug', next);
    page.detectChanges();
  };
  show(slug);
  return {
    show,
    close: () => page.destroy(),
    text: () => (page.detectChanges(), page.nativeElement.textContent),
  };
}

const FILE = '/assets/data/coins.json';
let http: HttpTestingController;
beforeEach(() => {
  const errors = { handleError: vi.fn() };
  TestBed.configureTestingModule({
    providers: [
      provideRouter([{ path: '**', component: CoinPage }]),
      provideHttpClient(),
      provideHttpClientTesting(),
      { provide: ErrorHandler, useValue: errors },
    ],
  });
  http = TestBed.inject(HttpTestingController);
});

it('reads a file once a visit, and shows each address its own record', () => {
  const page = openPage('bitcoin');
  expect(page.text()).toBe('nothing yet');
  http.expectOne(FILE).flush({ bitcoin: 'Bitcoin', ethereum: 'Ethereum' });
  expect(page.text()).toBe('Bitcoin');
  page.show('ethereum');
  expect(page.text()).toBe('Ethereum');
  // A second page shares the file already read. `verify` would fail if it had sent a request of
  // its own.
  expect(openPage('ethereum').text()).toBe('Ethereum');
  http.verify();
});

// Every object inherits "constructor", so a plain lookup would find something there; only the
// record's own keys may count.
it.each(['nocoin', 'constructor'])('leaves for the list when there is no %s', (slug) => {
  const navigate = vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
  const page = openPage(slug);
  http.expectOne(FILE).flush({ bitcoin: 'Bitcoin' });
  expect(page.text()).toBe('nothing yet');
  expect(navigate).toHaveBeenCalledWith('/coins');
});

it('tries again for the next address after a failure', () => {
  const page = openPage('bitcoin');
  http.expectOne(FILE).error(new ProgressEvent('error'));
  expect(page.text()).toBe('nothing yet');
  // The new slug runs the reading effect again, and since a failed answer is not kept, a second
  // request goes out.
  page.show('ethereum');
  http.expectOne(FILE).flush({ ethereum: 'Ethereum' });
  expect(page.text()).toBe('Ethereum');
});

it('leaves details for the list when their file can not be read, unless the visitor has gone first', () => {
  const navigate = vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
  // Closing ends the page's subscription but not the shared request, so it can still be failed
  // below, with nobody left to navigate.
  openPage('bitcoin', DetailPage).close();
  http.expectOne(FILE).error(new ProgressEvent('error'));
  expect(navigate).not.toHaveBeenCalled();
  openPage('bitcoin', DetailPage);
  http.expectOne(FILE).error(new ProgressEvent('error'));
  expect(navigate).toHaveBeenCalledWith('/coins');
});
