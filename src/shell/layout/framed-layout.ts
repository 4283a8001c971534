/*
 * Holds the state that frames with a menu share: menu entries, logo, user, and signals worked out
 * from the window's size and the kit's config. Menus are reached by name through a registry, so a
 * frame keeps no reference to its own.
 */
import { InputModalityDetector } from '@angular/cdk/a11y';
import { computed, Directive, DOCUMENT, inject } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { LogoService } from '../../core/appearance/logo.service';
import { environment } from '../../core/environment';
import { UserService } from '../../core/session/user.service';
import { ConfigService } from '../../kit/config/config.service';
import { NumberFields } from '../../kit/form-field/number-fields.service';
import { MediaWatcherService } from '../../kit/media/media-watcher.service';
import { NavigationRegistry } from '../../kit/navigation/navigation-registry.service';
import { NavigationService } from '../navigation/navigation.service';

/** What every frame with a menu knows and does. */
@Directive({
  host: {
    class: 'flex h-dvh w-full overflow-hidden bg-frame print:block print:h-auto print:overflow-visible',
    '[style.padding-top.px]': 'spaceOnTop()',
  },
})
export abstract class FramedLayout {
  private readonly registry = inject(NavigationRegistry);
  private readonly media = inject(MediaWatcherService);
  protected readonly kit = inject(ConfigService);

  /**
   * Undefined until the service has emitted its first entries.
   */
  protected readonly navigation = toSignal(inject(NavigationService).navigation$);
  protected readonly logoSrc = toSignal(inject(LogoService).getLogoSrc(), {
    initialValue: 'assets/images/logo/logo-default.svg',
  });
  protected readonly user = inject(UserService)._userSignal;
  protected readonly isScreenSmall = computed(() => !this.media.matches('md'));
  /** Below a phone's status bar, part of which the header's own height already covers. */
  protected readonly spaceOnTop = computed(() =>
    Math.max(0, this.kit.config().insets.top - environment.navbarOffset),
  );
  /**
   * Follows the window: 'over' while it doesn't match md, 'side' as soon as it does.
   */
  protected readonly mode = computed(() => (this.isScreenSmall() ? 'over' : 'side'));

  constructor() {
    // Asked for only so that the service exists; nothing here calls it.
    inject(NumberFields);
    const { body } = inject(DOCUMENT);
    // The attribute is there after mouse or touch input and goes with the next key.
    inject(InputModalityDetector)
      .modalityChanged.pipe(takeUntilDestroyed())
      .subscribe((modality) => body.toggleAttribute('data-pressed', modality !== 'keyboard'));
  }

  toggleNavigation(name: string): void {
    // Does nothing while no menu is registered under this name.
    this.registry.get(name)?.toggle();
  }
}
