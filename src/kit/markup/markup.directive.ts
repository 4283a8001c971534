import { computed, Directive, DOCUMENT, inject, input } from '@angular/core';
import { Router } from '@angular/router';

/** What says something about the text itself. All else could reach out into the page, or out of it. */
const KEPT = ['align', 'alt', 'colspan', 'dir', 'href', 'lang', 'rowspan', 'src', 'start', 'title'];

/**
 * Shows markup from outside: what the service, an agent or another user has written. It keeps its
 * structure, but nothing with which it could change the page around it, or tell somebody that it was
 * read. Angular cleans what is left of scripts.
 */
@Directive({
  selector: '[markup]',
  host: { '[innerHTML]': 'shown()', '(click)': 'openInside($event)' },
})
export class MarkupDirective {
  private readonly document = inject(DOCUMENT);
  private readonly router = inject(Router);

  readonly markup = input.required<string | null | undefined>();

  protected readonly shown = computed(() => withoutHooks(this.markup() ?? '', this.document));

  protected openInside(event: MouseEvent): void {
    openInside(event, this.router);
  }
}

function withoutHooks(markup: string, page: Document): string {
  if (!markup.includes('<')) return markup;
  const { body } = page.implementation.createHTMLDocument(''); // there nothing is loaded and nothing runs
  body.innerHTML = markup;
  for (const element of body.querySelectorAll('*')) {
    for (const name of element.getAttributeNames()) {
      if (!KEPT.includes(name)) element.removeAttribute(name);
    }
    // Whoever keeps a picture learns when it is loaded, and its address can carry off what an agent knows.
    const picture = element.getAttribute('src');
    if (picture && !isOurs(picture, page)) element.removeAttribute('src');
    // Long lines scroll, also by keyboard.
    if (element.matches('pre')) element.setAttribute('tabindex', '0');
  }
  return body.innerHTML;
}

/** Follows a link into the application without loading it anew; says whether the click was on such a link. */
export function openInside(event: MouseEvent, router: Router): boolean {
  const link = (event.target as Element).closest('a');
  const address = link?.getAttribute('href');
  const elsewhere = event.ctrlKey || event.metaKey || event.shiftKey || event.altKey;
  if (!address?.startsWith('/') || !isOurs(address, link!.ownerDocument) || elsewhere) return false;
  if (!event.defaultPrevented) {
    event.preventDefault();
    void router.navigateByUrl(address, { onSameUrlNavigation: 'reload' });
  }
  return true;
}

/** Asks the browser, which reads "/\evil.test" as another site. */
function isOurs(address: string, page: Document): boolean {
  const link = page.createElement('a');
  link.href = address;
  return link.protocol === page.location.protocol && link.host === page.location.host;
}
