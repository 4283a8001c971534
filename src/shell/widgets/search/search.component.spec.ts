/*
 * Drives the search bar through its real input field while a stub stands in for SearchService.
 * Each search gets a subject of its own, so a test decides when and in what order the answers
 * arrive. The first test covers late answers, the second closing by keyboard.
 */
import { TestBed } from '@angular/core/testing';
import { MatIconTestingModule } from '@angular/material/icon/testing';
import { provideRouter } from '@angular/router';
import { Subject } from 'rxjs';
import { SearchComponent } from './search.component';
import type { SearchResultGroup } from './search-results';
import { SearchService } from './search.service';

/** The open search bar, in front of a search whose answers come when the test gives them. */
async function openBar() {
  const answers: Record<string, Subject<SearchResultGroup[]>> = {};
  // Recorded under its term when the component searches, so the keys of answers also tell which
  // searches were made.
  const search = (term: string) => (answers[term] = new Subject<SearchResultGroup[]>());
  TestBed.configureTestingModule({
    imports: [MatIconTestingModule],
    providers: [provideRouter([]), { provide: SearchService, useValue: { search } }],
  });
  const fixture = TestBed.createComponent(SearchComponent);
  fixture.componentRef.setInput('appearance', 'bar');
  // A short wait keeps the tests quick, yet typing still passes through the debounce.
  fixture.componentRef.setInput('debounce', 10);
  await fixture.whenStable();
  fixture.componentInstance.open();
  await fixture.whenStable();

  const field: HTMLInputElement = fixture.nativeElement.querySelector('input');
  field.focus();
  return {
    bar: fixture.nativeElement as HTMLElement,
    field,
    searches: () => Object.keys(answers),
    type: async (text: string) => {
      field.value = text;
      field.dispatchEvent(new Event('input'));
      // Returns only once the search has begun, so the next text meets a search that is already
      // running.
      if (text.length > 1) await expect.poll(() => answers[text]).toBeTruthy();
      else await new Promise((resolve) => setTimeout(resolve, 50)); // too short for a search
    },
    answer: async (term: string) => {
      const result = { id: term, title: `Found by ${term}`, link: '/', icon: 'heroicons_outline:play' };
      answers[term].next([{ id: 'traders', label: 'Traders', results: [result] }]);
      await fixture.whenStable();
    },
    // Looked up in the whole document, since the options are drawn in an overlay outside the
    // component's element.
    shown: () => Array.from(document.querySelectorAll('mat-option'), (option) => option.textContent!.trim()),
  };
}

it('shows what the newest text has found, whichever answer comes last', async () => {
  const { type, answer, searches, shown } = await openBar();
  await type('a');
  expect(searches()).toEqual([]);
  await type('ab');
  await type('abc');
  await answer('abc');
  // The answer to the older text comes last and must not replace that of 'abc'.
  await answer('ab');
  expect(shown()).toEqual(['Found by abc']);

  await type('abcd');
  // One letter starts no search but must still drop the one for 'abcd', whose answer then shows
  // nothing.
  await type('a');
  await answer('abcd');
  expect(shown()).toEqual([]);
});

it('closes with Escape wherever in it the keyboard is, and gives the focus back', async () => {
  const { bar, field } = await openBar();
  const close = bar.querySelector<HTMLElement>('[aria-label="Close search"]')!;
  close.focus();
  // The event has to bubble, because it is sent from the close button and not from the field.
  close.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }));
  await expect.poll(() => field.isConnected).toBe(false);
  expect(document.activeElement?.ariaLabel).toBe('Search');
});
