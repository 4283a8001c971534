import { Component, ViewEncapsulation } from '@angular/core';

/** The look of a text to read, which `markup` puts in: articles, courses, what a machine has written. */
@Component({
  selector: 'kit-prose',
  template: '',
  styleUrl: './prose.component.css',
  encapsulation: ViewEncapsulation.None,
  host: { class: 'prose' },
})
export class ProseComponent {}
