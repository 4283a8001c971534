/*
 * Lists the glossary in the language of the route and narrows it by a search text or by a first
 * letter. Both filters are signals, and the visible terms, their number and the letter buttons
 * follow from them and from the loaded data. Search and letter exclude each other: setting one
 * clears the other. While it's open whether the data will come, a placeholder stands where the
 * terms would be.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { injectSiteData, SiteData } from '../../data/site-data.service';
import type { GlossaryTerm } from '../../glossary/glossary.service';
import { SITE_PARTS } from '../../page/site-parts';
import { describePage } from '../../seo/describe-page';
import { DifficultyComponent } from './difficulty.component';
import { basePath, injectLocale } from './glossary-locale';

/** All terms, by letter or by search. */
@Component({
  selector: 'glossary-list',
  imports: [DifficultyComponent, RouterLink, SITE_PARTS],
  template: `
    <site-page>
      <site-section
        hero
        heading="Crypto Glossary"
        [lead]="
          'A comprehensive dictionary of cryptocurrency, blockchain, and trading terms.' +
          (known() ? ' ' + terms().length + ' terms and counting.' : '')
        "
      />
      <site-search placeholder="Search terms..." [query]="searchQuery()" (queryChange)="search($event)" />
      <ul class="mt-4 flex flex-wrap gap-1.5">
        @for (letter of letters(); track letter) {
          <li>
            <button
              class="grid size-9 cursor-pointer place-items-center rounded-md border font-medium transition-colors hover:border-accent"
              type="button"
              [class]="letter === activeLetter() ? 'border-accent bg-accent text-on-accent' : ''"
              [attr.aria-pressed]="letter === activeLetter()"
              (click)="choose(letter)"
            >
              {{ letter }}
            </button>
          </li>
        }
      </ul>
      @if (known() && (searchQuery() || activeLetter())) {
        <p class="mt-6 text-secondary" role="status">
          {{ filteredTerms().length }} term{{ filteredTerms().length === 1 ? '' : 's' }} found
        </p>
      }
      <ul class="mt-6 grid gap-4 pb-16 sm:grid-cols-2 sm:pb-24 lg:grid-cols-3">
        @for (term of filteredTerms(); track term.slug) {
          <li>
            <a
              class="flex h-full flex-col card p-5 transition-colors hover:border-accent"
              [routerLink]="'/glossary/' + term.slug"
            >
              <span class="flex items-start justify-between gap-3">
                <span class="text-base font-semibold" [lang]="language.written">{{ term.title }}</span>
                <glossary-difficulty [level]="term.difficulty" />
              </span>
              <span class="mt-2 line-clamp-2 text-secondary" [lang]="language.written">{{
                term.excerpt
              }}</span>
            </a>
          </li>
        } @empty {
          <li class="col-span-full">
            @if (known()) {
              <p class="py-8 text-center text-secondary">No terms found matching your search.</p>
            } @else {
              <site-to-come />
            }
          </li>
        }
      </ul>
    </site-page>
  `,
})
export class GlossaryListComponent {
  /**
   * Comes first because the fields below need its file name when they are initialised.
   */
  protected readonly language = injectLocale();

  /**
   * The stored records become a plain array; their keys aren't needed, as each term carries its
   * slug.
   */
  protected readonly data = injectSiteData<GlossaryTerm, GlossaryTerm[]>(this.language.file, (terms) =>
    Object.values(terms),
  );
  /**
   * Without this a failed load would look like one that is still running, and the placeholder
   * would stay for good. With it the page settles on an empty list.
   */
  private readonly failed = inject(SiteData).hasFailed(this.language.file);
  /** Whether it can be said how many terms there are. */
  protected readonly known = computed(() => !!this.data() || this.failed());
  /**
   * Empty before the data arrives and after a failure, so the computed values below need no check
   * of their own.
   */
  protected readonly terms = computed(() => this.data() ?? []);
  /**
   * The set drops repeated letters, and the plain sort goes by character code, which puts "#"
   * before "A". From "Altcoin", "51% attack" and "Airdrop" come "#" and "A". Only letters that
   * have terms get a button.
   */
  protected readonly letters = computed(() => [...new Set(this.terms().map(letterOf))].sort());
  protected readonly searchQuery = signal('');
  /**
   * Empty means that no letter is chosen.
   */
  protected readonly activeLetter = signal('');
  /**
   * A search looks through title and excerpt, regardless of case, and leaves the letter out of
   * account. Without a search the letter decides, and without a letter all terms pass. "coin"
   * therefore also finds a term that has the word only in its excerpt.
   */
  protected readonly filteredTerms = computed(() => {
    const query = this.searchQuery().toLowerCase();
    const letter = this.activeLetter();
    // Filtering keeps the order of the data; nothing is sorted by title here.
    return this.terms().filter((term) =>
      query
        ? [term.title, term.excerpt].some((text) => text.toLowerCase().includes(query))
        : !letter || letterOf(term) === letter,
    );
  });

  /**
   * The description is a plain object rather than a function, as its texts are fixed and the path
   * depends only on the route's language.
   */
  constructor() {
    const path = basePath(this.language.locale);
    describePage({
      path,
      title: 'Crypto Glossary — Cryptocurrency & Blockchain Terms | Zentaro',
      description:
        'A comprehensive glossary of cryptocurrency and blockchain terminology. Learn the meaning of key crypto terms like DeFi, HODL, staking, backtesting, and more.',
      keywords:
        'crypto glossary, cryptocurrency terms, blockchain glossary, crypto dictionary, trading terminology, DeFi terms, bitcoin glossary',
      trail: ['Glossary'],
    });
    // Without an argument the links lead to the list itself in each language, and they needn't
    // wait for the data.
    this.language.linkLanguages();
  }

  /**
   * Called with each change of the search text, also when it is emptied; then all terms are back,
   * not those of the letter chosen before.
   */
  protected search(text: string): void {
    this.searchQuery.set(text);
    // Otherwise a letter would still look pressed although the search overrules it.
    this.activeLetter.set('');
  }

  /**
   * A second click on the active letter lets go of it and shows all terms again.
   */
  protected choose(letter: string): void {
    // A remaining search text would take precedence, and the letter would have no effect.
    this.searchQuery.set('');
    this.activeLetter.update((active) => (active === letter ? '' : letter));
  }
}

/** "#" stands before the letters, and for all that isn't one from A to Z. */
function letterOf({ title }: GlossaryTerm): string {
  // An empty title gives an empty string here, which ends up under "#".
  const first = title.charAt(0).toUpperCase();
  // "defi" goes under "D", while "51% attack" and a title that starts with "É" go under "#".
  // Buttons and filter both use this function, so no term is left without a button.
  return /[A-Z]/.test(first) ? first : '#';
}
