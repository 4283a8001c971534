/*
 * Drives the composer through its real textarea, as typing would, and checks both what it emits
 * and what remains in the box.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatIconRegistry } from '@angular/material/icon';
import { FakeMatIconRegistry } from '@angular/material/icon/testing';
import { MediaWatcherService } from '../../kit/media/media-watcher.service';
import { ComposerComponent } from './composer.component';

it('is empty after sending, also when a text is pasted and sent at once', async () => {
  // The composer reads `isLow` to work out its number of lines, and the fake registry spares it
  // loading the icon.
  TestBed.configureTestingModule({
    providers: [
      { provide: MatIconRegistry, useClass: FakeMatIconRegistry },
      { provide: MediaWatcherService, useValue: { isLow: signal(false) } },
    ],
  });
  const fixture = TestBed.createComponent(ComposerComponent);
  await fixture.whenStable();
  const sent: string[] = [];
  fixture.componentInstance.send.subscribe((text) => sent.push(text));
  const box: HTMLTextAreaElement = fixture.nativeElement.querySelector('textarea');
  box.value = 'And with little risk ';
  box.dispatchEvent(new Event('input'));
  // Nothing is drawn between input and Enter, so the text goes from empty to empty as far as the
  // `[value]` binding can tell. Only writing to the element itself clears the box.
  box.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
  await fixture.whenStable();
  expect([sent, box.value]).toEqual([['And with little risk'], '']);
});
