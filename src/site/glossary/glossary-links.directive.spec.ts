/*
 * Checks the directive within a small page, with the HTTP layer replaced by a testing controller.
 * The three pages are created in turn within one injector, so they share the glossary's data, and
 * the order of creation and answers matters.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { GlossaryLinksModule } from './glossary-links.module';

@Component({
  imports: [GlossaryLinksModule],
  template: `
    <div glossaryLinks>
      @for (text of texts; track text) {
        <p>{{ text }}</p>
      }
    </div>
  `,
})
class Page {
  protected readonly texts = ['Set a stop-loss.', 'A bot needs a stop-loss.'];
}

const FILE = '/assets/glossary/en.json';
const TERMS = [{ slug: 'stop-loss', title: 'Stop-Loss', excerpt: '', difficulty: 'Easy' }];

function openPage(path: string) {
  TestBed.configureTestingModule({
    providers: [provideRouter([{ path, component: Page }]), provideHttpClient(), provideHttpClientTesting()],
  });
  const create = () => {
    // The first change detection draws the paragraphs and then runs the directive's
    // ngAfterViewInit, which sends the request.
    const fixture = TestBed.createComponent(Page);
    fixture.detectChanges();
    return fixture.nativeElement as HTMLElement;
  };
  return { create, http: TestBed.inject(HttpTestingController) };
}

it('links what the page has drawn, asks for the terms once, and again after a failure', async () => {
  // The route has to match the link's target, or the click at the end could not navigate.
  const { create, http } = openPage('glossary/:slug');
  const first = create();
  http.expectOne(FILE).error(new ProgressEvent('error'));
  expect(first.querySelector('a')).toBeNull();

  const second = create();
  http.expectOne(FILE).flush(TERMS);
  const third = create();
  // The third page is served from the second one's answer.
  http.expectNone(FILE);
  for (const page of [second, third]) {
    // Both paragraphs name the term, but only its first mention becomes a link.
    expect(page.querySelectorAll('a')).toHaveLength(1);
    expect(page.textContent).toContain('Set a stop-loss.');
  }

  second.querySelector('a')!.click();
  await expect.poll(() => TestBed.inject(Router).url).toBe('/glossary/stop-loss');
});
