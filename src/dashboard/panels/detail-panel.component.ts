/*
 * Lays out a header, a scrolling body and a footer around the content that a panel puts into it.
 * The body first goes through the sections and draws each tile as a link or as plain text, then
 * adds the panel's own unmarked content below them. The component can't close itself: the button
 * in the header, the one in the footer and the linked tiles all emit dismiss, and the panel that
 * uses the frame has to act on it.
 */
import { Component, input, output } from '@angular/core';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { RouterLink } from '@angular/router';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { StatTileComponent } from '../../kit/stat-tile/stat-tile.component';
import type { TileSection } from './tile';

/**
 * The frame of what floats over the dashboard: it fills a phone, and is a card in larger windows. Marked with
 * `panelHead` is what stands beside the way out, with `panelAction` the buttons below.
 */
@Component({
  selector: 'detail-panel',
  imports: [CoinIconComponent, MatButton, MatIcon, MatIconButton, RouterLink, StatTileComponent],
  template: `
    <header
      class="flex shrink-0 items-center gap-3 border-b p-4 max-sm:pt-[calc(env(safe-area-inset-top)+1rem)] low:py-2"
    >
      <ng-content select="[panelHead]" />
      <button matIconButton class="ms-auto" aria-label="Close" (click)="dismiss.emit()">
        <mat-icon svgIcon="heroicons_outline:x-mark" />
      </button>
    </header>
    <div class="min-h-0 grow overflow-y-auto p-4" tabindex="-1">
      @for (section of sections(); track section.title) {
        <section class="mb-6 last:mb-0">
          <h3 class="mb-2 text-xs font-medium text-secondary">{{ section.title }}</h3>
          <dl class="ruled grid-cols-2">
            @for (tile of section.tiles; track $index) {
              <div
                statTile
                class="relative px-4 py-3 last:odd:col-span-2"
                [class.hover:bg-raised]="tile.link"
                [label]="tile.label"
              >
                @if (tile.link) {
                  <a
                    class="flex items-center justify-between gap-2 after:absolute after:inset-0"
                    [routerLink]="tile.link"
                    (click)="dismiss.emit()"
                    ><span class="min-w-0 wrap-anywhere">{{ tile.value }}</span
                    ><mat-icon class="size-4 text-secondary" svgIcon="heroicons_solid:arrow-right"
                  /></a>
                } @else {
                  <span class="flex flex-wrap items-center gap-x-2 wrap-anywhere" [class]="tile.ink">
                    @if (tile.coin) {
                      <coin-icon [currency]="tile.coin" />
                    }
                    {{ tile.value }}
                    @for (part of tile.rest; track $index) {
                      <span [class]="part.ink">{{ part.text }}</span>
                    }
                  </span>
                }
                @if (tile.note) {
                  <span class="block text-xs font-normal text-secondary">{{ tile.note }}</span>
                }
              </div>
            }
          </dl>
        </section>
      }
      <ng-content />
    </div>
    <footer
      class="flex shrink-0 flex-col gap-2 border-t p-4 pb-[max(1rem,env(safe-area-inset-bottom))] low:flex-row low:pt-2 low:pb-[max(0.5rem,env(safe-area-inset-bottom))]"
    >
      <ng-content select="[panelAction]" />
      <button matButton="tonal" class="w-full" (click)="dismiss.emit()">Close</button>
    </footer>
  `,
  host: {
    class:
      'flex h-dvh w-screen flex-col bg-card sm:h-auto sm:max-h-[90dvh] sm:low:max-h-dvh sm:rounded-lg sm:border sm:shadow-floating',
    '[class]': "wide() ? 'sm:w-130 sm:max-w-[94vw]' : 'sm:w-120 sm:max-w-[92vw]'",
  },
})
export class DetailPanelComponent {
  /**
   * Titles serve as the keys of the sections, so they must differ within one list; tiles are told
   * apart by position only. A tile with a link shows its value and note, but its ink, coin and
   * rest are ignored. With the empty default, the body holds just the projected content.
   */
  readonly sections = input<readonly TileSection[]>([]);
  /**
   * Matters from the sm breakpoint upwards, where it chooses the broader of two card widths; below
   * that the panel fills the screen either way.
   */
  readonly wide = input(false);

  /**
   * A linked tile emits this on its click, next to the navigation, so that the panel can go away
   * instead of covering the page that the link leads to.
   */
  readonly dismiss = output();
}
