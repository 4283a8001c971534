import { Directive, ElementRef, inject, type OnInit } from '@angular/core';
import { NgControl } from '@angular/forms';

/**
 * For fields of pages that the server has drawn: what was typed or filled in before the scripts ran is
 * taken over, where the form's own value would replace it.
 */
@Directive({ selector: 'input[keepTyped]' })
export class KeepTypedDirective implements OnInit {
  private readonly control = inject(NgControl);
  private readonly typed = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement.value;

  ngOnInit(): void {
    if (this.typed) this.control.control?.setValue(this.typed);
  }
}
