/*
 * Types into a number setting key by key and checks what the field shows against what the bound
 * signal holds.
 */
import { inputBinding, outputBinding, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { NumberSettingComponent } from './setting.component';

it('leaves a number as it is being typed', async () => {
  const value = signal<number | null>(7);
  // The signal is both input and target of the output, so each typed value comes back as it would
  // from a parent that stores it.
  const fixture = TestBed.createComponent(NumberSettingComponent, {
    bindings: [
      inputBinding('label', () => 'Stake'),
      inputBinding('icon', () => 'banknotes'),
      inputBinding('value', value),
      outputBinding<number | null>('changed', (typed) => value.set(typed)),
    ],
  });
  await fixture.whenStable();
  const field: HTMLInputElement = fixture.nativeElement.querySelector('input');
  const shown = [field.value];
  // "1.0" is the telling step: it emits 1, and a field rewritten from that would show "1".
  for (const typed of ['1.0', '1.05', '']) {
    field.value = typed;
    field.dispatchEvent(new Event('input'));
    await fixture.whenStable();
    shown.push(`${field.value} is ${value()}`);
  }
  expect(shown).toEqual(['7', '1.0 is 1', '1.05 is 1.05', ' is null']);
});
