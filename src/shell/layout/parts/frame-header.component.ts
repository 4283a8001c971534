import { Component, computed, inject, input, output } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { LoadingBarComponent } from '../../../kit/loading-bar/loading-bar.component';
import { NavigationRegistry } from '../../../kit/navigation/navigation-registry.service';

/** The band above the page: the menu button, what is marked `start` beside it, and widgets at its end. */
@Component({
  selector: 'frame-header',
  imports: [LoadingBarComponent, MatIcon, MatIconButton],
  host: {
    role: 'banner',
    class: 'flex h-16 shrink-0 items-center gap-1 px-2 text-strong sm:px-4 print:hidden',
  },
  template: `
    <kit-loading-bar />
    @if (menuIcon(); as icon) {
      <button
        matIconButton
        type="button"
        aria-label="Menu"
        [class]="isCovered() ? 'relative z-50 opacity-0' : ''"
        (click)="menuPressed.emit()"
      >
        <mat-icon [svgIcon]="'heroicons_outline:' + icon" />
      </button>
    }
    <ng-content select="[start]" />
    <div class="ms-auto flex shrink-0 items-center gap-1"><ng-content /></div>
  `,
})
export class FrameHeaderComponent {
  /** Empty where the menu is always in view. */
  readonly menuIcon = input('bars-3');
  readonly menuPressed = output();

  private readonly registry = inject(NavigationRegistry);
  /** Unseen under the menu, the button still closes it: nothing else stands where it was pressed. */
  protected readonly isCovered = computed(() => !!this.registry.get('mainNavigation')?.overPage());
}
