import { Component, input, output } from '@angular/core';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatPseudoCheckbox } from '@angular/material/core';
import { MatIcon } from '@angular/material/icon';
import { fromEvent } from 'rxjs';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { SearchFieldComponent } from '../search-field/search-field.component';
import { TipDirective } from '../tip/tip.directive';
import type { ListControls } from './list-controls';

/**
 * Title, search and order of a list, and the way to a new record: the button, or Control or Command with "/"
 * anywhere on the page. While rows are being picked, deleting them takes the place of the search.
 * Further icon buttons go inside.
 */
@Component({
  selector: 'kit-list-header',
  imports: [MatButton, MatIcon, MatIconButton, MatPseudoCheckbox, SearchFieldComponent, TipDirective],
  templateUrl: './list-header.component.html',
  host: { class: 'block border-b' },
})
export class ListHeaderComponent {
  readonly heading = input.required<string>();
  readonly searchLabel = input('Search');
  readonly controls = input.required<ListControls>();
  /** The ids of the rows in the list. */
  readonly shown = input.required<string[]>();

  readonly add = output();
  readonly delete = output();

  constructor() {
    // Not a host listener: that would draw the list anew at every key.
    fromEvent<KeyboardEvent>(document, 'keydown')
      .pipe(takeUntilDestroyed())
      .subscribe(({ key, ctrlKey, metaKey, repeat }) => {
        if (key === '/' && (ctrlKey || metaKey) && !repeat) this.add.emit();
      });
  }
}
