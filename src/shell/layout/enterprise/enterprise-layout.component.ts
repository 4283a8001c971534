import { Component } from '@angular/core';
import { NotificationsComponent } from '../../widgets/notifications/notifications.component';
import { FramedLayout } from '../framed-layout';
import { HORIZONTAL_PARTS } from '../parts/frame-parts';

/** A dark bar with the menu in a row of its own, and the page in a card. */
@Component({
  selector: 'enterprise-layout',
  imports: [NotificationsComponent, HORIZONTAL_PARTS],
  templateUrl: './enterprise-layout.component.html',
})
export class EnterpriseLayoutComponent extends FramedLayout {}
