import { Component, computed, input } from '@angular/core';
import { ICONS, type SiteIconName } from './site-icons';

/** An icon that stands in the page as the server sends it, before any script has run. */
@Component({
  selector: 'site-icon',
  host: {
    class: 'inline-block size-5 shrink-0',
    '[attr.role]': "label() && 'img'",
    '[attr.aria-label]': 'label()',
    '[attr.aria-hidden]': '!label() || undefined',
  },
  template: `
    <svg
      class="size-full"
      viewBox="0 0 24 24"
      fill="none"
      stroke="currentColor"
      stroke-width="1.5"
      stroke-linecap="round"
      stroke-linejoin="round"
    >
      <path [attr.d]="path()" />
    </svg>
  `,
})
export class SiteIconComponent {
  readonly name = input.required<SiteIconName>();
  /** What it says, where no words beside it say so. */
  readonly label = input<string>();

  protected readonly path = computed(() => ICONS[this.name().split(':')[1] as keyof typeof ICONS]);
}
