/*
 * Checks that the icon of a button gives way to a spinner while work is under way, and comes back
 * afterwards. The signal stands outside the component, so that the test can switch what the
 * template reads.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { BusyDirective } from './busy.directive';

const saving = signal(false);

@Component({
  selector: 'a-form',
  imports: [BusyDirective, MatButton, MatIcon],
  template: '<button matButton><mat-icon [kitBusy]="saving()" />Save</button>',
})
class FormComponent {
  readonly saving = saving;
}

it('shows a wheel that turns where the icon stood, and the icon again', async () => {
  const fixture = TestBed.createComponent(FormComponent);
  // Sets the state, waits for the view and tells role and value of the parts in sight. The icon
  // stays in the document while hidden, so without the filter the busy state would list two parts.
  const look = async (isBusy: boolean) => {
    saving.set(isBusy);
    await fixture.whenStable();
    const parts: HTMLElement[] = [...fixture.nativeElement.querySelectorAll('button > .mat-icon')];
    return parts.filter(({ hidden }) => !hidden).map(({ role, ariaValueNow }) => [role, ariaValueNow]);
  };
  expect(await look(false)).toEqual([['img', null]]);
  expect(await look(true)).toEqual([['progressbar', null]]); // a wheel that stands still has a value
  expect(await look(false)).toEqual([['img', null]]);
});
