import { RouterOutlet } from '@angular/router';
import { SchemeToggleComponent } from '../../../core/appearance/scheme-toggle.component';
import { HorizontalNavigationComponent } from '../../../kit/navigation/horizontal-navigation.component';
import { VerticalNavigationComponent } from '../../../kit/navigation/vertical-navigation.component';
import { MessagesComponent } from '../../widgets/messages/messages.component';
import { UserMenuComponent } from '../../widgets/user/user-menu.component';
import { FrameHeaderComponent } from './frame-header.component';
import { FrameLogoComponent } from './frame-logo.component';
import { MenuDrawerComponent } from './menu-drawer.component';
import { PageAreaDirective } from './page-area.directive';

const SHARED = [
  FrameHeaderComponent,
  FrameLogoComponent,
  MessagesComponent,
  PageAreaDirective,
  RouterOutlet,
  SchemeToggleComponent,
  UserMenuComponent,
] as const;

/** What the frames with a menu at the side are made of. */
export const VERTICAL_PARTS = [...SHARED, VerticalNavigationComponent] as const;

/** What the frames with a menu in a row are made of. */
export const HORIZONTAL_PARTS = [...SHARED, HorizontalNavigationComponent, MenuDrawerComponent] as const;
