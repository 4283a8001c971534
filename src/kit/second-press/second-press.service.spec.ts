/*
 * Checks that opening a dialog puts a short-lived shield over the last pointer press, and none if
 * there was no press.
 */
import { Dialog } from '@angular/cdk/dialog';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { SecondPress } from './second-press.service';

@Component({ template: '<button>Delete</button>' })
class Question {}

it('covers the place of the press for a moment when a dialog opens, and no other', () => {
  vi.useFakeTimers();
  // Injected first, since its constructor is what starts listening for presses and opened dialogs.
  TestBed.inject(SecondPress);
  const shields = () => [...document.querySelectorAll<HTMLElement>('[style*="z-index: 2000"]')];
  TestBed.inject(Dialog).open(Question);
  expect(shields()).toEqual([]); // opened with the keyboard

  document.body.dispatchEvent(new MouseEvent('pointerdown', { bubbles: true, clientX: 300, clientY: 40 }));
  TestBed.inject(Dialog).open(Question);
  // The 48 px square is centred on the press: 300 - 24 = 276 and 40 - 24 = 16.
  expect(shields().map(({ style }) => [style.left, style.top, style.width])).toEqual([
    ['276px', '16px', '48px'],
  ]);
  // Longer than the 800 ms that a shield stays.
  vi.advanceTimersByTime(1000);
  expect(shields()).toEqual([]);
  TestBed.inject(Dialog).closeAll();
  vi.useRealTimers();
});
