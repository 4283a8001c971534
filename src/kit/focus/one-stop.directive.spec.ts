/*
 * Renders five buttons, gives them a layout in rows and sends keys to the focused one. After each
 * key the focus and the only tab stop must be the same button.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { OneStopDirective } from './one-stop.directive';

@Component({
  selector: 'a-list',
  imports: [OneStopDirective],
  template: `
    <ul kitOneStop>
      @for (name of names(); track name) {
        <li>
          <button>{{ name }}</button>
        </li>
      }
    </ul>
  `,
})
class ListComponent {
  readonly names = signal(['a', 'b', 'c', 'd', 'e']);
}

it('stops once, at the button where the arrows have led, or the first when that has gone', async () => {
  const fixture = TestBed.createComponent(ListComponent);
  await fixture.whenStable();
  const page: HTMLElement = fixture.nativeElement;
  document.body.append(page);
  // The tops they get below are 0, 0, 10, 10 and 20; two share the first, so up and down move by
  // 2.
  const buttons = [...page.querySelectorAll('button')];
  // Two in each row.
  for (const [place, button] of buttons.entries())
    button.getBoundingClientRect = () => ({ top: 10 * Math.floor(place / 2) }) as DOMRect;
  const stops = () => [...page.querySelectorAll('[tabindex="0"]')].map(({ textContent }) => textContent);
  const press = (key: string) =>
    document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));

  expect(stops()).toEqual(['a']);
  buttons[0].focus();
  // From d at place 3, down would be 5, past the last place 4, so the focus stays.
  for (const [key, reached] of [
    ['ArrowRight', 'b'],
    ['ArrowDown', 'd'],
    ['ArrowDown', 'd'], // there is none below it
    ['ArrowLeft', 'c'],
    ['ArrowUp', 'a'],
    ['End', 'e'],
  ]) {
    press(key);
    expect([document.activeElement!.textContent, ...stops()]).toEqual([reached, reached]);
  }
  // The stop was e; once that is gone, the render makes the first button the stop.
  fixture.componentInstance.names.set(['a', 'b']);
  await fixture.whenStable();
  expect(stops()).toEqual(['a']);
});
