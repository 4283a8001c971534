/*
 * Renders a list, puts the focus on a button in it and takes rows away through the signal. The
 * first test follows the focus until only the list is left; in the second the list goes, too. Both
 * need the same order: render, press a key, focus, remove.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { KeepsFocusDirective } from './keeps-focus.directive';

@Component({
  selector: 'a-list',
  imports: [KeepsFocusDirective],
  template: `
    @if (rows().length || !vanishes()) {
      <ul kitKeepsFocus>
        @for (row of rows(); track row) {
          <li>
            <button>Read {{ row }}</button>
            @if (row === 'b') {
              <a href="/b">Open {{ row }}</a>
            }
            <button>Remove {{ row }}</button>
          </li>
        }
      </ul>
    }
  `,
})
class ListComponent {
  readonly rows = signal(['a', 'b', 'c']);
  /** Whether other words take the place of an empty list. */
  readonly vanishes = signal(false);
}

it('goes on with the same button of the next row, then of the last one, then with the list', async () => {
  const fixture = TestBed.createComponent(ListComponent);
  await fixture.whenStable();
  const page: HTMLElement = fixture.nativeElement;
  document.body.append(page);
  const focused = () => document.activeElement?.textContent?.trim();
  const remove = async (row: string) => {
    fixture.componentInstance.rows.update((rows) => rows.filter((one) => one !== row));
    await fixture.whenStable();
  };

  // The directive acts only if the last input came from the keyboard, and the detector must be
  // listening by then, so this follows the rendering.
  document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Tab' }));
  // "Remove a" is in row 0 at place 1 - 2 = -1. Counted from the start, place 1 of row b would be
  // its link.
  page.querySelectorAll('button')[1].focus();
  await remove('a');
  expect(focused()).toBe('Remove b');
  await remove('b');
  expect(focused()).toBe('Remove c');
  await remove('c');
  expect(document.activeElement).toBe(page.querySelector('ul'));
});

it('goes on around a list that has gone with its last row', async () => {
  const fixture = TestBed.createComponent(ListComponent);
  fixture.componentInstance.vanishes.set(true);
  await fixture.whenStable();
  const page: HTMLElement = fixture.nativeElement;
  document.body.append(page);
  document.dispatchEvent(new KeyboardEvent('keydown', { key: 'Tab' }));
  page.querySelector('button')!.focus();
  fixture.componentInstance.rows.set([]);
  // The directive looks around in a timer after its end, hence the polling; the list's parent is
  // the nearest element still connected.
  await expect.poll(() => document.activeElement).toBe(page);
});
