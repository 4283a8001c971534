/*
 * Runs plain errors and HTTP errors through messageOf to see which words reach the reader.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { messageOf, UNREACHABLE } from './failure';

const PAGE = '<html><body><h1>502 Bad Gateway</h1></body></html>';

// Markup counts as such only at the start of a message, so '5 < 6' is kept while a whole page
// gives way to other words.
it.each([
  [{ message: 'Name is taken' }, 'Name is taken'],
  [{ message: '5 < 6' }, '5 < 6'],
  [{ message: PAGE }, 'Could not save'],
  [undefined, 'Could not save'],
  [new HttpErrorResponse({ status: 400, error: { message: 'Name is taken' } }), 'Name is taken'],
  [new HttpErrorResponse({ status: 502, error: { message: PAGE } }), UNREACHABLE],
  [new HttpErrorResponse({ status: 502, error: PAGE }), UNREACHABLE],
])('says of a failed call what a reader understands', (error, message) => {
  expect(messageOf(error, 'Could not save')).toBe(message);
});
