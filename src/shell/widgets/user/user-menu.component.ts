import { Component, inject, input, viewChild } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatDivider } from '@angular/material/divider';
import { MatIcon } from '@angular/material/icon';
import { MatMenu, MatMenuContent, MatMenuItem, MatMenuTrigger } from '@angular/material/menu';
import { Router } from '@angular/router';
import { UserService } from '../../../core/session/user.service';
import { closeOnBack } from '../close-on-back';

const AFFILIATES = '/affiliate/dashboard';

/** Who is signed in, and the ways to everything that belongs to the account. */
@Component({
  selector: 'user',
  exportAs: 'user',
  imports: [MatDivider, MatIcon, MatIconButton, MatMenu, MatMenuContent, MatMenuItem, MatMenuTrigger],
  templateUrl: './user-menu.component.html',
})
export class UserMenuComponent {
  private readonly router = inject(Router);
  private readonly trigger = viewChild.required(MatMenuTrigger);

  readonly showAvatar = input(true);

  protected readonly user = inject(UserService)._userSignal;

  constructor() {
    closeOnBack(() => this.trigger().closeMenu());
  }

  account(): Promise<boolean> {
    return this.openSettings('account');
  }

  /** Where an anonymous account becomes a full one. */
  update(): Promise<boolean> {
    return this.openSettings('update');
  }

  appearance(): Promise<boolean> {
    return this.openSettings('config');
  }

  security(): Promise<boolean> {
    return this.openSettings('security');
  }

  helpCenter(): Promise<boolean> {
    return this.router.navigateByUrl('/help-center');
  }

  affiliates(): Promise<boolean> {
    return this.router.navigateByUrl(AFFILIATES);
  }

  signOut(): Promise<boolean> {
    return this.router.navigateByUrl('/sign-out');
  }

  /** By way of the settings' own page, which lays out its panels anew for the one asked for. */
  private async openSettings(page: string): Promise<boolean> {
    await this.router.navigateByUrl('/settings', { skipLocationChange: true });
    return this.router.navigateByUrl(`/settings/${page}`);
  }
}
