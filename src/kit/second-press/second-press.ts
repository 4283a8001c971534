import { isDevMode } from '@angular/core';

const CONTROLS = [
  'a, button, input, label, select, summary, textarea',
  '[role=button], [role=combobox], [role=option], [role=tab]',
  '.cdk-overlay-dark-backdrop', // closes the dialog before it
].join();
/** By then, whoever presses twice has done so, or again because nothing seemed to happen: in milliseconds. */
export const WHILE = 800;
/** For so long an answer may still bring something else to the place of a press. */
const PATIENCE = 10_000;
/** A finger doesn't come down on the same pixel again. */
const WIDTH = 48;

type Point = Pick<MouseEvent, 'clientX' | 'clientY'>;

/**
 * Keeps what comes where something was pressed from a second press that was meant for the first: for a moment, it can't
 * be pressed there. The moment begins when it comes, however late, so that no list or dialog has to ask for this. What
 * was pressed itself goes on to act: so lists track their rows by the record, not by its place, or the button of the next
 * record would be the same one. From this call on it holds for every page.
 */
export function keepPressesApart(): void {
  watchPointer();
  watchKeyboard();
}

function watchPointer(): void {
  let place: (Point & { until: number; pressed: Element; known: Set<Element> }) | undefined;
  let next: ReturnType<typeof setTimeout> | undefined;

  const look = () => {
    const control = place && controlAt(place);
    if (!place || !control || place.known.has(control)) return;
    place.known.add(control);
    if (!isMeant(control, place.pressed)) shield(place);
  };
  const watch = () => {
    look();
    clearTimeout(next);
    const left = place ? place.until - performance.now() : 0;
    // Most things come within a second.
    if (left > 0) next = setTimeout(watch, left > PATIENCE - 1000 ? 16 : 100);
  };
  const begin = (event: MouseEvent) => {
    const { clientX, clientY, detail, target } = event;
    // A key has no place, and where something was dragged to nothing was pressed.
    const control = detail > 0 && controlAt(event);
    if (!control || !control.contains(target as Element)) return;
    const until = performance.now() + PATIENCE;
    place = { clientX, clientY, until, pressed: control, known: new Set([control]) };
    watch();
  };
  const end = () => (place = undefined);

  const options = { capture: true, passive: true };
  document.addEventListener('click', begin, options);
  // A busy page takes presses before it draws what has come meanwhile.
  for (const press of ['pointermove', 'pointerdown', 'pointerup'])
    document.addEventListener(press, look, options);
  // Whoever scrolls brings something else there on purpose.
  for (const scroll of ['pointercancel', 'wheel']) document.addEventListener(scroll, end, options);
}

/** Keeps a press from acting. In development it says so, since nothing else tells why nothing happens. */
export function holdBack(event: Event): void {
  event.preventDefault();
  event.stopImmediatePropagation();
  if (isDevMode()) console.debug('Held back, see src/kit/second-press:', event);
}

function controlAt({ clientX, clientY }: Point): Element | null | undefined {
  return document.elementFromPoint(clientX, clientY)?.closest(CONTROLS);
}

/** A strip of tabs moves below the finger, to show more of them, and each step of a tour has a "Next" of its own. */
function isMeant(control: Element, pressed: Element): boolean {
  const isInTour = (one: Element) => !!one.closest('.driver-popover');
  return !!pressed.closest('[role=tablist]')?.contains(control) || (isInTour(pressed) && isInTour(control));
}

function shield({ clientX, clientY }: Point): void {
  const [left, top] = [clientX, clientY].map((middle) => middle - WIDTH / 2);
  const cover = document.createElement('div');
  cover.style.cssText = `position: fixed; z-index: 2000; left: ${left}px; top: ${top}px;
    width: ${WIDTH}px; height: ${WIDTH}px; margin: 0; opacity: 0`;
  cover.addEventListener('mousedown', holdBack); // so the keyboard stays where it is, too
  cover.popover = 'manual';
  document.body.append(cover);
  cover.showPopover?.(); // above dialogs, which are in the browser's top layer, where it has one
  setTimeout(() => cover.remove(), WHILE);
}

/** A held key is one press. And where the focus has gone by itself, the next press may still be meant for the last place. */
function watchKeyboard(): void {
  let pressed: Element | null = null;
  let moved: { to: EventTarget | null; at: number } | undefined;

  const press = (event: KeyboardEvent) => {
    const control = event.target as Element;
    const isEnter = event.key === 'Enter';
    if (!isEnter && event.key !== ' ') return goOn();
    const isHeld = isEnter && event.repeat && !control.matches('textarea, [contenteditable]');
    const isNew = control === moved?.to && performance.now() - moved.at < WHILE;
    if (isHeld || (isNew && control.matches('a, button') && !isMeant(control, pressed!))) holdBack(event);
    else pressed = control;
  };
  /** The user has chosen another place. */
  const goOn = () => {
    pressed = null;
    moved = undefined;
  };
  const follow = ({ target }: Event) => {
    if (pressed && target !== pressed) moved = { to: target, at: performance.now() };
  };

  document.addEventListener('keydown', press, { capture: true });
  document.addEventListener('pointerdown', goOn, { capture: true, passive: true });
  document.addEventListener('focusin', follow, { capture: true });
}
