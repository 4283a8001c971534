/*
 * Checks when the comparisons are requested and when a kept answer is used instead. The first test
 * calls the service directly; the second goes through a small component whose slug changes. HTTP
 * is simulated, so each test decides when a request fails or succeeds.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component, ErrorHandler, input, makeStateKey, TransferState } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { CompetitorComparisonsService, injectComparisons } from './competitor-comparisons.service';

// Three calls need two requests: the first fails, the second is answered, and the third is served
// from the transfer state.
it('asks for the comparisons until they are there, and never again', () => {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
  const http = TestBed.inject(HttpTestingController);
  const service = TestBed.inject(CompetitorComparisonsService);
  const answers: unknown[] = [];
  const ask = () =>
    service.getAll().subscribe({ next: (all) => answers.push(all), error: () => answers.push('failed') });
  // Fails unless exactly one matching request is open, and takes that request out of the open
  // ones.
  const request = () => http.expectOne('/assets/data/competitor-comparisons.json');

  ask();
  request().error(new ProgressEvent('error'));
  ask();
  // An empty object is enough as an answer: it is truthy, so the service counts it as known.
  request().flush({});
  ask();
  // Proves that the third call sent nothing.
  http.verify();
  expect(answers).toEqual(['failed', {}, {}]);
  // What the browser finds after the site's server has read them.
  expect(TestBed.inject(TransferState).get(makeStateKey('competitor-comparisons'), null)).toEqual({});
});

/**
 * The smallest page that passes its slug as the address; it shows the slug only once the
 * comparisons are there.
 */
@Component({ template: '{{ comparisons() ? slug() : "nothing yet" }}' })
class ComparisonPage {
  readonly slug = input.required<string>();
  protected readonly comparisons = injectComparisons(this.slug);
}

it('an open page that could not read them tries again at the next address', () => {
  // The failure is handed to the ErrorHandler, so a silent one keeps the expected error from
  // failing the test.
  const errors = { provide: ErrorHandler, useValue: { handleError: () => undefined } };
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting(), errors] });
  const http = TestBed.inject(HttpTestingController);
  const page = TestBed.createComponent(ComparisonPage);
  const show = (slug: string) => {
    // The required input has to be set before the first change detection, which also runs the
    // effect that sends the request.
    page.componentRef.setInput('slug', slug);
    page.detectChanges();
  };
  const answer = () => http.expectOne('/assets/data/competitor-comparisons.json');

  show('pionex');
  answer().error(new ProgressEvent('error'));
  // The new slug alone starts the second request.
  show('bitsgap');
  expect(page.nativeElement.textContent).toBe('nothing yet');
  answer().flush({});
  page.detectChanges();
  expect(page.nativeElement.textContent).toBe('bitsgap');
  // The comparisons are there by now, so this change of slug must send nothing.
  show('shrimpy');
  http.verify();
});
