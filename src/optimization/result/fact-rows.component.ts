import { Component, input } from '@angular/core';
import { share } from '../../core/figures';

export interface Fact {
  label: string;
  value: unknown;
  tone?: string;
}

/** Names and their values, one below the other. */
@Component({
  selector: 'fact-rows',
  template: `
    <dl>
      @for (fact of facts(); track fact.label) {
        <div class="flex min-h-10 items-center justify-between gap-4 border-t px-4 py-2">
          <dt class="max-w-5/6 shrink-0 text-secondary [overflow-wrap:anywhere]">{{ fact.label }}</dt>
          <dd class="min-w-0 text-end font-medium [overflow-wrap:anywhere]">
            <span [class]="fact.tone">{{ fact.value }}</span>
          </dd>
        </div>
      }
    </dl>
  `,
  host: { class: 'block' },
})
export class FactRowsComponent {
  readonly facts = input.required<Fact[]>();
}

/** One fact for each entry, in the order of their names as text. */
export function factsOf(
  record: object | undefined,
  show: (value: unknown, key: string) => unknown = (value) => value,
): Fact[] {
  return Object.entries(record ?? {})
    .sort(([one], [other]) => (one < other ? -1 : 1))
    .map(([label, value]) => ({ label, value: show(value, label) }));
}

/** How much must have been gained after how many minutes. */
export function returnsOf(roi: object | undefined): Fact[] {
  return factsOf(roi, (value) => share(Number(value))).map(({ label, value }) => ({
    label: `${label} min`,
    value,
  }));
}

/** Without those that have nothing to say. */
export function known(facts: Fact[]): Fact[] {
  return facts.filter(({ value }) => value);
}
