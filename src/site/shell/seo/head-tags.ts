import { inject, Service } from '@angular/core';
import { Meta, Title } from '@angular/platform-browser';
import { SITE_ORIGIN } from '../../../core/site-origin';
import { SeoService } from './seo.service';

/** For pages that write some tags of their own and leave the others to the site's defaults. */
@Service()
export class HeadTags {
  private readonly title = inject(Title);
  private readonly meta = inject(Meta);
  private readonly seo = inject(SeoService);
  private readonly origin = inject(SITE_ORIGIN);

  /** Tags in the order in which they are to stand; the page's path gives the canonical link. */
  write(path: string, title: string, tags: Record<string, string>): void {
    this.title.setTitle(title);
    this.seo.setCanonical(this.origin + path);
    const all = { robots: 'index, follow', 'og:type': 'website', 'og:site_name': 'zentaro', ...tags };
    for (const [key, content] of Object.entries(all)) {
      this.meta.updateTag({ [key.startsWith('og:') ? 'property' : 'name']: key, content });
    }
  }
}
