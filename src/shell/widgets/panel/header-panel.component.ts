import { CdkTrapFocus } from '@angular/cdk/a11y';
import {
  CdkConnectedOverlay,
  CdkOverlayOrigin,
  createBlockScrollStrategy,
  type ConnectedPosition,
} from '@angular/cdk/overlay';
import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  computed,
  contentChild,
  inject,
  Injector,
  input,
  signal,
  type TemplateRef,
} from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatTooltip } from '@angular/material/tooltip';
import { environment } from '../../../core/environment';
import { ConfigService } from '../../../kit/config/config.service';
import { closeOnBack } from '../close-on-back';

/** Below the button, or above it where there is no room; flush with its start, or with its end. */
const PLACES: ConnectedPosition[] = (['start', 'end'] as const).flatMap((side) => [
  { originX: side, overlayX: side, originY: 'bottom', overlayY: 'top' },
  { originX: side, overlayX: side, originY: 'top', overlayY: 'bottom' },
]);

/**
 * A button of the header with a panel of its own, which fills the screen of a phone. Its contents, and
 * the buttons beside its heading, are templates named `body` and `actions`, drawn while it is open.
 */
@Component({
  selector: 'header-panel',
  imports: [
    CdkConnectedOverlay,
    CdkOverlayOrigin,
    CdkTrapFocus,
    MatIcon,
    MatIconButton,
    MatTooltip,
    NgTemplateOutlet,
  ],
  templateUrl: './header-panel.component.html',
})
export class HeaderPanelComponent {
  private readonly kit = inject(ConfigService);

  readonly icon = input.required<string>();
  readonly label = input.required<string>();
  readonly heading = input.required<string>();
  /** A number on the button; none for 0. */
  readonly count = input(0);

  protected readonly body = contentChild.required<TemplateRef<unknown>>('body');
  protected readonly actions = contentChild<TemplateRef<unknown>>('actions');
  protected readonly isOpen = signal(false);

  protected readonly places = PLACES;
  protected readonly scrollStrategy = createBlockScrollStrategy(inject(Injector));
  protected readonly name = computed(() =>
    this.count() ? `${this.label()}, ${this.count()} unread` : this.label(),
  );
  protected readonly spaceOnTop = computed(() =>
    Math.max(0, this.kit.config().insets.top - environment.navbarOffset),
  );

  constructor() {
    closeOnBack(() => this.close());
  }

  open(): void {
    this.isOpen.set(true);
  }

  close(): void {
    this.isOpen.set(false);
  }
}
