/*
 * Plays through what may come to the place of a press, with fake time and a replaced
 * `elementFromPoint`, so that each test decides what stands there. Covers are found by their
 * z-index, as they have no other mark.
 */
import { keepPressesApart } from './second-press';

it('covers the place of a press when another control comes there, however late, but not when the same one is back', () => {
  vi.useFakeTimers();
  document.body.innerHTML = '<button>Menu</button><button>Delete</button><p>Text</p>';
  const [menu, remove, text] = document.body.children;
  let there = menu;
  document.elementFromPoint = () => there;
  keepPressesApart();
  // Puts an element in that place, lets time pass so that the polling notices it, and counts the
  // covers.
  const coversAfter = (time: number, come: Element) => {
    there = come;
    vi.advanceTimersByTime(time);
    return document.querySelectorAll('[style*="z-index: 2000"]').length;
  };

  // `detail` has to be above 0, or the click counts as one from the keyboard and no place is
  // watched.
  menu.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1, clientX: 300, clientY: 40 }));
  // A paragraph is no control, so nothing is covered, and the watch goes on.
  expect(coversAfter(5000, text)).toBe(0);
  expect(coversAfter(100, menu)).toBe(0);
  // 5.2 seconds after the click, still within the 10 that a place is watched.
  expect(coversAfter(100, remove)).toBe(1);
  // The cover is gone after 800 ms, and the same button gets no second one, since it is known by
  // now.
  expect(coversAfter(900, remove)).toBe(0);

  remove.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1, clientX: 300, clientY: 40 }));
  // Scrolling ends the watch, so the other button that comes next stays free.
  document.dispatchEvent(new Event('wheel'));
  expect(coversAfter(50, menu)).toBe(0);
  vi.useRealTimers();
});

// Here the second control is a different one, but meant to be pressed right after the first, with
// the pointer as well as with Enter.
it.each([
  {
    what: 'another tab of the strip',
    page: '<nav role="tablist"><button>1</button><button>2</button></nav>',
  },
  {
    what: 'the next step of a tour',
    page: '<p class="driver-popover"><button>Next</button></p><p class="driver-popover"><button>Next</button></p>',
  },
])('lets both presses through where $what has come', ({ page }) => {
  vi.useFakeTimers();
  document.body.innerHTML = page;
  const [first, second] = document.querySelectorAll('button');
  let there = first;
  document.elementFromPoint = () => there;
  keepPressesApart();
  const enter = (control: Element) =>
    control.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true }));

  first.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1, clientX: 300, clientY: 40 }));
  there = second;
  vi.advanceTimersByTime(50);
  expect(document.querySelectorAll('[style*="z-index: 2000"]').length).toBe(0);

  document.dispatchEvent(new Event('pointerdown')); // forgets the keys of the case before
  first.focus();
  enter(first);
  second.focus();
  // `dispatchEvent` returns false for a key that was held back. Without the exception this one
  // would be, as the focus has only just moved.
  expect(enter(second)).toBe(true);
  vi.useRealTimers();
});
