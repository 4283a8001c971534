import { afterRenderEffect, Component, computed, input, output, viewChild } from '@angular/core';
import { MatIcon } from '@angular/material/icon';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { MarkdownPipe } from '../../kit/markdown/markdown.pipe';
import { MarkupDirective } from '../../kit/markup/markup.directive';
import { ProseComponent } from '../../kit/prose/prose.component';
import { AnsweringComponent } from './answering.component';
import { DeliveryComponent } from './delivery.component';
import { isInner, isStep } from './message-kinds';
import { NewestDirective } from './newest.directive';
import type { TalkMessage } from './talk';

/**
 * The messages of a talk. What stands inside is shown while there are none; what is marked `whileAnswering`, beside
 * the sign that an answer is being written.
 */
@Component({
  selector: 'talk-thread',
  imports: [
    AnsweringComponent,
    DeliveryComponent,
    MarkdownPipe,
    MarkupDirective,
    MatIcon,
    NewestDirective,
    ProseComponent,
    TzDatePipe,
  ],
  templateUrl: './thread.component.html',
  host: { class: 'block min-h-0 grow' },
})
export class ThreadComponent {
  readonly messages = input.required<readonly TalkMessage[]>();
  readonly answering = input(false);
  /** Whether the newest question was left without an answer. */
  readonly unanswered = input(false);
  /** Asks to send once more what was refused, by its id. */
  readonly again = output<string>();
  readonly discard = output<string>();

  private readonly area = viewChild.required(NewestDirective);

  protected readonly rows = computed(() =>
    this.messages()
      .filter((message) => message.text.trim() && !isInner(message))
      .map((message) => ({ message, kind: kindOf(message) })),
  );

  /** Another one as soon as another talk is shown, or the user has said something. */
  private readonly turn = computed(() => {
    const messages = this.messages();
    return `${messages.at(0)?._id} ${messages.filter(({ role }) => role === 'user').length}`;
  });

  constructor() {
    afterRenderEffect(() => {
      this.turn();
      this.area().scrollToEnd();
    });
  }
}

function kindOf(message: TalkMessage): 'question' | 'step' | 'error' | 'answer' {
  if (message.role === 'user') return 'question';
  if (message.type === 'error') return 'error';
  return isStep(message) ? 'step' : 'answer';
}
