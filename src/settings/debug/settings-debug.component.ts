/*
 * Takes the details of the user, the panels and the drawer from its parent, and tells it through
 * `hide` when to put them away.
 */
import { JsonPipe } from '@angular/common';
import { Component, input, output } from '@angular/core';
import { MatButton } from '@angular/material/button';
import type { User } from '../../records/user';
import { TzDatePipe } from '../../core/timezone/date.pipes';

/**
 * Only these fields of the user are taken over, with the id as a plain string.
 */
export interface DebugInfo {
  user: Pick<User, 'email' | 'name' | 'anon' | 'country' | 'createdAt' | 'updatedAt'> & { id: string };
  panels: { available: { id: string; title: string }[]; selected: string };
  ui: { drawerMode: string; drawerOpened: boolean };
}

/** What support asks for when a user's settings look wrong. */
@Component({
  selector: 'settings-debug',
  imports: [JsonPipe, MatButton, TzDatePipe],
  templateUrl: './settings-debug.component.html',
  host: { class: 'block shrink-0 p-4 sm:p-6' },
})
export class SettingsDebugComponent {
  /**
   * The parent must bind both inputs, but may pass undefined while it has no value.
   */
  readonly info = input.required<DebugInfo | undefined>();
  readonly user = input.required<User | undefined>();

  readonly hide = output();
}
