import { Directive, effect, ElementRef, inject, model, type OnInit } from '@angular/core';

/** A text field whose text others may show and change too. What was typed before the scripts ran is kept. */
@Directive({ selector: 'input[sharedText]', host: { '(input)': 'sharedText.set(field.value)' } })
export class SharedTextDirective implements OnInit {
  protected readonly field = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;

  readonly sharedText = model.required<string>();

  constructor() {
    effect(() => {
      const text = this.sharedText();
      if (this.field.value !== text) this.field.value = text;
    });
  }

  ngOnInit(): void {
    if (this.field.value) this.sharedText.set(this.field.value);
  }
}
