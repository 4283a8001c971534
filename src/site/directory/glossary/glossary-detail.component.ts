/*
 * Shows one glossary term in the language of its route and up to six others with the same first
 * letter. The slug from the address picks the term out of the language's data, and template, page
 * description and language links all derive from that one result. Until the data is there nothing
 * of the article is drawn; once it is there without the term, the page is answered as not found.
 */
import { Component, computed, effect, inject, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { RouterLink } from '@angular/router';
import { SITE_ORIGIN } from '../../../core/site-origin';
import { injectSiteData } from '../../data/site-data.service';
import type { GlossaryTerm } from '../../glossary/glossary.service';
import { SITE_PARTS } from '../../page/site-parts';
import { answerNotFound } from '../../seo/answer-not-found';
import { describePage } from '../../seo/describe-page';
import { DifficultyComponent } from './difficulty.component';
import { basePath, injectLocale } from './glossary-locale';

/** One term, with others near it in the alphabet. */
@Component({
  selector: 'glossary-detail',
  imports: [DifficultyComponent, MatButton, RouterLink, SITE_PARTS],
  template: `
    <site-page>
      @if (term(); as term) {
        <article class="mx-auto max-w-3xl pb-16 text-base sm:pb-24">
          <site-trail
            [steps]="[
              { title: 'Home', link: '/home' },
              { title: 'Glossary', link: '/glossary' },
              { title: term.title },
            ]"
          />
          <h1
            class="mt-10 text-4xl font-semibold tracking-tight text-balance sm:text-5xl"
            [lang]="language.written"
          >
            {{ heading() }}
          </h1>
          <glossary-difficulty class="mt-4 block" [level]="term.difficulty" />
          <p class="mt-6 text-xl text-pretty text-secondary" [lang]="language.written">{{ term.excerpt }}</p>

          <section class="mt-12 card border-accent p-6">
            <h2 class="text-xl font-semibold">Start trading smarter with Zentaro</h2>
            <p class="mt-2 text-secondary">
              Build, backtest and deploy automated trading strategies, without writing code.
            </p>
            <a class="mt-4" matButton="filled" routerLink="/sign-up">Get started free</a>
          </section>

          @if (relatedTerms().length) {
            <h2 class="mt-12 text-xl font-semibold">Related terms</h2>
            <ul class="mt-4 grid gap-3 sm:grid-cols-2" [lang]="language.written">
              @for (related of relatedTerms(); track related.slug) {
                <li>
                  <a
                    class="block card px-4 py-3 transition-colors hover:border-accent"
                    [routerLink]="'/glossary/' + related.slug"
                  >
                    {{ related.title }}
                  </a>
                </li>
              }
            </ul>
          }
          <a class="mt-10 inline-block text-primary hover:underline" routerLink="/glossary">
            ← Back to glossary
          </a>
        </article>
      }
    </site-page>
  `,
})
export class GlossaryDetailComponent {
  /**
   * Has to stand before the data below: fields are initialised in order, and the data needs the
   * file name from here.
   */
  protected readonly language = injectLocale();

  /** From the address. */
  readonly slug = input.required<string>();

  /**
   * Term and neighbours are picked in one pass over the records. A result without a term means
   * that the slug is unknown, while no result at all means that the data isn't there yet; the
   * constructor relies on this difference.
   */
  private readonly found = injectSiteData<GlossaryTerm, { term?: GlossaryTerm; related: GlossaryTerm[] }>(
    this.language.file,
    (terms) => {
      // The records are searched by their own slug, so the keys they are stored under don't
      // matter.
      const all = Object.values(terms);
      const term = all.find(({ slug }) => slug === this.slug());
      // Without a term the right side is undefined, which equals no letter, so an unknown slug
      // gets no neighbours. The term itself is left out by identity, which works because both come
      // from the same array.
      const related = all.filter((other) => other !== term && initial(other) === (term && initial(term)));
      // The first six in the order of the data, not the closest by title.
      return { term, related: related.slice(0, 6) };
    },
    () => this.slug(),
  );
  /**
   * Undefined both before the data arrives and for an unknown slug; to tell the two apart, look at
   * the whole result.
   */
  protected readonly term = computed(() => this.found()?.term);
  /** Breaks after a slash between two long words, which browsers don't do by themselves. */
  protected readonly heading = computed(() => this.term()?.title.replace('/', '/\u200b'));
  /**
   * An empty list makes the template leave out the heading too.
   */
  protected readonly relatedTerms = computed(() => this.found()?.related ?? []);

  /**
   * Everything here is given as a function, since the slug input can't be read yet while the
   * constructor runs, and the term may come later.
   */
  constructor() {
    const origin = inject(SITE_ORIGIN);
    const base = basePath(this.language.locale);
    // Waits for the term, so an unknown slug gets no links to other languages. The same slug is
    // used for each of them: "staking" gives /glossary/staking and, for Italian,
    // /glossary/it/staking.
    effect(() => {
      if (this.term()) this.language.linkLanguages(`/${this.slug()}`);
    });
    // The first condition keeps a page that is still loading from being answered as not found.
    answerNotFound(() => this.found() && !this.term());
    describePage(() => {
      const term = this.term();
      // No description until there is a term to describe.
      if (!term) return undefined;
      const { title, excerpt } = term;
      return {
        path: `${base}/${this.slug()}`,
        title: `${title} — Crypto Glossary | Zentaro`,
        description: excerpt,
        keywords: `${title}, crypto glossary, cryptocurrency terms, blockchain glossary`,
        trail: [{ name: 'Glossary', path: base }, title],
        // Structured data that marks the page as the definition of a term within a set. The set's
        // address is made absolute with the site's origin, unlike the path above.
        blocks: () => [
          {
            '@context': 'https://schema.org',
            '@type': 'DefinedTerm',
            name: title,
            description: excerpt,
            inDefinedTermSet: {
              '@type': 'DefinedTermSet',
              name: 'Zentaro Crypto Glossary',
              url: `${origin}/glossary`,
            },
          },
        ],
      };
    });
  }
}

/**
 * Unlike the list's letters, digits and signs aren't gathered under "#" here: "51% attack" is near
 * only to titles that start with "5".
 */
const initial = ({ title }: GlossaryTerm) => title.charAt(0).toUpperCase();
