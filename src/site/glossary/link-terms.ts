/*
 * Turns mentions of glossary terms into links by editing the DOM in place. linkTerms prepares one
 * pattern for each usable term, gathers the text nodes and splits a node around the match it
 * finds, until the limit is reached.
 */
import type { GlossaryTerm } from './glossary.service';

export interface LinkOptions {
  exclude?: readonly string[];
  max?: number;
  /** Follows a chosen link within the client. */
  open: (path: string) => void;
}

/**
 * Tag names in upper case, as isLeftAlone compares them.
 */
const LEFT_ALONE = new Set(['A', 'SCRIPT', 'STYLE', 'CODE', 'PRE', 'TEXTAREA', 'LANDING-FOOTER']);
const SHORTEST = 3;

/**
 * Links the first mention of each term in an element's text: one link in a piece of text at most, and the
 * longest term where several fit.
 */
export function linkTerms(
  element: HTMLElement,
  terms: readonly GlossaryTerm[],
  { exclude = [], max = 15, open }: LinkOptions,
): void {
  const excluded = new Set(exclude.map((slug) => slug.toLowerCase()));
  // filter returns a new array, so sorting leaves the caller's list as it was. Longest first makes
  // "Stop-Loss" win over "Stop" in the same text.
  const candidates = terms
    .filter(({ slug, title }) => title.length >= SHORTEST && !excluded.has(slug))
    .sort((a, b) => b.title.length - a.title.length)
    .map((term) => ({ term, mention: new RegExp(`\\b${escape(term.title)}\\b`, 'i') }));
  const linked = new Set<string>();

  for (const node of candidates.length ? textsIn(element) : []) {
    if (linked.size >= max) return;
    const text = node.data;
    for (const { term, mention } of candidates) {
      const found = linked.has(term.slug) ? null : mention.exec(text);
      if (!found) continue;
      // With "Set a stop-loss." the match is at 6: `node` keeps "Set a ", `rest` is cut down to
      // ".", and the link goes between them.
      const rest = node.splitText(found.index);
      rest.data = text.slice(found.index + found[0].length);
      rest.before(linkTo(term, found[0], open));
      linked.add(term.slug);
      break;
    }
  }
}

function textsIn(element: HTMLElement): Text[] {
  // The nodes are collected before any is split; otherwise the walker would also meet the new
  // pieces and the links' own text.
  const walker = element.ownerDocument.createTreeWalker(element, 4); // texts
  const texts: Text[] = [];
  while (walker.nextNode()) {
    const text = walker.currentNode as Text;
    if (text.data.trim() && !isLeftAlone(text, element)) texts.push(text);
  }
  return texts;
}

/**
 * The root itself is tested before the climb ends, so a root that is a code block yields no texts.
 */
function isLeftAlone(text: Text, root: HTMLElement): boolean {
  for (let parent = text.parentElement; parent; parent = parent.parentElement) {
    if (LEFT_ALONE.has(parent.tagName.toUpperCase())) return true;
    if (parent === root) return false;
  }
  return false;
}

function linkTo({ slug, title }: GlossaryTerm, words: string, open: LinkOptions['open']): HTMLAnchorElement {
  const link = document.createElement('a');
  link.href = `/glossary/${slug}`;
  link.className = 'glossary-link';
  link.dataset['glossarySlug'] = slug;
  link.title = title;
  link.textContent = words;
  link.addEventListener('click', (event) => {
    if (event.ctrlKey || event.metaKey || event.shiftKey) return; // the browser opens another tab
    event.preventDefault();
    open(`/glossary/${slug}`);
  });
  return link;
}

/**
 * Without this, the brackets in "ATR (Range)" would act as a group in the pattern.
 */
function escape(text: string): string {
  return text.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&');
}
