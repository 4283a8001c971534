/*
 * Maps the kit's colour theme to the path of a logo picture, either as a stream that follows the
 * configuration or as the value of the moment.
 */
import { inject, Service } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { ConfigService } from '../../kit/config/config.service';

const NAMES = ['amber', 'purple', 'indigo', 'rose', 'default', 'brand'];

/** The logo picture that goes with the colour theme. */
@Service()
export class LogoService {
  private readonly kit = inject(ConfigService);

  getLogoSrc(): Observable<string> {
    return this.kit.config$.pipe(map(({ theme }) => logoOf(theme)));
  }

  getCurrentLogoSrc(): string {
    return logoOf(this.kit.config().theme);
  }
}

function logoOf(theme: string | undefined): string {
  // Strips the prefix up to twice, so "theme-rose" and "theme-theme-rose" both give "rose". A name
  // outside NAMES, or no theme, ends at the default logo.
  const name = (theme ?? '').replace(/^theme-/, '').replace(/^theme-/, '');
  return `assets/images/logo/logo-${NAMES.includes(name) ? name : 'default'}.svg`;
}
