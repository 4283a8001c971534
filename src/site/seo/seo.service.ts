/*
 * Writes a page's title, meta tags, canonical link, language links and structured data into the
 * document head. A page calls update for its tags, which are overwritten in place, while setJsonLd
 * and setHreflang first remove what they or the server wrote before. The build methods touch
 * nothing in the document: they return plain objects, which take effect once handed to setJsonLd.
 * The service remembers its structured data scripts in a field, but finds links anew in the
 * document each time. Paths are appended to the site's origin as they are, so they must begin with
 * a slash.
 */
import { DOCUMENT, inject, Service } from '@angular/core';
import { Meta, Title } from '@angular/platform-browser';
import { Router } from '@angular/router';
import { environment } from '../../core/environment';
import { SITE_ORIGIN } from '../../core/site-origin';

export interface SeoArticleMeta {
  publishedTime?: string;
  author?: string;
  section?: string;
  tag?: string;
}

export interface SeoPageMeta {
  title: string;
  description: string;
  keywords?: string;
  /** Whole address of the preview picture. */
  image?: string;
  /**
   * Falls back to 1200, and the height to 630, even when the page names its own image, so a
   * picture of another size needs both.
   */
  imageWidth?: string;
  imageHeight?: string;
  /** Begins with a slash; the present address without it. */
  canonicalPath?: string;
  /**
   * Without the image preview rule, which update appends: 'noindex' becomes 'noindex,
   * max-image-preview:large'.
   */
  robots?: string;
  type?: string;
  article?: SeoArticleMeta;
}

export interface BreadcrumbItem {
  name: string;
  path: string;
}

export interface FaqItem {
  question: string;
  answer: string;
}

export interface HowToStepInput {
  name: string;
  text: string;
  /** Whole address. */
  url?: string;
}

export interface HowToInput {
  name: string;
  description: string;
  steps: HowToStepInput[];
}

export interface ReviewInput {
  author: string;
  reviewBody: string;
  /** On a scale whose best value is 5. */
  ratingValue: number;
}

export interface ArticleInput {
  headline: string;
  description: string;
  authorName: string;
  authorTitle?: string;
  publishedAt: string;
  updatedAt?: string;
  /**
   * The part after /blog/ in the article's address.
   */
  slug: string;
  keywords?: string;
  section?: string;
  /** Whole minutes. */
  readTime?: number;
}

export interface HreflangEntry {
  lang: string;
  path: string;
}

const SITE_NAME = 'Zentaro';
const CONTEXT = 'https://schema.org';

/** How a public page describes itself to search engines and in link previews. */
@Service()
export class SeoService {
  /**
   * Must stay above _jsonLdScripts, whose initializer reads it, since class fields are set in
   * written order.
   */
  private readonly document = inject(DOCUMENT);
  private readonly title = inject(Title);
  private readonly meta = inject(Meta);
  private readonly router = inject(Router);
  private readonly origin = inject(SITE_ORIGIN);
  /** At first those of the page that the server has sent. */
  private _jsonLdScripts = Array.from(
    this.document.querySelectorAll<HTMLScriptElement>('script[type="application/ld+json"]'),
  );

  /**
   * Fields with a fallback, such as robots, type and image, return to it when a page omits them.
   * Fields without one, such as keywords and the article's, keep the text of an earlier call,
   * because write skips missing values.
   */
  update(page: SeoPageMeta): void {
    const { title, description, article = {} } = page;
    const image = page.image || `${this.origin}/assets/images/og-cover.jpg`;
    // Cuts the query first and then the fragment, so '/features?a=1#top' and '/features#top' both
    // give '/features'. A given canonicalPath is not cut.
    const address = this.origin + (page.canonicalPath || this.router.url.split('?')[0].split('#')[0]);

    this.title.setTitle(title);
    this.write('name', {
      description,
      keywords: page.keywords,
      robots: `${page.robots || 'index, follow'}, max-image-preview:large`,
    });
    // Open Graph tags are identified by the property attribute, unlike the description and Twitter
    // tags, which go by name.
    this.write('property', {
      'og:type': page.type || 'website',
      'og:site_name': SITE_NAME,
      'og:title': title,
      'og:description': description,
      'og:url': address,
      'og:image': image,
      'og:image:width': page.imageWidth || '1200',
      'og:image:height': page.imageHeight || '630',
      'article:published_time': article.publishedTime,
      'article:author': article.author,
      'article:section': article.section,
      'article:tag': article.tag,
    });
    this.write('name', {
      'twitter:card': 'summary_large_image',
      'twitter:site': environment.brand.twitterHandle,
      'twitter:title': title,
      'twitter:description': description,
      'twitter:image': image,
    });
    // Gets the same address as og:url, so the two can't disagree.
    this.setCanonical(address);
  }

  /** Takes a whole address. */
  setCanonical(address: string): void {
    // Reuses a link that is already there, so that repeated calls and a served page don't end up
    // with two canonical addresses.
    const present = this.document.querySelector<HTMLLinkElement>('link[rel="canonical"]');
    (present ?? this.append('link', { rel: 'canonical' })).setAttribute('href', address);
  }

  /** Replaces the page's structured data, one block for each object. */
  setJsonLd(data: object | object[]): void {
    // Must come before the field is reassigned, or the old scripts would stay in the head with
    // nothing left that refers to them.
    this.removeJsonLd();
    // Wraps and flattens one level, so a single object and a list take the same path. An empty
    // list leaves the page without structured data.
    this._jsonLdScripts = [data].flat().map((block) => {
      // The replacement below uses the JSON escape for the less-than sign, so a parser gets the
      // original text back although the script holds no such character.
      const script = this.append('script', { type: 'application/ld+json' });
      // A text that holds the end of a script must not end this one.
      script.textContent = JSON.stringify(block).replaceAll('<', '\\u003c');
      return script;
    });
  }

  /**
   * Removes the scripts that were served or that setJsonLd added, not those that other code adds
   * later. A second call finds an empty list and does nothing.
   */
  removeJsonLd(): void {
    for (const script of this._jsonLdScripts) script.remove();
    this._jsonLdScripts = [];
  }

  /**
   * Replaces all language links, so the entries must be the full set for the page. An empty list
   * just clears them.
   */
  setHreflang(entries: HreflangEntry[]): void {
    this.removeHreflang();
    // Needs exactly 'en': with 'en-US' alone no default link is written.
    const english = entries.find(({ lang }) => lang === 'en');
    // Entries for 'en' at /x and 'fr' at /fr/x give three links, the last being 'x-default' at /x.
    for (const { lang, path } of english ? [...entries, { ...english, lang: 'x-default' }] : entries) {
      this.append('link', { rel: 'alternate', hreflang: lang, href: this.origin + path });
    }
  }

  /**
   * Searches the document instead of a field, so served links go too. The hreflang condition
   * spares other alternate links, such as those to feeds.
   */
  removeHreflang(): void {
    this.document.querySelectorAll('link[rel="alternate"][hreflang]').forEach((link) => link.remove());
  }

  /**
   * Returns two blocks, which setJsonLd writes as two scripts. The braces around
   * search_term_string are literal text, a placeholder that 'query-input' refers to by the same
   * name.
   */
  buildOrganizationJsonLd(): object[] {
    return [
      {
        '@context': CONTEXT,
        '@type': 'Organization',
        name: SITE_NAME,
        url: this.origin,
        logo: `${this.origin}/assets/images/logo/horizontal-dark.png`,
        sameAs: [environment.brand.twitter],
        description:
          'AI-powered cryptocurrency trading platform with automated bots, technical indicators, and multi-exchange support.',
      },
      {
        '@context': CONTEXT,
        '@type': 'WebSite',
        name: SITE_NAME,
        url: this.origin,
        potentialAction: {
          '@type': 'SearchAction',
          target: `${this.origin}/indicators/{search_term_string}`,
          'query-input': 'required name=search_term_string',
        },
      },
    ];
  }

  /**
   * Items go from the outermost page inward. Positions count from 1, so the item at index 0 gets
   * position 1.
   */
  buildBreadcrumbJsonLd(items: BreadcrumbItem[]): object {
    return {
      '@context': CONTEXT,
      '@type': 'BreadcrumbList',
      itemListElement: items.map(({ name, path }, index) => ({
        '@type': 'ListItem',
        position: index + 1,
        name,
        item: this.origin + path,
      })),
    };
  }

  buildFaqJsonLd(items: FaqItem[]): object {
    return {
      '@context': CONTEXT,
      '@type': 'FAQPage',
      mainEntity: items.map(({ question, answer }) => ({
        '@type': 'Question',
        name: question,
        acceptedAnswer: { '@type': 'Answer', text: answer },
      })),
    };
  }

  /**
   * Steps are numbered from 1 in the given order. A missing or empty url spreads to nothing, so
   * the key is left out and not written empty.
   */
  buildHowToJsonLd({ name, description, steps }: HowToInput): object {
    return {
      '@context': CONTEXT,
      '@type': 'HowTo',
      name,
      description,
      step: steps.map((step, index) => ({
        '@type': 'HowToStep',
        position: index + 1,
        name: step.name,
        text: step.text,
        ...(step.url && { url: step.url }),
      })),
    };
  }

  /**
   * Gives one block per review, each with its own copy of the reviewed product, since every block
   * must make sense alone. No reviews give an empty list.
   */
  buildReviewJsonLd(reviews: ReviewInput[]): object[] {
    return reviews.map(({ author, reviewBody, ratingValue }) => ({
      '@context': CONTEXT,
      '@type': 'Review',
      author: { '@type': 'Person', name: author },
      reviewBody,
      reviewRating: { '@type': 'Rating', ratingValue, bestRating: 5 },
      itemReviewed: { '@type': 'SoftwareApplication', name: SITE_NAME, url: this.origin },
    }));
  }

  /**
   * Optional parts are left out when missing or empty. A readTime of 7 becomes 'PT7M', and 0
   * writes no duration. Without an update date the publication date serves for both.
   */
  buildArticleJsonLd(article: ArticleInput): object {
    return {
      '@context': CONTEXT,
      '@type': 'Article',
      headline: article.headline,
      description: article.description,
      author: {
        '@type': 'Person',
        name: article.authorName,
        ...(article.authorTitle && { jobTitle: article.authorTitle }),
      },
      publisher: {
        '@type': 'Organization',
        name: SITE_NAME,
        logo: { '@type': 'ImageObject', url: `${this.origin}/assets/images/logo/horizontal-dark.png` },
      },
      datePublished: article.publishedAt,
      dateModified: article.updatedAt ?? article.publishedAt,
      mainEntityOfPage: { '@type': 'WebPage', '@id': `${this.origin}/blog/${article.slug}` },
      ...(article.keywords && { keywords: article.keywords }),
      ...(article.section && { articleSection: article.section }),
      ...(article.readTime && { timeRequired: `PT${article.readTime}M` }),
    };
  }

  /** Empty texts leave a tag as it is. */
  private write(attribute: 'name' | 'property', tags: Record<string, string | undefined>): void {
    for (const [key, content] of Object.entries(tags)) {
      // The attribute is also what updateTag searches by: it changes the tag with the same name or
      // property, and adds one if there is none. A key written under the other attribute would
      // therefore appear twice.
      if (content) this.meta.updateTag({ [attribute]: key, content });
    }
  }

  /**
   * The type parameter ties the tag name to the element type, so setJsonLd gets a script element
   * without a cast. Attributes are set before the element enters the head, at its end.
   */
  private append<Name extends 'link' | 'script'>(
    name: Name,
    attributes: Record<string, string>,
  ): HTMLElementTagNameMap[Name] {
    const element = this.document.createElement(name);
    for (const [key, value] of Object.entries(attributes)) element.setAttribute(key, value);
    this.document.head.appendChild(element);
    return element;
  }
}
