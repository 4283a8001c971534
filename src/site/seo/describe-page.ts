import { DestroyRef, effect, inject, untracked } from '@angular/core';
import { Meta, Title } from '@angular/platform-browser';
import { environment } from '../../core/environment';
import { SITE_ORIGIN } from '../../core/site-origin';
import { SeoService, type BreadcrumbItem, type FaqItem, type SeoPageMeta } from './seo.service';

export interface PageHead extends Omit<SeoPageMeta, 'canonicalPath'> {
  /** The page's own path, which its canonical link names. */
  path: string;
  /**
   * Previews that the page words by itself: exactly these tags are written besides the description. Without
   * them, all follow from title and description. An address of the site is given as its path.
   */
  tags?: Record<string, string>;
  /** The way to the page after "Home"; a name alone stands for the page itself. */
  trail?: (string | BreadcrumbItem)[];
  /** Where "Home" leads. */
  home?: '/home' | '/';
  /** The questions that the page answers. */
  questions?: FaqItem[];
  /** More structured data, between trail and questions. */
  blocks?: (seo: SeoService) => object[];
}

/**
 * Tells search engines and link previews what the page is: called once, where the page is made. A page that
 * changes its record gives a function. Structured data goes with the page.
 */
export function describePage(head: PageHead | (() => PageHead | undefined)): void {
  const seo = inject(SeoService);
  const title = inject(Title);
  const meta = inject(Meta);
  const origin = inject(SITE_ORIGIN);
  let published = false;

  const write = ({ path, tags, trail, home = '/home', questions, blocks, ...page }: PageHead) => {
    if (tags) {
      title.setTitle(page.title);
      seo.setCanonical(origin + path);
      const { description, keywords } = page;
      const common = { robots: 'index, follow', 'og:type': 'website', 'og:site_name': 'zentaro' };
      for (const [key, text] of Object.entries({ description, keywords, ...common, ...tags })) {
        const content = text?.startsWith('/') ? origin + text : text;
        if (content) meta.updateTag({ [key.startsWith('og:') ? 'property' : 'name']: key, content });
      }
    } else {
      seo.update({ ...page, canonicalPath: path });
    }
    const data = [
      ...(trail ? [seo.buildBreadcrumbJsonLd([{ name: 'Home', path: home }, ...trail.map(at(path))])] : []),
      ...(blocks?.(seo) ?? []),
      ...(questions ? [seo.buildFaqJsonLd(questions)] : []),
    ];
    if (data.length) seo.setJsonLd(data);
    published ||= !!data.length;
  };

  if (typeof head === 'function') {
    effect(() => {
      const page = head();
      if (page) untracked(() => write(page));
    });
  } else {
    write(head);
  }
  inject(DestroyRef).onDestroy(() => published && seo.removeJsonLd());
}

/** Previews without a picture, which say what the page itself says. */
export function plainPreviews(
  { path, title, description }: Pick<PageHead, 'path' | 'title' | 'description'>,
  card: 'summary' | 'summary_large_image' = 'summary',
  name = title,
): Record<string, string> {
  return {
    'og:title': title,
    'og:description': description,
    'og:url': path,
    'twitter:card': card,
    'twitter:site': environment.brand.twitterHandle,
    'twitter:title': name,
    'twitter:description': description,
  };
}

/** What a page of texts tells of itself, and what its previews say. */
export interface PageTexts {
  path: string;
  title: string;
  description: string;
  keywords: string;
  preview: { title: string; description: string };
}

/** The head of such a page at that path; `tags` are those that its previews have besides. */
export function headOfTexts(
  { title, description, keywords, preview }: PageTexts,
  path: string,
  tags: Record<string, string> = {},
): PageHead {
  const common = { 'og:title': preview.title, 'og:description': preview.description };
  return { path, title, description, keywords, tags: { ...common, ...tags } };
}

function at(path: string): (step: string | BreadcrumbItem) => BreadcrumbItem {
  return (step) => (typeof step === 'string' ? { name: step, path } : step);
}
