/*
 * Runs the date adapter as screens get it, through the providers of DATE_FORMATS and TYPED_DATES,
 * with a stub in place of the user's clock. Typed text goes through the same parse formats that
 * date fields use.
 */
import { TestBed } from '@angular/core/testing';
import { DateAdapter, MAT_DATE_FORMATS } from '@angular/material/core';
import type { DateTime } from 'luxon';
import { DATE_FORMATS } from '../../kit/date/date-formats';
import type { Day } from '../../records/calendar';
import { TimezoneService } from './timezone.service';
import { lastTestDay, TYPED_DATES } from './typed-dates';

const today = '2026-12-31' as Day;

function provided(): DateAdapter<DateTime> {
  const clock = { provide: TimezoneService, useValue: { dayOf: () => today } };
  TestBed.configureTestingModule({ providers: [DATE_FORMATS, TYPED_DATES, clock] });
  return TestBed.inject(DateAdapter);
}

function read(typed: string, locale = 'en-US'): string | null | undefined {
  const dates = provided();
  dates.setLocale(locale);
  const { parse, display } = TestBed.inject(MAT_DATE_FORMATS);
  // Months count from 0 here, so 10 is November. The text is written in the display format of the
  // locale under test and must be read back as the same day.
  const text = typed.replace('SHOWN', dates.format(dates.createDate(2026, 10, 3), display.dateInput));
  const date = dates.parse(text, parse.dateInput);
  // Three outcomes: null for an empty field, undefined for text that is no date, else the ISO day.
  return date && (date.isValid ? date.toISODate() : undefined);
}

it.each(['en-US', 'en-GB', 'de', 'fr', 'pt-BR', 'zh'])('a date shown in %s is understood', (locale) => {
  expect(read('SHOWN', locale)).toBe('2026-11-03');
});

it.each([
  ['2026-11-20', '2026-11-20'],
  [' november 20, 2026 ', '2026-11-20'],
  ['Nov 20, 2026', '2026-11-20'],
  ['20 November 2026', '2026-11-20'],
  ['', null],
  // What could mean two days, or only a part of one, is no date.
  ['03/04/2026', undefined],
  ['12', undefined],
  ['2026-11', undefined],
  ['November 31, 2026', undefined],
])('%j is %s', (typed, day) => {
  expect(read(typed)).toBe(day);
});

it('holds a day as its first moment in UTC, whatever the clocks show', () => {
  const dates = provided();
  const { parse } = TestBed.inject(MAT_DATE_FORMATS);
  // The three ways to get a date must agree: the stubbed today, a picked day and a typed one.
  const all = [dates.today(), dates.createDate(2026, 11, 31), dates.parse('2026-12-31', parse.dateInput)!];
  for (const date of all) expect(date.toJSDate().toISOString()).toBe('2026-12-31T00:00:00.000Z');
});

it.each([
  ['Pacific/Auckland', '2026-12-24T13:50:00Z', '2026-12-24'],
  ['America/New_York', '2026-12-25T02:00:00Z', '2026-12-24'],
])('in %s at %s, tests can reach to %s', (zone, now, day) => {
  // At 13:50 UTC on the 24th it is already the 25th in Auckland, so the day of UTC wins; at 02:00
  // UTC on the 25th New York still has the 24th, and wins itself.
  vi.spyOn(Date, 'now').mockReturnValue(Date.parse(now));
  expect(lastTestDay(zone).toISODate()).toBe(day);
  vi.restoreAllMocks();
});
