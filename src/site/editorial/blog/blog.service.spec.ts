/*
 * Checks the blog's queries against the real post tables, with nothing mocked, so adding, redating
 * or retagging a post can change the expected strings. Each result is shortened to the first words
 * of its slugs, which keeps order and membership visible in one short string. That works as long
 * as no two posts begin with the same word.
 */
import { TestBed } from '@angular/core/testing';
import { BlogService } from './blog.service';
import type { BlogPost } from './blog-tables';

const blog = () => TestBed.inject(BlogService);
/** Posts by the first word of their addresses. */
const words = (posts: BlogPost[]) => posts.map(({ slug }) => slug.split('-')[0]).join(' ');

it('lists posts newest first', () => {
  // The order follows publishedAt: the DCA post of 20 February 2026 leads, and the how-to post of
  // 10 December 2025 comes last.
  expect(words(blog().getAll())).toBe('dca backtesting risk rsi how');
  expect(words(blog().getFeatured())).toBe('risk how');
  expect(words(blog().getByCategory('trading-strategies'))).toBe('dca backtesting');
  expect(words(blog().getByTag('backtesting'))).toBe('backtesting how');
  // Slugs are compared with their case, so the same address in capitals finds nothing.
  expect(blog().getBySlug('DCA-vs-grid-trading-bots-comparison')).toBeNull();
});

// The how-to row has no neighbour in its category and gets the three newest others. The unknown
// slug gives an empty array, which joins to an empty string.
it.each([
  ['how-to-build-automated-crypto-trading-strategy', 'dca backtesting risk'],
  ['backtesting-crypto-strategies-common-mistakes', 'dca risk rsi'],
  ['dca-vs-grid-trading-bots-comparison', 'backtesting risk rsi'],
  ['unknown', ''],
])('leads from %s to posts of its own category first', (slug, related) => {
  expect(words(blog().getRelated(slug))).toBe(related);
});

it('has bodies of plain text elements only', () => {
  // Only bare tags match. An element with an attribute, such as a link, stays in the text and
  // fails on its angle bracket, while an escaped &lt; passes.
  const plain = /<\/?(h[234]|p|[uo]l|li|strong|em|blockquote|pre|code)>/g;
  for (const { content } of blog().getAll()) expect(content.replace(plain, '')).not.toContain('<');
});
