import { Component, computed, input, linkedSignal, output } from '@angular/core';
import { MatInputModule } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { capitalised } from '../../core/words';
import { COMMUNITY_AUTHOR, groupsOf, OWN_AUTHOR } from '../extension.record';
import type { Extension } from '../../records/extension';

/** The basic details of an extension. Every change is reported at once; nothing is kept here. */
@Component({
  selector: 'extension-fields',
  imports: [MatInputModule, MatSelectModule, MatSlideToggle],
  templateUrl: './extension-fields.component.html',
  host: { class: '@container block' },
})
export class ExtensionFieldsComponent {
  readonly extension = input.required<Extension>();
  readonly editable = input.required<boolean>();
  /** Whether the extension exists already; its type stays then. */
  readonly saved = input.required<boolean>();

  readonly changed = output<Partial<Extension>>();

  /** As typed: the tags read from it would take away the comma before the next one. */
  protected readonly tagsText = linkedSignal({
    source: () => this.extension().tags,
    computation: (tags: string[] = [], previous?: { value: string }): string => {
      const isTyped = previous && readTags(previous.value).join() === tags.join();
      return isTyped ? previous.value : tags.join(', ');
    },
  });
  protected readonly groups = computed(() =>
    groupsOf(this.extension().type).map((id) => ({ id, name: capitalised(id) })),
  );

  protected writeTags(text: string): void {
    this.tagsText.set(text);
    this.changed.emit({ tags: readTags(text) });
  }

  protected share(shared: boolean): void {
    this.changed.emit({ public: shared, author: shared ? COMMUNITY_AUTHOR : OWN_AUTHOR });
  }
}

function readTags(text: string): string[] {
  return text
    .split(',')
    .map((tag) => tag.trim())
    .filter(Boolean);
}
