/*
 * Renders the link columns together with brand, version and social links. Only the server's
 * revision is fetched; the rest is fixed when the component is created. The browser skips
 * rendering the footer while it is off screen and reserves the heights in the host classes
 * instead, so these should be adjusted when the directory grows or shrinks much.
 */
import { Component, computed, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { injectQuery } from '@tanstack/angular-query-experimental';
import { QueryService } from '../../core/backend/query.service';
import { appVersion, environment } from '../../core/environment';
import { SiteLinkDirective } from './site-link.directive';
import { columns } from './footer-links';
import { SiteIconComponent } from './site-icon.component';
import { SiteLogoComponent } from './site-logo.component';

/** The public site's directory. */
@Component({
  selector: 'landing-footer',
  imports: [RouterLink, SiteIconComponent, SiteLinkDirective, SiteLogoComponent],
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
  /**
   * Reads 'local' while the query is pending, when it has failed without data, and when the
   * revision is missing or empty.
   */
  protected readonly revision = computed(() => this.serverVersion.data()?.revision || 'local');
  protected readonly brand = environment.brand;
  protected readonly botUrl = `https://t.me/${environment.telegram.botUsername}`;
  /**
   * Reads this.brand, so it must stay below that field; 'as const' keeps the icon names as literal
   * types.
   */
  protected readonly networks = [
    { name: 'Twitter', url: this.brand.twitter, icon: 'feather:twitter' },
    { name: 'Instagram', url: this.brand.instagram, icon: 'feather:instagram' },
    { name: 'LinkedIn', url: this.brand.linkedIn, icon: 'feather:linkedin' },
    { name: 'Facebook', url: this.brand.facebook, icon: 'feather:facebook' },
  ] as const;
}
