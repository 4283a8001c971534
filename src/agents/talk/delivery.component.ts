/*
 * Picks a note by the message's `delivery` and draws nothing for a value it has no case for, such
 * as undefined. It changes no message itself: the buttons of a refused one only emit, and the
 * parent has to act on that.
 */
import { Component, input, output } from '@angular/core';
import type { TalkMessage } from './talk';

/** Tells below a message what has become of it, as long as it isn't stored. */
@Component({
  selector: 'talk-delivery',
  host: { class: 'mt-1 flex flex-wrap justify-end gap-x-3 text-end text-xs' },
  template: `
    @switch (message().delivery) {
      @case ('sending') {
        <span class="text-secondary">Sending…</span>
      }
      @case ('held') {
        <span class="text-warning" role="status">Goes out as soon as the connection is back</span>
      }
      @case ('refused') {
        <span class="w-full wrap-anywhere text-loss" role="alert">Not sent: {{ message().reason }}</span>
        <button class="cursor-pointer font-medium text-primary" (click)="again.emit()">Send again</button>
        <button class="cursor-pointer text-secondary" (click)="discard.emit()">Remove</button>
      }
    }
  `,
})
export class DeliveryComponent {
  readonly message = input.required<Pick<TalkMessage, 'delivery' | 'reason'>>();
  /**
   * Neither output carries the message, since the parent knows which one it has bound here.
   */
  readonly again = output();
  readonly discard = output();
}
