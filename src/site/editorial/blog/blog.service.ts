/*
 * Answers the blog's queries from constant tables held in memory, so every call is synchronous and
 * needs no loading. The list queries start from getAll and filter it, which is how they all come
 * out newest first. Lookups by slug return null when nothing matches, and lists come back empty.
 * Posts, categories and tags are handed out as the table's own objects, not copies, and both
 * getRelated and the pages compare them by identity.
 */
import { Service } from '@angular/core';
import {
  BLOG_CATEGORIES,
  BLOG_POSTS,
  BLOG_TAGS,
  type BlogCategory,
  type BlogPost,
  type BlogTag,
} from './blog-tables';

/** The blog's posts, newest first, with their categories and tags. */
@Service()
export class BlogService {
  /**
   * toSorted builds a new array. Sorting in place would reorder BLOG_POSTS itself, and getAllSlugs
   * relies on its written order.
   */
  getAll(): BlogPost[] {
    // A later b gives a positive difference and moves ahead of a. Posts with equal dates keep
    // their order in the table, because the sort is stable.
    return BLOG_POSTS.toSorted((a, b) => Date.parse(b.publishedAt) - Date.parse(a.publishedAt));
  }

  getFeatured(): BlogPost[] {
    return this.getAll().filter(({ featured }) => featured);
  }

  /**
   * The match is exact, including case. Callers must handle null, which is how an unknown address
   * shows itself.
   */
  getBySlug(slug: string): BlogPost | null {
    return BLOG_POSTS.find((post) => post.slug === slug) ?? null;
  }

  /**
   * Expects the category's slug, not its name. An unknown slug gives an empty list, the same as a
   * category without posts.
   */
  getByCategory(category: string): BlogPost[] {
    return this.getAll().filter((post) => post.category.slug === category);
  }

  getByTag(tag: string): BlogPost[] {
    return this.getAll().filter(({ tags }) => tags.some(({ slug }) => slug === tag));
  }

  /** Other posts, those of the same category first. */
  getRelated(slug: string, count = 3): BlogPost[] {
    // An unknown slug ends here with an empty list, so a page without a post doesn't suggest
    // others.
    const post = this.getBySlug(slug);
    if (!post) return [];
    // Comparing by identity works because getAll copies the array but keeps the post objects that
    // getBySlug finds.
    const others = this.getAll().filter((other) => other !== post);
    // This compares category objects, not slugs, so posts of one category have to share a single
    // object.
    const near = others.filter(({ category }) => category === post.category);
    // Both halves stay newest first. For the backtesting post, others is dca, risk, rsi, how and
    // near is dca, so the result is dca, risk, rsi. Leaving out what near already holds prevents
    // duplicates.
    return [...near, ...others.filter((other) => !near.includes(other))].slice(0, count);
  }

  /**
   * The copy keeps callers from reordering the table. The entries themselves are shared, so they
   * can be compared with the result of getCategoryBySlug.
   */
  getAllCategories(): BlogCategory[] {
    return [...BLOG_CATEGORIES];
  }

  getAllTags(): BlogTag[] {
    return [...BLOG_TAGS];
  }

  getCategoryBySlug(category: string): BlogCategory | null {
    return BLOG_CATEGORIES.find(({ slug }) => slug === category) ?? null;
  }

  getTagBySlug(tag: string): BlogTag | null {
    return BLOG_TAGS.find(({ slug }) => slug === tag) ?? null;
  }

  /** In the order in which the posts were written. */
  getAllSlugs(): string[] {
    return BLOG_POSTS.map(({ slug }) => slug);
  }
}
