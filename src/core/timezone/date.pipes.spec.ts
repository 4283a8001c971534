/*
 * Checks that the date pipes follow the time zone saved with the user, first by calling them
 * directly for names, offsets and values that are no zone, then in a template that is already
 * drawn.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { leave, provideApp, signIn } from '../../testing/app';
import { UserService } from '../session/user.service';
import { FromUnixTzPipe, TzDatePipe } from './date.pipes';
import { TimezoneService } from './timezone.service';

beforeEach(() => provideApp());
afterEach(leave);

/**
 * The zone of the machine that runs the tests, expected wherever the saved value names none.
 */
const SYSTEM = Intl.DateTimeFormat().resolvedOptions().timeZone;

it('reads times in the saved zone, whatever was saved as one', async () => {
  const user = await signIn();
  const zone = TestBed.inject(TimezoneService);
  // The pipes are made by hand here, so they need an injection context to get at their services.
  const [date, unix] = TestBed.runInInjectionContext(() => [new TzDatePipe(), new FromUnixTzPipe()] as const);
  const save = async (timezone: string) => {
    TestBed.inject(UserService).user = { ...user, timezone };
    await new Promise((resolve) => setTimeout(resolve));
    return zone.timezone;
  };

  expect(await save('Asia/Tokyo')).toBe('Asia/Tokyo');
  const evening = '2026-01-31T20:30:00Z';
  // Tokyo is nine hours ahead, so 20:30 on 31 January becomes 05:30 on 1 February.
  expect(date.transform(evening, 'dd/MM/yyyy HH:mm')).toBe('01/02/2026 05:30');
  expect(date.transform('2026-01-31')).toBe('Jan 31, 2026');
  expect([date.transform(null), unix.transform(undefined)]).toEqual([null, null]);
  // Zero is a time of its own and must not be treated like a missing value.
  expect(unix.transform(0, 'yyyy-MM-dd HH:mm')).toBe('1970-01-01 09:00');

  for (const [saved, hour] of Object.entries({
    'America/New_York': '15:30',
    'UTC+5': '01:30',
    'UTC-12': '08:30',
    'UTC+0': '20:30',
    UTC: '20:30',
    'Asia/Kolkata': '02:00',
  })) {
    await save(saved);
    expect([saved, date.transform(evening, 'HH:mm')]).toEqual([saved, hour]);
  }
  // Summer time has another offset.
  await save('Europe/Berlin');
  // Berlin is two hours ahead in July but one in January, so the offset has to come from the date
  // shown.
  expect(date.transform('2026-07-01T10:00:00Z', 'HH:mm')).toBe('12:00');

  for (const saved of ['', 'UTC+40', 'somewhere']) expect(await save(saved)).toBe(SYSTEM);
});

@Component({ imports: [TzDatePipe], template: `{{ '2026-01-31T20:30:00Z' | tzDate: 'HH:mm' }}` })
class ClockComponent {}

it('redraws what is on the screen when the zone changes', async () => {
  const { _id } = await signIn();
  const clock = TestBed.createComponent(ClockComponent);
  for (const [timezone, time] of Object.entries({ 'Asia/Tokyo': '05:30', 'Europe/Berlin': '21:30' })) {
    await TestBed.inject(UserService).update({ _id, timezone });
    // The test never asks for a redraw itself; the text has to change on its own.
    await expect.poll(() => clock.nativeElement.textContent).toBe(time);
  }
});
