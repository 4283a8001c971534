import { Pipe, type PipeTransform } from '@angular/core';
import { marked } from 'marked';

/** One line of markdown as markup. To be shown with `markup`, which cleans it. */
@Pipe({ name: 'markdownLine' })
export class MarkdownLinePipe implements PipeTransform {
  transform(text: string): string {
    return marked.parseInline(text, { async: false });
  }
}
