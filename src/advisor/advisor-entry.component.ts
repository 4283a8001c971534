/*
 * Draws one entry of a research conversation. The kind picks both the frame (label, colours,
 * sometimes a heading with an icon) and the body: plain text, a grid of pictures, a log with
 * icons, or markdown for whatever else comes. What the template needs is derived from the inputs
 * by computed signals, so pictures are sought and a log is cut up only when the branch for that
 * kind reads them.
 */
import { Component, computed, input } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { TzDatePipe } from '../core/timezone/date.pipes';
import { MarkdownPipe } from '../kit/markdown/markdown.pipe';
import { MarkupDirective } from '../kit/markup/markup.directive';
import { ProseComponent } from '../kit/prose/prose.component';
import type { AdvisorMessage } from '../records/advisor';
import { formatResearchLog, getImageUrls } from './entries';

/**
 * A heading needs an icon beside it: the template tests only the heading and then builds the
 * icon's name from both parts.
 */
interface Look {
  label: string;
  colours: string;
  heading?: string;
  icon?: string;
}

/**
 * Keyed by plain strings, so a kind without a row, such as assistant_response or research_log, is
 * undefined here and gets its look from the fallback in `look`.
 */
const LOOKS: Readonly<Record<string, Look>> = {
  user_message: { label: 'You', colours: 'bg-info-soft' },
  error: { label: 'Error', colours: 'bg-loss-soft' },
  research_logs: { label: 'Research', colours: 'border-info' },
  research_images: { label: 'Images', colours: 'border-violet', heading: 'Research Images', icon: 'photo' },
  research_report: {
    label: 'Report',
    colours: 'border-warning',
    heading: 'Research Report',
    icon: 'chart-bar',
  },
  research_completed: {
    label: 'Complete',
    colours: 'border-profit',
    heading: 'Research Completed',
    icon: 'check-circle',
  },
};

/** One thing that was said about a question, drawn by its kind. All of it comes from outside. */
@Component({
  selector: 'advisor-entry',
  imports: [MarkdownPipe, MarkupDirective, MatIcon, ProseComponent, TzDatePipe],
  host: { class: 'card block min-w-0 p-4', '[class]': 'look().colours' },
  template: `
    @if (look().heading) {
      <h3 class="heading flex items-center gap-2">
        <mat-icon class="size-5" [svgIcon]="'heroicons_outline:' + look().icon" />{{ look().heading }}
      </h3>
    }
    @switch (kind()) {
      @case ('research_completed') {
        <p>{{ text() }}</p>
      }
      @case ('research_images') {
        <div class="grid grid-cols-2 gap-3 md:grid-cols-4">
          @for (picture of pictures(); track $index) {
            <a
              #link
              class="group relative flex aspect-square items-center justify-center rounded-lg bg-muted p-2"
              rel="noopener noreferrer"
              target="_blank"
              [href]="picture"
            >
              <img
                class="max-h-full max-w-full object-contain"
                alt="Research image"
                loading="lazy"
                referrerpolicy="no-referrer"
                [src]="picture"
                (error)="link.hidden = true"
              />
              <mat-icon
                class="absolute end-2 top-2 size-5 text-secondary opacity-0 group-hover:opacity-100 group-focus-visible:opacity-100"
                svgIcon="heroicons_outline:magnifying-glass-plus"
              />
            </a>
          }
        </div>
        <p class="mt-2 text-secondary">{{ pictures().length }} images found</p>
      }
      @case ('research_logs') {
        <div class="font-mono text-sm wrap-anywhere whitespace-pre-line">
          @for (piece of log(); track $index) {
            @if (piece.mark; as mark) {
              <mat-icon
                class="size-4 align-text-bottom"
                [class]="mark.ink"
                [svgIcon]="'heroicons_outline:' + mark.icon"
              />
            } @else {
              <span [markup]="piece.text"></span>
            }
          }
        </div>
      }
      @default {
        <kit-prose
          class="block overflow-x-auto [&_table]:w-max [&_table]:min-w-full [&_td]:max-w-80"
          [markup]="text() | markdown: typed()"
        />
      }
    }
    <p class="mt-3 flex items-center gap-2 text-xs text-secondary">
      <span class="badge">{{ look().label }}</span>{{ at() | tzDate: 'short' }}
    </p>
  `,
})
export class AdvisorEntryComponent {
  /**
   * Chooses the row of LOOKS and the branch of the template separately: user_message, error and
   * research_report have a row but no branch, so their text is drawn as markdown.
   */
  readonly kind = input.required<string>();
  /** A log, or markdown; of what is complete, the words for that. */
  readonly text = input.required<string>();
  /**
   * Read for research_images only. Left undefined it yields no pictures, and the entry says "0
   * images found".
   */
  readonly data = input<AdvisorMessage['data']>();
  readonly at = input.required<string>();
  /** Whether it holds words of the user's, which are no markup. */
  readonly typed = input(false);
  /** What an entry of no special kind is called. */
  readonly label = input('Message');

  /**
   * The label input counts only for kinds without a row: an assistant_response with the default
   * gets the badge "Message" and no colours, while a user_message says "You" whatever the label.
   */
  protected readonly look = computed(() => LOOKS[this.kind()] ?? { label: this.label(), colours: '' });
  /**
   * Holds only http and https addresses whose path ends like a picture's. The same address may
   * occur twice, which tracking by index allows.
   */
  protected readonly pictures = computed(() => getImageUrls(this.data()));
  /**
   * Marks are kept as pieces of their own: "✅ done" becomes a mark, drawn as an icon, and the text
   * " done".
   */
  protected readonly log = computed(() => formatResearchLog(this.text()));
}
