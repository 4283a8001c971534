/*
 * Checks the SEO service against a real document head, router and Title and Meta services. The
 * head is filled before the service is created, because the service collects served structured
 * data while it is being built. The helpers then read tags, links and scripts back from the
 * document, so each test judges the resulting page and not the calls.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { SeoService } from './seo.service';

@Component({ template: '' })
class Page {}

let seo: SeoService;
beforeEach(() => {
  // Stands in for a page from the server. The old canonical link must be reused and the served
  // block must go at the first replacement.
  document.head.innerHTML =
    '<link rel="canonical" href="https://old.test/"><script type="application/ld+json">{"served":1}</script>';
  TestBed.configureTestingModule({ providers: [provideRouter([{ path: '**', component: Page }])] });
  seo = TestBed.inject(SeoService);
});

const tag = (key: string) =>
  document.querySelector(`meta[name="${key}"],meta[property="${key}"]`)?.getAttribute('content');
/**
 * Reads the href property, which the browser resolves to a whole address.
 */
const links = (rel: string) =>
  Array.from(document.querySelectorAll<HTMLLinkElement>(`link[rel="${rel}"]`), ({ href }) => href);
const blocks = () => Array.from(document.querySelectorAll('script'), ({ textContent }) => textContent ?? '');

it('describes a page by its address without query and fragment, and keeps what it is not told', async () => {
  await TestBed.inject(Router).navigateByUrl('/features?a=1#top');
  seo.update({ title: 'First', description: 'One', keywords: 'a, b', article: { author: 'Ann' } });
  // Leaves out keywords and article, so 'a, b' and 'Ann' below must come from the first call.
  seo.update({ title: 'Second', description: 'Two' });
  expect(document.title).toBe('Second');
  expect(links('canonical')).toEqual([`${location.origin}/features`]);
  expect(['og:url', 'robots', 'keywords', 'article:author', 'twitter:title'].map(tag)).toEqual([
    `${location.origin}/features`,
    'index, follow, max-image-preview:large',
    'a, b',
    'Ann',
    'Second',
  ]);
});

it('replaces structured data, and lets no text of it end the script', () => {
  seo.setJsonLd([{ a: 1 }, { b: 2 }]);
  seo.setJsonLd({ text: '</script><b>' });
  expect(blocks()).toEqual(['{"text":"\\u003c/script>\\u003cb>"}']);
  expect(JSON.parse(blocks()[0])).toEqual({ text: '</script><b>' });
  seo.removeJsonLd();
  expect(blocks()).toEqual([]);
});

it('names the English page as the default of all languages', () => {
  seo.setHreflang([{ lang: 'pt', path: '/pt' }]);
  // The second call must drop the 'pt' link of the first.
  seo.setHreflang([
    { lang: 'en', path: '/x' },
    { lang: 'fr', path: '/fr/x' },
  ]);
  expect(links('alternate')).toEqual(['/x', '/fr/x', '/x'].map((path) => location.origin + path));
});
