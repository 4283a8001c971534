/*
 * Shows the post whose slug is in the address, along with links to similar ones. Everything the
 * template reads about the post is computed from the slug signal, so when the slug changes, the
 * post, its tag chips and both lists of other posts follow. A slug without a post gives null, and
 * each derived value has an answer for that case. The page's title, metadata and structured data
 * are put together by headOf from the same post.
 */
import { Component, computed, inject, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { RouterLink } from '@angular/router';
import { TzDatePipe } from '../../../core/timezone/date.pipes';
import { MarkupDirective } from '../../../kit/markup/markup.directive';
import { ProseComponent } from '../../../kit/prose/prose.component';
import { SITE_PARTS } from '../../page/site-parts';
import { leaveFor } from '../../leave-for';
import { describePage, type PageHead } from '../../seo/describe-page';
import { BlogChipsComponent } from './blog-chips.component';
import { BlogCoverComponent } from './blog-cover.component';
import type { BlogPost } from './blog-tables';
import { BlogService } from './blog.service';

/** One post, and the way to others. */
@Component({
  selector: 'landing-blog-detail',
  imports: [
    BlogChipsComponent,
    BlogCoverComponent,
    MarkupDirective,
    MatButton,
    ProseComponent,
    RouterLink,
    SITE_PARTS,
    TzDatePipe,
  ],
  templateUrl: './landing-blog-detail.component.html',
})
export class LandingBlogDetailComponent {
  /**
   * Has to stay above the fields below, since allCategories calls the service while the fields are
   * being initialised.
   */
  private readonly blog = inject(BlogService);

  /** From the address. */
  readonly slug = input.required<string>();

  /**
   * Null for an unknown slug. The slug is read only when this is first evaluated, because a
   * required input throws if it is read before it is set.
   */
  protected readonly post = computed(() => this.blog.getBySlug(this.slug()));
  /**
   * Up to three posts, filled up from other categories. It can overlap with sidebarPosts, since
   * both begin with posts of the same category.
   */
  protected readonly relatedPosts = computed(() => this.blog.getRelated(this.slug()));
  /**
   * Up to four posts of the same category, newest first and without the current one. Unlike
   * relatedPosts it isn't filled up from elsewhere, so it is empty when the post is alone in its
   * category.
   */
  protected readonly sidebarPosts = computed(() => {
    const post = this.post();
    if (!post) return [];
    return this.blog
      .getByCategory(post.category.slug)
      .filter((other) => other !== post)
      .slice(0, 4);
  });
  protected readonly allCategories = this.blog.getAllCategories();
  /**
   * A missing post gives no chips. The link uses the tag's slug, because the list page looks tags
   * up by slug, while the visible text uses the name.
   */
  protected readonly tagChips = computed(() =>
    (this.post()?.tags ?? []).map(({ slug, name }) => ({ title: `#${name}`, link: `/blog/tag/${slug}` })),
  );

  constructor() {
    // Both calls get functions instead of values, because the slug input isn't set yet while the
    // constructor runs. This one yields '/blog' when there is no post, and false when there is
    // one.
    leaveFor(() => !this.post() && '/blog');
    describePage(() => {
      const post = this.post();
      // Without a post there is nothing to describe, so the result is undefined and headOf can
      // rely on having one.
      return post ? headOf(post) : undefined;
    });
  }
}

/**
 * Maps a post to the data for the page's head. The title and description written for search
 * engines win, and the post's own title and excerpt step in when those are missing or empty. The
 * structured data below doesn't use these overrides: its headline and description are always the
 * post's title and excerpt.
 */
function headOf(post: BlogPost): PageHead {
  const { slug, title, excerpt, category, tags, author, publishedAt, updatedAt, readTime, seo } = post;
  return {
    path: `/blog/${slug}`,
    title: seo.title || `${title} | Zentaro Blog`,
    description: seo.description || excerpt,
    keywords: seo.keywords,
    image: post.coverImage,
    type: 'article',
    article: {
      publishedTime: publishedAt,
      author: author.name,
      section: category.name,
      tag: tags.map(({ name }) => name).join(', '),
    },
    // A function, so the blocks are built only when it is called with the search helper. The
    // breadcrumb's last step repeats the path given above, so the two must change together.
    blocks: (search) => [
      search.buildArticleJsonLd({
        headline: title,
        description: excerpt,
        authorName: author.name,
        authorTitle: author.title,
        publishedAt,
        updatedAt,
        slug,
        keywords: seo.keywords,
        section: category.name,
        readTime,
      }),
      search.buildBreadcrumbJsonLd([
        { name: 'Home', path: '/home' },
        { name: 'Blog', path: '/blog' },
        { name: title, path: `/blog/${slug}` },
      ]),
    ],
  };
}
