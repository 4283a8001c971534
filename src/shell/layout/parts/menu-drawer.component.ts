/*
 * Wraps a vertical menu that starts closed and lies over the page, with a logo at its top. It
 * registers nothing itself; the name it passes on is the one by which the frame's header looks for
 * the menu.
 */
import { Component, input } from '@angular/core';
import type { NavigationItem } from '../../../kit/navigation/navigation-item';
import { VerticalNavigationComponent } from '../../../kit/navigation/vertical-navigation.component';
import { FrameLogoComponent } from './frame-logo.component';

/** On small screens, the menu of the frames that have it in a row on large ones. */
@Component({
  selector: 'menu-drawer',
  imports: [FrameLogoComponent, VerticalNavigationComponent],
  template: `
    <vertical-navigation
      class="dark"
      name="mainNavigation"
      mode="over"
      [opened]="false"
      [navigation]="navigation()"
    >
      <frame-logo
        navigationContentHeader
        class="px-7 py-6"
        [src]="logoSrc()"
        [alt]="logoAlt()"
        [width]="logoWidth()"
      />
    </vertical-navigation>
  `,
})
export class MenuDrawerComponent {
  readonly navigation = input<readonly NavigationItem[]>();
  readonly logoSrc = input.required<string>();
  readonly logoAlt = input('Logo image');
  /**
   * Sets the logo's text size too: 96 / 5.5 gives about 17.5 pixels.
   */
  readonly logoWidth = input(96);
}
