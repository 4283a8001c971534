import { Component, computed, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { injectQuery } from '@tanstack/angular-query-experimental';
import { QueryService } from '../../core/backend/query.service';
import { appVersion, environment } from '../../core/environment';
import { SiteLinkDirective } from './site-link.directive';
import { columns } from './footer-links';
import { SiteLogoComponent } from './site-logo.component';

/** The public site's directory. */
@Component({
  selector: 'landing-footer',
  imports: [RouterLink, SiteLinkDirective, SiteLogoComponent],
  templateUrl: './landing-footer.component.html',
  host: {
    class:
      'block w-full border-t bg-frame [contain-intrinsic-size:auto_2900px] [content-visibility:auto] sm:[contain-intrinsic-size:auto_1570px] md:[contain-intrinsic-size:auto_815px] print:hidden',
  },
})
export class LandingFooterComponent {
  private readonly serverVersion = injectQuery(inject(QueryService).find<{ revision?: string }>('version'));

  protected readonly columns = columns;
  protected readonly version = appVersion;
  protected readonly revision = computed(() => this.serverVersion.data()?.revision || 'local');
  protected readonly brand = environment.brand;
  protected readonly botUrl = `https://t.me/${environment.telegram.botUsername}`;
  protected readonly networks = [
    { name: 'Twitter', url: this.brand.twitter, path: 'M4 4l16 16M20 4 4 20' },
    {
      name: 'Instagram',
      url: this.brand.instagram,
      path: 'M7 3h10a4 4 0 0 1 4 4v10a4 4 0 0 1-4 4H7a4 4 0 0 1-4-4V7a4 4 0 0 1 4-4Zm5 5a4 4 0 1 0 0 8 4 4 0 0 0 0-8Zm5-1.5h.01',
    },
    {
      name: 'LinkedIn',
      url: this.brand.linkedIn,
      path: 'M5 9v11M5 4.5v.01M10 20V9m0 5a4 4 0 0 1 9 0v6',
    },
    { name: 'Facebook', url: this.brand.facebook, path: 'M17 3h-2a4 4 0 0 0-4 4v14M7 12h8' },
  ];
}
