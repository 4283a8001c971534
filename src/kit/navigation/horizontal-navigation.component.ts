import {
  afterRenderEffect,
  Component,
  computed,
  ElementRef,
  inject,
  input,
  signal,
  viewChildren,
} from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatMenu, MatMenuItem, MatMenuTrigger } from '@angular/material/menu';
import { RouterLink } from '@angular/router';
import { CurrentPlace } from './current-place';
import { arrange, holds, type NavigationEntry } from './navigation-entries';
import type { NavigationItem } from './navigation-item';

const GAP = 4;
/** Width of the button that opens the menu of the others. */
const MORE = 96;

/** How many of the entries, by their widths, fit into a row. */
export function countFitting(widths: readonly number[], room: number): number {
  const ends = widths.map((_, last) =>
    widths.slice(0, last + 1).reduce((end, width) => end + width + GAP, -GAP),
  );
  if (!ends.length || ends.at(-1)! <= room) return widths.length;
  return ends.filter((end) => end + GAP + MORE <= room).length;
}

/** A menu in one row. What doesn't fit into its width moves into a menu at its end. */
@Component({
  selector: 'horizontal-navigation',
  imports: [MatButton, MatIcon, MatMenu, MatMenuItem, MatMenuTrigger, RouterLink],
  templateUrl: './horizontal-navigation.component.html',
  host: { class: 'block min-w-0 print:hidden' },
})
export class HorizontalNavigationComponent {
  private readonly place = inject(CurrentPlace);
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly places = viewChildren<ElementRef<HTMLElement>>('place');

  readonly navigation = input<readonly NavigationItem[]>();

  protected readonly entries = computed(() =>
    arrange(this.navigation()).filter(({ item }) => item.type !== 'divider' && item.type !== 'spacer'),
  );
  /** How many entries the row has room for; the others are in the menu. */
  protected readonly fitting = signal(Infinity);
  protected readonly rest = computed(() => this.entries().slice(this.fitting()));

  constructor() {
    afterRenderEffect((onCleanup) => {
      const places = this.places().map(({ nativeElement }) => nativeElement);
      const observer = new ResizeObserver(() =>
        this.fitting.set(
          countFitting(
            places.map(({ offsetWidth }) => offsetWidth),
            this.host.clientWidth,
          ),
        ),
      );
      for (const element of [this.host, ...places]) observer.observe(element);
      onCleanup(() => observer.disconnect());
    });
  }

  protected leadsHere(entry: NavigationEntry): boolean {
    const isActive = ({ item }: NavigationEntry) => this.place.isAt(item);
    return isActive(entry) || holds(entry, isActive);
  }

  protected restLeadsHere(): boolean {
    return this.rest().some((entry) => this.leadsHere(entry));
  }
}
