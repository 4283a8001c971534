/*
 * Runs linkTerms on small pieces of HTML and compares the words that became links, in document
 * order.
 */
import type { GlossaryTerm } from './glossary.service';
import { linkTerms, type LinkOptions } from './link-terms';

/**
 * "Stop" stands before "Stop-Loss" on purpose of the test: the longer term wins only if linkTerms
 * sorts them itself.
 */
const terms = ['Stop', 'Stop-Loss', 'RSI', 'ATR (Range)', 'AI', 'Bot'].map((title): GlossaryTerm => ({
  slug: title.toLowerCase(),
  title,
  excerpt: '',
  difficulty: 'Easy',
}));

function linksIn(html: string, options: Partial<LinkOptions> = {}): string[] {
  const element = document.createElement('div');
  element.innerHTML = html;
  const before = element.textContent;
  linkTerms(element, terms, { open: () => undefined, ...options });
  // Linking may split the text into more nodes but must not lose, add or move a character.
  expect(element.textContent).toBe(before);
  return Array.from(element.querySelectorAll('.glossary-link'), (link) => link.textContent!);
}

// Each row gives the test's name, the HTML and the expected links.
it.each([
  [
    'the longer of two terms, as the page writes it',
    '<p>Stop at the stop-loss.</p><p>Stop</p>',
    ['stop-loss', 'Stop'],
  ],
  ['a term once', '<p>RSI</p><p>rsi, again</p>', ['RSI']],
  ['whole words only', '<p>Bots and RSI14</p><p>a bot, too</p>', ['bot']],
  ['no term of two letters', '<p>AI</p>', []],
  [
    'nothing inside links, code and the footer',
    '<a>RSI</a><pre><b>RSI</b></pre><landing-footer><p>RSI</p></landing-footer>',
    [],
  ],
  ['a closing bracket only before a word', '<p>ATR (Range) ends</p><p>ATR (Range)s</p>', ['ATR (Range)']],
])('links %s', (_, html, links) => {
  expect(linksIn(html)).toEqual(links);
});

it('links no more than asked for, and nothing that is excluded', () => {
  // "stop" would match too, but the limit of two is reached before its paragraph.
  expect(linksIn('<p>RSI</p><p>bot</p><p>stop</p>', { max: 2 })).toEqual(['RSI', 'bot']);
  expect(linksIn('<p>RSI</p><p>bot</p>', { exclude: ['RSI'] })).toEqual(['bot']);
});
