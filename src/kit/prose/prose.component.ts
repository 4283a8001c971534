import { Component, input, ViewEncapsulation } from '@angular/core';

/** A text to read, from markup that Angular cleans first: articles, courses, what a machine has written. */
@Component({
  selector: 'kit-prose',
  template: '',
  styleUrl: './prose.component.css',
  encapsulation: ViewEncapsulation.None,
  host: { class: 'prose', '[innerHTML]': 'html()' },
})
export class ProseComponent {
  readonly html = input.required<string>();
}
