/*
 * Checks that the pipe, told that a text was typed, renders emphasis and line breaks but leaves
 * typed tags and entities as characters.
 */
import { MarkdownPipe } from './markdown.pipe';

it('keeps every character and line that a person has typed', () => {
  const text = 'Is **it** so if price<sma20 and rsi>70,\n<b>or</b> &amp;?';
  const markup = new MarkdownPipe().transform(text, true);
  const shown = new DOMParser().parseFromString(markup, 'text/html').body;
  // The two are the strong and the br; a third would mean the typed b became an element.
  expect(shown.querySelectorAll('strong, br, b')).toHaveLength(2);
  expect(shown.textContent?.trim()).toBe('Is it so if price<sma20 and rsi>70,<b>or</b> &amp;?');
});
