/*
 * Draws a heading, a short explanation and a grid of tiles from a fixed list. It keeps no state:
 * the parent says whether the chat is hidden, which brings up a button, and a click on that button
 * is passed back to the parent as an event.
 */
import { Component, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';

/**
 * The title is also the key by which the template tracks a tile, so two tiles must not share one.
 * The icon is named without its set, as the template puts "heroicons_outline:" before it. The tone
 * holds whole class names for background and text, which are added to the fixed classes of the
 * icon's frame.
 */
const TILES = [
  {
    icon: 'arrow-path',
    tone: 'bg-warning-soft text-warning',
    title: 'Autonomous',
    text: 'Refines parameters and logic across multiple cycles without any manual input.',
  },
  {
    icon: 'user-group',
    tone: 'bg-loss-soft text-loss',
    title: 'Shared Knowledge',
    text: 'Every session enriches a platform-wide knowledge base applied to all strategies.',
  },
  {
    icon: 'circle-stack',
    tone: 'bg-violet-soft text-violet',
    title: 'Memory',
    text: 'Retains your preferences and past results so every session starts smarter.',
  },
  {
    icon: 'cpu-chip',
    tone: 'bg-info-soft text-info',
    title: 'Design, Backtest & Compare',
    text: 'Generates strategies from your prompt, runs historical tests, and ranks them side by side to surface the best match.',
  },
];

/** Stands where the strategies will be, as long as no session is open. */
@Component({
  selector: 'research-welcome',
  imports: [MatButton, MatIcon],
  template: `
    <div class="m-auto w-full max-w-3xl p-4 sm:p-6">
      <h1 class="text-center text-2xl font-semibold">Strategy optimization, fully autonomous.</h1>
      <p class="mx-auto mt-2 max-w-xl text-center text-secondary">
        Describe what you want. The agent designs, backtests and compares strategies — then surfaces the best
        match.
      </p>
      @if (hidesChat()) {
        <button class="mx-auto mt-4 flex" matButton="filled" (click)="begin.emit()">
          Describe your strategies
        </button>
      }
      <ul class="mt-8 grid gap-4 sm:grid-cols-2">
        @for (tile of tiles; track tile.title) {
          <li class="card p-4">
            <span class="flex size-9 items-center justify-center rounded-lg" [class]="tile.tone">
              <mat-icon class="size-5" [svgIcon]="'heroicons_outline:' + tile.icon" />
            </span>
            <h2 class="mt-3 text-base font-semibold">{{ tile.title }}</h2>
            <p class="mt-1 text-secondary">{{ tile.text }}</p>
          </li>
        }
      </ul>
    </div>
  `,
  host: { class: 'flex overflow-y-auto' },
})
export class ResearchWelcomeComponent {
  /** On small screens the way to begin is out of sight. */
  readonly hidesChat = input(false);
  /**
   * Carries no value and comes from the button alone, so it can't fire while hidesChat is false.
   * Showing the chat is left to the parent.
   */
  readonly begin = output();

  /**
   * Lets the template reach the constant, which it can't see by itself.
   */
  protected readonly tiles = TILES;
}
