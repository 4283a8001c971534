import { NgTemplateOutlet } from '@angular/common';
import { Component, effect, inject, input, output, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatIcon } from '@angular/material/icon';
import { MatTooltip } from '@angular/material/tooltip';
import { RouterLink } from '@angular/router';
import { CurrentPlace } from './current-place';
import { collapse, expand, follow, holds, type NavigationEntry } from './navigation-entries';
import type { NavigationItem } from './navigation-item';

export type NavigationAppearance = 'default' | 'compact' | 'dense' | 'thin';

/** The entries of a vertical navigation, each drawn by its type, with groups that open and close. */
@Component({
  selector: 'navigation-list',
  imports: [MatIcon, MatTooltip, NgTemplateOutlet, RouterLink],
  templateUrl: './navigation-list.component.html',
  styleUrl: './navigation-list.component.css',
  host: { '[class]': 'appearance()' },
})
export class NavigationListComponent {
  private readonly place = inject(CurrentPlace);

  readonly entries = input.required<readonly NavigationEntry[]>();
  readonly appearance = input<NavigationAppearance>('default');
  readonly autoCollapse = input(true);
  /** The key of the aside entry whose children are shown beside the list. */
  readonly aside = input('');
  readonly asideChosen = output<NavigationItem>();

  /** The keys of the collapsable entries that are open. */
  protected readonly expanded = signal<ReadonlySet<string>>(new Set());

  constructor() {
    effect(() => {
      const entries = this.entries();
      untracked(() => this.expanded.update((open) => follow(open, entries, this.isActive, false)));
    });
    this.place.changed$
      .pipe(takeUntilDestroyed())
      .subscribe(() =>
        this.expanded.update((open) => follow(open, this.entries(), this.isActive, this.autoCollapse())),
      );
  }

  protected toggle(entry: NavigationEntry): void {
    this.expanded.update((open) =>
      open.has(entry.key)
        ? collapse(open, entry)
        : expand(open, entry, this.entries(), this.isActive, this.autoCollapse()),
    );
  }

  /** Whether the entry leads to the current place, itself or by one that is folded into it. */
  protected leadsHere(entry: NavigationEntry): boolean {
    return this.isActive(entry) || (!this.expanded().has(entry.key) && holds(entry, this.isActive));
  }

  protected below({ children }: NavigationEntry, level: number): object {
    return { $implicit: children, level: level + 1 };
  }

  private readonly isActive = ({ item }: NavigationEntry): boolean => this.place.isAt(item);
}
