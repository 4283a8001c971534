import { isPlatformBrowser } from '@angular/common';
import {
  DestroyRef,
  Directive,
  ElementRef,
  inject,
  input,
  PLATFORM_ID,
  type AfterViewInit,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { GlossaryService } from './glossary.service';
import { linkTerms } from './link-terms';

/** Links the glossary's terms in the text of its element, once the text is there. */
@Directive({ selector: '[glossaryLinks]' })
export class GlossaryLinksDirective implements AfterViewInit {
  private readonly glossary = inject(GlossaryService);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly router = inject(Router);
  private readonly destroyRef = inject(DestroyRef);
  private readonly isBrowser = isPlatformBrowser(inject(PLATFORM_ID));

  readonly glossaryExclude = input<readonly string[]>([]);
  readonly glossaryMax = input(15);

  ngAfterViewInit(): void {
    // On a server the links would only be in the way when the browser takes the page over.
    if (!this.isBrowser) return;
    this.glossary
      .getTerms()
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe({
        next: (terms) =>
          linkTerms(this.element, terms, {
            exclude: this.glossaryExclude(),
            max: this.glossaryMax(),
            open: (path) => void this.router.navigateByUrl(path),
          }),
        error: () => undefined, // the text reads as well without links
      });
  }
}
