import { Pipe, type PipeTransform } from '@angular/core';
import { Marked } from 'marked';
import { escapeMarkup } from '../confirmation/escape-markup';

const written = new Marked();
/** In what a person types, "<" and "&" are characters, and a new line is one. */
const typed = new Marked({
  breaks: true,
  tokenizer: { html: () => undefined, tag: () => undefined },
  renderer: { text: (token) => ('tokens' in token && token.tokens ? false : escapeMarkup(token.text)) },
});

/** A text of several paragraphs in markdown as markup. To be shown with `markup`, which cleans it. */
@Pipe({ name: 'markdown' })
export class MarkdownPipe implements PipeTransform {
  transform(text: string, isTyped = false): string {
    return (isTyped ? typed : written).parse(text, { async: false });
  }
}
