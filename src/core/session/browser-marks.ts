import { remember } from '../../kit/storage/remembered';

export const MARKS_KEY = 'browserMarks';
/** People who share a browser. */
const MOST = 5;

/**
 * What the back end has given this browser when people signed in here, or confirmed their address: who guesses at their
 * passwords elsewhere can't make them wait here. It outlives the session, so it opens nothing, and doesn't tell whose it is.
 */
export function browserMarks(): string[] {
  return (localStorage.getItem(MARKS_KEY) ?? '').split(' ').filter(Boolean);
}

export function keepBrowserMark(mark: string | undefined): void {
  if (mark) remember(MARKS_KEY, [...new Set([mark, ...browserMarks()])].slice(0, MOST).join(' '));
}

/** Anybody can send links that confirm accounts: those marks take the last place, and never that of who signs in here. */
export function keepConfirmedMark(mark: string | undefined): void {
  if (mark) remember(MARKS_KEY, [...browserMarks().slice(0, MOST - 1), mark].join(' '));
}
