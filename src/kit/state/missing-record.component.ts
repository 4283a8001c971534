import { booleanAttribute, Component, computed, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { RouterLink } from '@angular/router';
import { StateComponent, type FailedQuery } from './state.component';

interface RecordQuery extends FailedQuery {
  isLoadingError(): boolean;
}

/**
 * Stands where an opened record would be: it is gone, or could not be loaded. While it is on its way, the content is
 * shown.
 */
@Component({
  selector: 'kit-missing-record',
  imports: [MatButton, RouterLink, StateComponent],
  template: `
    @if (isGone()) {
      <kit-state
        class="m-auto"
        icon="heroicons_outline:magnifying-glass"
        text="It may have been deleted."
        [heading]="'There is no such ' + name()"
      >
        <a matButton="tonal" routerLink="..">Back to the list</a>
      </kit-state>
    } @else if (query().isLoadingError()) {
      <kit-state class="m-auto" [heading]="'This ' + name() + ' could not be loaded'" [query]="query()">
        @if (withBack()) {
          <a matButton class="lg:hidden" routerLink="..">Back</a>
        }
      </kit-state>
    } @else {
      <ng-content />
    }
  `,
  host: { class: 'contents' },
})
export class MissingRecordComponent {
  /** What users call it, such as "trader". */
  readonly name = input.required<string>();
  readonly query = input.required<RecordQuery>();
  /** For pages that have no way back of their own on phones. */
  readonly withBack = input(false, { transform: booleanAttribute });

  protected readonly isGone = computed(() => this.query().error()?.name === 'NotFound');
}
