import { inject, Pipe, Service, type PipeTransform } from '@angular/core';
import { Router, type Routes } from '@angular/router';
import { isPublicPage, PAGES } from '../pages';

/** Which pages the site has. Its parts open one after the other, and no link may lead to one that isn't there yet. */
@Service()
export class SitePages {
  private readonly known = new Set(firstSegments(inject(Router).config));

  has(path: string): boolean {
    const first = path.split(/[/?#]/)[1];
    return Object.hasOwn(PAGES, first) ? isPublicPage(path) : this.known.has(first);
  }
}

/** The address of a page, or of the nearest one that exists; null, which makes no link, without such a one. */
@Pipe({ name: 'sitePage' })
export class SitePagePipe implements PipeTransform {
  private readonly pages = inject(SitePages);

  transform(path: string | undefined, nearest: string | null = null): string | null {
    return path && this.pages.has(path) ? path : nearest;
  }
}

/** The first segments of all addresses that a route table knows by itself. */
function firstSegments(routes: Routes): string[] {
  return routes.flatMap(({ path, children }) =>
    path ? [path.split('/')[0]] : firstSegments(children ?? []),
  );
}
