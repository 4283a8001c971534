/*
 * Serves three kinds of address with one component: the whole blog, one category and one tag. The
 * path parameters decide the mode, and from it follow the posts, the headings, the highlighted
 * chips and the page's head, all as computed signals. By default the router keeps the component
 * when only a parameter's value changes, so moving from one tag to another works through these
 * signals and not through a new instance. An unknown category or tag shows an empty list under the
 * general blog headings.
 */
import { Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { TzDatePipe } from '../../../core/timezone/date.pipes';
import { SitePageComponent } from '../../page/site-page.component';
import { describePage, type PageHead } from '../../seo/describe-page';
import { BlogChipsComponent } from './blog-chips.component';
import { BlogCoverComponent } from './blog-cover.component';
import { BlogService } from './blog.service';

/** All posts, those of a category, or those with a tag. */
@Component({
  selector: 'landing-blog-list',
  imports: [BlogChipsComponent, BlogCoverComponent, MatButton, RouterLink, SitePageComponent, TzDatePipe],
  templateUrl: './landing-blog-list.component.html',
})
export class LandingBlogListComponent {
  /**
   * Declared first because the computed fields below use it.
   */
  private readonly blog = inject(BlogService);

  /** Of the path alone: inputs would take over a query, too, which the server hasn't drawn. */
  private readonly path = toSignal(inject(ActivatedRoute).paramMap, { requireSync: true });
  /**
   * Null on routes that don't have this parameter. The path signal holds a value from the start
   * thanks to requireSync, so it needs no check for undefined.
   */
  readonly category = computed(() => this.path().get('category'));
  readonly tag = computed(() => this.path().get('tag'));

  /**
   * A category would win over a tag, though none of the blog's routes carries both. The mode
   * depends on the parameter being there, not on its value being known.
   */
  protected readonly mode = computed(() => (this.category() ? 'category' : this.tag() ? 'tag' : 'all'));
  /**
   * Null both when there is no category in the path and when its slug is unknown.
   */
  protected readonly activeCategory = computed(() => this.blog.getCategoryBySlug(this.category() ?? ''));
  /**
   * The assertion on tag() holds because the mode is 'tag' only when the tag is set. In the other
   * modes the result is null, which also leaves all tag chips inactive.
   */
  protected readonly activeTag = computed(() =>
    this.mode() === 'tag' ? this.blog.getTagBySlug(this.tag()!) : null,
  );

  /**
   * Filters by the slug from the path, not by activeCategory or activeTag. An unknown slug
   * therefore gives an empty list, and not all posts.
   */
  protected readonly posts = computed(() => {
    if (this.mode() === 'all') return this.blog.getAll();
    return this.mode() === 'category'
      ? this.blog.getByCategory(this.category()!)
      : this.blog.getByTag(this.tag()!);
  });
  /** The category or tag that is shown, as a heading. */
  protected readonly filter = computed(
    () => this.activeCategory()?.name ?? (this.activeTag() && `#${this.activeTag()!.name}`),
  );
  /**
   * Falls back to 'Blog' on the overview and for unknown slugs, because filter is then null.
   */
  protected readonly pageTitle = computed(() => this.filter() ?? 'Blog');
  /**
   * Takes the category's description first, then a sentence with the tag's name, then the general
   * line. The same text becomes the page's description in head.
   */
  protected readonly pageSubtitle = computed(() => {
    const tag = this.activeTag();
    return (
      this.activeCategory()?.description ??
      (tag
        ? `Articles tagged with "${tag.name}"`
        : 'Insights, strategies, and guides for automated crypto traders')
    );
  });
  /**
   * Looks the label up by mode, so a new mode needs an entry here, and another in the keywords of
   * head.
   */
  protected readonly eyebrow = computed(
    () => ({ all: 'The zentaro Blog', category: 'Category', tag: 'Tag' })[this.mode()],
  );

  /**
   * Marks the active chip by comparing objects. That works because getAllCategories copies only
   * the array, and getCategoryBySlug returns an entry of the same table. For an unknown category
   * no chip is active, not even 'All', since the mode is still 'category'.
   */
  protected readonly categoryChips = computed(() => [
    { title: 'All', link: '/blog', active: this.mode() === 'all' },
    ...this.blog.getAllCategories().map((category) => ({
      title: category.name,
      link: `/blog/category/${category.slug}`,
      active: category === this.activeCategory(),
    })),
  ]);
  protected readonly tagChips = computed(() =>
    this.blog.getAllTags().map((tag) => ({
      title: `#${tag.name}`,
      link: `/blog/tag/${tag.slug}`,
      active: tag === this.activeTag(),
    })),
  );

  constructor() {
    // Passed as a function, so the head is worked out from the signals when it is called and not
    // once at construction.
    describePage(() => this.head());
  }

  /**
   * Gathers the page's head from the same signals that the template shows, so heading and metadata
   * agree.
   */
  private head(): PageHead {
    const mode = this.mode();
    const filter = this.filter();
    // The mode doubles as the segment of the address: the tag 'dca' gives '/blog/tag/dca'.
    // Renaming a mode or a route would break this.
    const path = mode === 'all' ? '/blog' : `/blog/${mode}/${this.category() ?? this.tag()}`;
    // Undefined on the overview and for unknown slugs, as the optional chain then skips
    // toLowerCase as well.
    const name = (this.activeCategory() ?? this.activeTag())?.name.toLowerCase();
    // All three texts are built each time, even when name is undefined. The choice below falls
    // back to 'all' in that case, so the word "undefined" never reaches the page.
    const keywords = {
      all: 'crypto trading blog, algorithmic trading guides, crypto bot strategies, automated trading tips, Zentaro blog',
      category: `${name}, crypto trading, automated trading, ${name} guides, Zentaro`,
      tag: `${name}, crypto trading ${name}, automated trading, Zentaro`,
    };
    // Tag pages ask search engines not to index them but still to follow their links. The trail
    // gets a second step only when a known category or tag is shown, and that step is plain text
    // without a path, as it is the current page.
    return {
      path,
      title: filter
        ? `${filter} Articles | Zentaro Blog`
        : 'Blog — Crypto Trading Strategies & Guides | Zentaro',
      description: this.pageSubtitle(),
      keywords: keywords[name ? mode : 'all'],
      robots: mode === 'tag' ? 'noindex, follow' : 'index, follow',
      trail: [{ name: 'Blog', path: '/blog' }, ...(filter ? [filter] : [])],
    };
  }
}
