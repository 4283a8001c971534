import { Dialog } from '@angular/cdk/dialog';
import { DOCUMENT, inject, Service } from '@angular/core';

/** By then, whoever presses twice has done so, or again because nothing seemed to happen: in milliseconds. */
const WHILE = 800;
/** A finger doesn't come down on the same pixel again. */
const WIDTH = 48;

/**
 * Keeps what comes where a button was pressed from a second press that was meant for the button: for a moment, a press
 * in that place does nothing. Dialogs have it by themselves; what else covers or replaces its button asks for it.
 */
@Service()
export class SecondPress {
  private readonly document = inject(DOCUMENT);
  private last?: PointerEvent;

  constructor() {
    this.document.addEventListener('pointerdown', (event) => (this.last = event), { capture: true });
    inject(Dialog).afterOpened.subscribe(() => this.shield());
  }

  shield(): void {
    if (!this.last) return;
    const [left, top] = [this.last.clientX, this.last.clientY].map((middle) => middle - WIDTH / 2);
    const shield = this.document.createElement('div');
    shield.style.cssText = `position: fixed; z-index: 2000; left: ${left}px; top: ${top}px;
      width: ${WIDTH}px; height: ${WIDTH}px; margin: 0; opacity: 0`;
    // The keyboard stays where it is.
    shield.addEventListener('mousedown', (event) => event.preventDefault());
    shield.popover = 'manual';
    this.document.body.append(shield);
    shield.showPopover?.(); // above dialogs, which are in the browser's top layer, where it has one
    setTimeout(() => shield.remove(), WHILE);
  }
}
