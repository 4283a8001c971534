/*
 * Opens a menu of five pairs and follows the focus, first to the entry marked as current, then by
 * typed letters. Keys go as events to whatever has the focus, and the time of events is moved on
 * to end a name.
 */
import { Component, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatMenuModule, MatMenuTrigger } from '@angular/material/menu';
import { MenuEntriesDirective } from './menu-entries.directive';

@Component({
  selector: 'a-choice',
  imports: [MatMenuModule, MenuEntriesDirective],
  template: `
    <button [matMenuTriggerFor]="pairs">Pair</button>
    <mat-menu #pairs>
      <ng-template matMenuContent>
        <div kitMenuEntries>
          @for (pair of names; track pair) {
            <button mat-menu-item [attr.aria-current]="pair === 'BTC/USDT' || null">{{ pair }}</button>
          }
        </div>
      </ng-template>
    </mat-menu>
  `,
})
class ChoiceComponent {
  readonly names = ['AAVE/BTC', 'AAVE/USDT', 'BTC/USDT', 'ETH/BTC', 'ETH/USDT'];
  readonly menu = viewChild.required(MatMenuTrigger);
}

it('begins at the present entry, and is at the typed one before Enter is pressed', async () => {
  Element.prototype.scrollIntoView ??= () => undefined;
  const fixture = TestBed.createComponent(ChoiceComponent);
  document.body.append(fixture.nativeElement);
  await fixture.whenStable();
  fixture.componentInstance.menu().openMenu();
  await fixture.whenStable();
  const present = () => document.activeElement!.textContent.trim();
  expect(present()).toBe('BTC/USDT');

  const type = (text: string) => {
    for (const key of text)
      document.activeElement!.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
  };
  // The "e" leads from BTC/USDT to ETH/BTC, which keeps the focus until the "u" fits only
  // ETH/USDT.
  type('eth/u');
  expect(present()).toBe('ETH/USDT');
  const { timeStamp } = new Event('now');
  // 2000 is more than the pause of 1000, so the "a" begins a new name instead of making "eth/ua",
  // which fits no entry.
  vi.spyOn(Event.prototype, 'timeStamp', 'get').mockReturnValue(timeStamp + 2000);
  type('a');
  expect(present()).toBe('AAVE/BTC');
});
