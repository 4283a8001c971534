import { Component, computed, input } from '@angular/core';
import { SiteIconComponent } from './site-icon.component';
import type { SiteIconName } from './site-icons';

export interface ComparisonSide {
  icon: SiteIconName;
  label: string;
  title: string;
  text?: string;
  points: string[];
}

/** How it is done elsewhere, and how here. */
@Component({
  selector: 'site-comparison',
  imports: [SiteIconComponent],
  host: { class: 'mt-10 grid gap-4 md:grid-cols-2' },
  template: `
    @for (side of sides(); track side.title; let ours = $last) {
      <article
        class="card p-6 sm:p-8"
        [class]="
          ours
            ? 'border-accent transition duration-500 ease-in-out motion-safe:hover:scale-102'
            : 'bg-transparent'
        "
      >
        <div class="flex items-center gap-4">
          <span
            class="grid size-12 place-items-center rounded-md"
            [class]="ours ? 'bg-accent text-on-accent' : 'bg-muted text-secondary'"
          >
            <site-icon class="size-6" [name]="side.icon" />
          </span>
          <div>
            <p class="text-xs font-medium" [class]="ours ? 'text-primary' : 'text-secondary'">
              {{ side.label }}
            </p>
            <h2 class="text-xl font-semibold">{{ side.title }}</h2>
          </div>
        </div>
        @if (side.text) {
          <p class="mt-5 text-base text-secondary">{{ side.text }}</p>
        }
        <ul class="mt-5 divide-y border-t">
          @for (point of side.points; track point) {
            <li class="flex items-start gap-3 py-3" [class.text-secondary]="!ours">
              @if (ours) {
                <site-icon class="size-5 rounded-full bg-accent p-1 text-on-accent" name="feather:check" />
              } @else {
                <site-icon class="size-5 p-0.5 text-loss" name="feather:x" />
              }
              {{ point }}
            </li>
          }
        </ul>
      </article>
    }
  `,
})
export class SiteComparisonComponent {
  readonly elsewhere = input.required<ComparisonSide>();
  readonly here = input.required<ComparisonSide>();

  protected readonly sides = computed(() => [this.elsewhere(), this.here()]);
}
