import { Pipe, type PipeTransform } from '@angular/core';
import { marked } from 'marked';

/** A text of several paragraphs in markdown as markup. To be shown with `markup`, which cleans it. */
@Pipe({ name: 'markdown' })
export class MarkdownPipe implements PipeTransform {
  transform(text: string): string {
    return marked.parse(text, { async: false });
  }
}
