import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { makeStateKey, TransferState } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { CompetitorComparisonsService } from './competitor-comparisons.service';

it('asks for the comparisons until they are there, and never again', () => {
  TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
  const http = TestBed.inject(HttpTestingController);
  const service = TestBed.inject(CompetitorComparisonsService);
  const answers: unknown[] = [];
  const ask = () =>
    service.getAll().subscribe({ next: (all) => answers.push(all), error: () => answers.push('failed') });
  const request = () => http.expectOne('/assets/data/competitor-comparisons.json');

  ask();
  request().error(new ProgressEvent('error'));
  ask();
  request().flush({});
  ask();
  http.verify();
  expect(answers).toEqual(['failed', {}, {}]);
  // What the browser finds after the site's server has read them.
  expect(TestBed.inject(TransferState).get(makeStateKey('competitor-comparisons'), null)).toEqual({});
});
