/*
 * Checks how failures are put into words and which notice may replace another. Errors from REST,
 * from the socket and from calls without an answer go through the same function, which has to give
 * one kind of reason for them. The other tests use the real snack bar and a real connection.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { BadRequest, Unavailable } from '@feathersjs/errors';
import { leave, provideApp } from '../../testing/app';
import { SnackBarService } from '../appearance/snack-bar.service';
import { BackendService } from '../backend/backend.service';
import { reasonOf, UNREACHABLE } from '../backend/failure';
import { NoticesService } from './notices.service';

/**
 * What the back end says of a refusal; it has to come out the same from a REST body and from a
 * socket error.
 */
const record = { name: 'BadRequest', code: 400, message: 'Too many pairs' };

it.each([
  { of: 'a refusal over REST', error: new HttpErrorResponse({ status: 400, error: record }), says: record },
  { of: 'a refusal at the socket', error: new BadRequest('Too many pairs'), says: record },
  {
    of: 'a request without an answer',
    error: new HttpErrorResponse({ status: 0, error: new TypeError('Failed to fetch') }),
    says: { message: UNREACHABLE },
  },
  {
    of: 'a proxy that finds no service',
    error: new HttpErrorResponse({ status: 502, error: '<h1>Bad gateway</h1>' }),
    says: { message: UNREACHABLE },
  },
  { of: 'a call that was never sent', error: new Unavailable(UNREACHABLE), says: { message: UNREACHABLE } },
  { of: 'nothing', error: undefined, says: { message: 'Something went wrong' } },
])('gives the reason of $of', ({ error, says }) => {
  expect(reasonOf(error)).toMatchObject(says);
});

it('leaves an answer to the user where it is when there is other news', async () => {
  provideApp();
  const bar = TestBed.inject(SnackBarService);
  const shown = () => document.querySelector('mat-snack-bar-container')?.textContent?.trim();

  await bar.mention('Reconnecting...');
  await expect.poll(shown).toBe('Reconnecting...');
  TestBed.inject(NoticesService).failed('The pair could not be added', new Error('Not traded here'));
  await expect.poll(shown).toBe('The pair could not be added. Not traded here');
  // A mention gives way to an answer that still stands: it shows nothing and resolves with
  // undefined.
  expect(await bar.mention('Reconnecting...')).toBeUndefined();
  expect(shown()).toBe('The pair could not be added. Not traded here');

  (await bar.open('Saved', '', '', '', '', 1)).dismiss();
  // The bar takes a moment to become free after the dismissal, so the mention is tried until it
  // gets a notice.
  await expect.poll(async () => !!(await bar.mention('Connected', 1500))).toBe(true);
  leave();
});

it('says the same of a call whose connection breaks before the answer', async () => {
  provideApp();
  const { app } = TestBed.inject(BackendService);
  await app.service('version').find(); // the connection is there
  // Cuts the connection in the moment the next call goes out, so no answer can come. Unlike a call
  // that was never sent, this one must carry the mark.
  app.io.onAnyOutgoing(() => app.io.disconnect());
  await expect(app.service('version').find()).rejects.toMatchObject({ message: UNREACHABLE, sent: true });
});
