import {
  afterNextRender,
  Component,
  DestroyRef,
  inject,
  Injector,
  input,
  output,
  viewChild,
  type ElementRef,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatSelect } from '@angular/material/select';

/** The keys that move through the options or away from them. */
const KEYS_OF_LIST = new Set(['ArrowDown', 'ArrowUp', 'Tab']);

/** A box that stays on top of a select's options and tells what to look for among them. */
@Component({
  selector: 'option-search',
  template: `
    <input
      #box
      class="w-full bg-transparent px-4 py-3 outline-none placeholder:text-secondary"
      type="search"
      autocomplete="off"
      [placeholder]="label()"
      [attr.aria-label]="label()"
      (input)="searched.emit(box.value)"
      (keydown)="handleKey($event)"
    />
  `,
  host: { class: 'sticky -top-2 z-1 -mt-2 block border-b bg-(--mat-sys-surface-container)' },
})
export class OptionSearchComponent {
  private readonly select = inject(MatSelect);
  private readonly injector = inject(Injector);
  private readonly box = viewChild.required<ElementRef<HTMLInputElement>>('box');

  readonly label = input.required<string>();

  readonly searched = output<string>();

  constructor() {
    const { select, injector } = this;
    const destroyRef = inject(DestroyRef);
    const box = () => this.box().nativeElement;
    select.openedChange.pipe(takeUntilDestroyed()).subscribe((opened) => {
      // On phones the keyboard would cover the options.
      if (opened && matchMedia('(pointer: fine)').matches)
        afterNextRender(() => box().focus({ preventScroll: true }), { injector });
      if (opened) return;
      if (document.activeElement === box()) select.focus();
      box().value = ''; // the next search begins anew
      this.searched.emit('');
    });
    afterNextRender(() => {
      select._keyManager.skipPredicate(({ disabled }) => disabled);
      // After other options come, the select goes to the chosen one, a moment later: here the first one counts.
      const pointAtFirst = () => select.panelOpen && select._keyManager.setFirstItemActive();
      select.options.changes
        .pipe(takeUntilDestroyed(destroyRef))
        .subscribe(() => queueMicrotask(pointAtFirst));
    });
  }

  /**
   * The select would take a blank as a choice, and letters as the beginning of an option. It listens to its
   * list and around it, so that what passes here would reach it twice, and open it again.
   */
  protected handleKey(event: KeyboardEvent): void {
    if (event.key === 'Escape') return;
    event.stopPropagation();
    const passOn = () => this.select._handleKeydown(event);
    if (KEYS_OF_LIST.has(event.key)) passOn();
    if (event.key !== 'Enter') return;
    event.preventDefault();
    // The letters before it may not have reached the list yet.
    afterNextRender(() => queueMicrotask(passOn), { injector: this.injector });
  }
}
