import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  Component,
  contentChild,
  type ElementRef,
  inject,
  Injector,
  input,
  model,
  TemplateRef,
  viewChild,
} from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { SearchFieldComponent } from '../../kit/search-field/search-field.component';
import { StateComponent } from '../../kit/state/state.component';

/**
 * A list with a search, and beside it what belongs to the chosen record; phones show one of them at a time. The
 * template inside draws a row, `browserFilters` stand under the search, and all else is about the chosen record.
 */
@Component({
  selector: 'manage-browser',
  imports: [MatButton, MatIcon, MatProgressSpinner, NgTemplateOutlet, SearchFieldComponent, StateComponent],
  template: `
    <div class="flex min-w-0 flex-col gap-3 md:w-1/3 md:shrink-0" [class]="selected() ? 'max-md:hidden' : ''">
      <kit-search-field [label]="placeholder()" [(text)]="search" />
      <ng-content select="[browserFilters]" />
      @if (loading()) {
        <mat-spinner class="mx-auto my-8" diameter="32" aria-label="Loading" />
      } @else {
        <section class="card overflow-hidden" [attr.aria-label]="heading()">
          <div class="flex items-center justify-between border-b px-4 py-3">
            <h2 class="text-base font-semibold">{{ heading() }}</h2>
            @if (!foot()) {
              <span class="text-secondary">{{ failed() ? '—' : (count() ?? rows().length) }}</span>
            }
          </div>
          <ul class="max-h-[70vh] divide-y overflow-y-auto">
            @for (row of rows(); track row._id) {
              <li class="[contain-intrinsic-size:auto_5rem] [content-visibility:auto]">
                <button
                  class="block w-full min-w-0 px-4 py-2.5 text-start -outline-offset-2 hover:bg-raised"
                  [class]="row._id === selected()?._id ? 'bg-raised inset-shadow-mark' : ''"
                  [attr.aria-current]="row._id === selected()?._id || null"
                  (click)="pick(row)"
                >
                  <ng-container
                    [ngTemplateOutlet]="drawRow()"
                    [ngTemplateOutletContext]="{ $implicit: row }"
                  />
                </button>
              </li>
            } @empty {
              <li class="px-4 py-8 text-center text-secondary">No {{ heading().toLowerCase() }} found</li>
            }
            @if (cutAt()) {
              <li class="px-4 py-3 text-center text-xs text-secondary">
                Only the latest {{ cutAt() }} are listed and searched.
              </li>
            }
          </ul>
          @if (foot() && !failed()) {
            <p class="border-t px-4 py-3 text-secondary">{{ foot() }}</p>
          }
        </section>
      }
    </div>
    <div class="flex min-w-0 grow flex-col gap-4" [class]="selected() ? '' : 'max-md:hidden'">
      <span #start class="-mb-4 scroll-mt-4 sm:scroll-mt-6"></span>
      @if (selected()) {
        <button matButton class="self-start md:hidden" (click)="selected.set(undefined)">
          <mat-icon svgIcon="heroicons_outline:arrow-left" />Back
        </button>
      } @else {
        <kit-state class="py-24" [icon]="icon()" [heading]="hint()" />
      }
      <ng-content />
    </div>
  `,
  host: { class: 'flex items-start gap-6 max-md:flex-col max-md:items-stretch' },
})
export class BrowserComponent<Row extends { _id: string }> {
  private readonly injector = inject(Injector);

  readonly heading = input.required<string>();
  readonly placeholder = input.required<string>();
  /** What stands beside the list while nothing is chosen. */
  readonly hint = input.required<string>();
  readonly icon = input.required<string>();
  readonly rows = input.required<readonly Row[]>();
  /** Where there are more than the list holds. */
  readonly count = input<number>();
  /** Their number in words, which then stands below the list and not at its head. */
  readonly foot = input('');
  /** How many were loaded at most, once that many were. */
  readonly cutAt = input(0);
  readonly selected = model<Row>();
  readonly loading = input(false);
  /** Whether the list couldn't be read: then nobody knows how many there are. */
  readonly failed = input(false);
  readonly search = model('');

  protected readonly drawRow = contentChild.required<TemplateRef<{ $implicit: Row }>>(TemplateRef);
  private readonly start = viewChild.required<ElementRef<HTMLElement>>('start');

  /** Who has scrolled down a long list sees the record from its beginning. */
  protected pick(row: Row): void {
    this.selected.set(row);
    const show = () => this.start().nativeElement.scrollIntoView({ block: 'nearest' });
    afterNextRender(show, { injector: this.injector });
  }
}
