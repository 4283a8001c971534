/*
 * Turns typed text into grouped search results, waiting for a pause in typing and loading the
 * search service only when it is first needed. Text enters through `type`, runs through the
 * `typed` stream into `find`, and ends in the signals for results, progress and failure. `opened`
 * is the state that `open` and `close` share; the shortcut, Escape, a click outside and a finished
 * navigation lead to them.
 */
import {
  Component,
  effect,
  ElementRef,
  inject,
  Injector,
  input,
  output,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  MatAutocomplete,
  MatAutocompleteOrigin,
  MatAutocompleteTrigger,
  MatOptgroup,
  MatOption,
} from '@angular/material/autocomplete';
import { MatIconButton } from '@angular/material/button';
import { MatFormField, MatPrefix, MatSuffix } from '@angular/material/form-field';
import { MatIcon } from '@angular/material/icon';
import { MatInput } from '@angular/material/input';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatTooltip } from '@angular/material/tooltip';
import { NavigationEnd, Router } from '@angular/router';
import { catchError, filter, from, of, Subject, switchMap, tap, timer, type Observable } from 'rxjs';
import { messageOf } from '../../../core/backend/failure';
import type { SearchResult, SearchResultGroup } from './search-results';

/**
 * The box that finds traders, strategies and exchange accounts: a bar over the header, or a field of its
 * own. Everything behind the button is loaded when the page has come to rest.
 */
@Component({
  selector: 'search',
  exportAs: 'search',
  imports: [
    MatAutocomplete,
    MatAutocompleteOrigin,
    MatAutocompleteTrigger,
    MatFormField,
    MatIcon,
    MatIconButton,
    MatInput,
    MatOptgroup,
    MatOption,
    MatPrefix,
    MatProgressSpinner,
    MatSuffix,
    MatTooltip,
  ],
  templateUrl: './search.component.html',
  styleUrl: './search.component.css',
  host: {
    '(keydown)': 'onKeydown($event)',
    '(document:keydown)': 'onDocumentKeydown($event)',
    '(document:click)': 'onDocumentClick($event)',
  },
})
export class SearchComponent {
  private readonly router = inject(Router);
  private readonly injector = inject(Injector);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly button = viewChild<string, ElementRef<HTMLElement>>('button', { read: ElementRef });
  private readonly field = viewChild<ElementRef<HTMLInputElement>>('field');
  private readonly results = viewChild<MatAutocomplete>('results');

  readonly appearance = input<'basic' | 'bar'>('basic');
  readonly debounce = input(300);
  readonly minLength = input(2);
  // eslint-disable-next-line @angular-eslint/no-output-native -- no field in here sends the native event
  readonly search = output<SearchResultGroup[]>();

  protected readonly opened = signal(false);
  protected readonly text = signal('');
  /**
   * Null means that nothing was searched; an empty list means a search that matched nothing or
   * failed.
   */
  protected readonly resultSets = signal<SearchResultGroup[] | null>(null);
  protected readonly isSearching = signal(false);
  /** Why the last search has brought nothing. */
  protected readonly failure = signal('');
  protected readonly keys = navigator.platform.toUpperCase().includes('MAC') ? ['⌘', 'K'] : ['Ctrl', 'K'];
  protected readonly shortcut = this.keys.join(this.keys[0] === '⌘' ? '' : '+');

  private readonly typed = new Subject<string>();

  constructor() {
    // Each key ends the search for the text before it, so that only the newest one shows its results.
    this.typed
      .pipe(
        tap(() => this.isSearching.set(false)),
        switchMap((text) => timer(this.debounce()).pipe(switchMap(() => this.find(text.trim())))),
        takeUntilDestroyed(),
      )
      .subscribe((groups) => {
        this.isSearching.set(false);
        this.resultSets.set(groups);
        // Null clears old results silently. An empty list is emitted, as it answers a real search.
        if (groups) this.search.emit(groups);
      });

    this.router.events
      .pipe(
        filter((event) => event instanceof NavigationEnd),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.close());
    // `open` can run while the field is not in the view yet. Reading `field` here runs the effect
    // again once it appears, so the focus still gets there.
    effect(() => {
      if (this.opened()) this.field()?.nativeElement.focus();
    });
    // `close` reads `opened`. Were that tracked here, opening the box would run this effect and
    // shut it at once.
    effect(() => {
      this.appearance();
      untracked(() => this.close());
    });
  }

  open(): void {
    this.opened.set(true);
    this.field()?.nativeElement.focus();
  }

  /**
   * Focus returns to the button first, and only if it was inside, so that a click elsewhere keeps
   * its own target. The empty text then drops a search still under way, and the results are
   * cleared directly, without waiting for the debounce.
   */
  close(): void {
    if (!this.opened()) return;
    if (this.host.contains(document.activeElement)) this.button()?.nativeElement.focus();
    this.type('');
    this.resultSets.set(null);
    this.opened.set(false);
  }

  onKeydown({ key }: KeyboardEvent): void {
    if (key === 'Escape' && this.appearance() === 'bar') this.close();
  }

  onOptionSelected({ link }: SearchResult): void {
    if (link) void this.router.navigateByUrl(link);
    if (this.appearance() === 'bar') this.close();
  }

  protected type(text: string): void {
    this.text.set(text);
    this.typed.next(text);
  }

  protected readonly titleOf = (result?: SearchResult): string => result?.title ?? '';

  /**
   * Either modifier works on any platform, whatever `shortcut` shows. Preventing the default keeps
   * the browser's own action for these keys away.
   */
  protected onDocumentKeydown(event: KeyboardEvent): void {
    if (event.key?.toLowerCase() !== 'k' || !(event.metaKey || event.ctrlKey)) return;
    event.preventDefault();
    if (this.appearance() === 'bar') this.open();
    else this.field()?.nativeElement.focus();
  }

  protected onDocumentClick({ target }: Event): void {
    // Material draws the panel in an overlay outside the host element, so without it a click on an
    // option would count as one outside.
    const places = [this.host, this.results()?.panel?.nativeElement as HTMLElement | undefined];
    if (!places.some((place) => place?.contains(target as Node))) this.close();
  }

  /**
   * Expects trimmed text: with the default minimum of 2, "b " arrives as "b" and gives null
   * without loading the service.
   */
  private find(text: string): Observable<SearchResultGroup[] | null> {
    if (!text || text.length < this.minLength()) return of(null);
    this.isSearching.set(true);
    this.failure.set('');
    return from(import('./search.service')).pipe(
      switchMap(({ SearchService }) => this.injector.get(SearchService).search(text)),
      catchError((error: unknown) => {
        // Caught within the inner stream: an error that got as far as the `typed` pipe would end
        // it, and no later key would search.
        this.failure.set(messageOf(error));
        return of([]);
      }),
    );
  }
}
