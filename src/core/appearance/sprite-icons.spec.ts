/*
 * Checks how icons named as set and icon reach the page. Two icons of one set are drawn from a
 * single faked HTTP answer, then the first is renamed through its input, once to a name in the
 * sprite and once to one that it lacks.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { Component, ErrorHandler, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatIcon } from '@angular/material/icon';
import { IconsModule } from './icons.module';

@Component({
  template: '<mat-icon [svgIcon]="first()" /><mat-icon svgIcon="feather:sun" />',
  imports: [IconsModule, MatIcon],
})
class IconsPage {
  readonly first = input('feather:sun');
}

/**
 * The longer name comes first, so a search for "sun" without its closing quote would cut out the
 * wrong drawing. Only one has a fill, which shows whether attributes survive the cutting.
 */
const SPRITE =
  '<svg><defs><svg id="sunrise"><path d="M1"/></svg><svg id="sun" fill="none"><path d="M2"/></svg></defs></svg>';

it('draws the named icons of a set from one reading, and tells of a name that the set lacks', () => {
  const errors = { handleError: vi.fn() };
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting(), { provide: ErrorHandler, useValue: errors }],
  });
  const page = TestBed.createComponent(IconsPage);
  page.detectChanges();
  const http = TestBed.inject(HttpTestingController);
  // Fails if each of the two icons had sent a request of its own.
  http.expectOne('assets/icons/feather.svg').flush(SPRITE);
  const icons = (): (string | undefined)[] =>
    Array.from(page.nativeElement.querySelectorAll('mat-icon'), (icon: Element) => {
      const svg = icon.querySelector('svg');
      return svg ? `${svg.getAttribute('fill')} ${svg.innerHTML}` : undefined;
    });
  expect(icons()).toEqual(['none <path d="M2"></path>', 'none <path d="M2"></path>']);

  page.componentRef.setInput('first', 'feather:sunrise');
  page.detectChanges();
  // The missing fill attribute is read as null, which the template string turns into text.
  expect(icons()[0]).toBe('null <path d="M1"></path>');
  expect(errors.handleError).not.toHaveBeenCalled();

  page.componentRef.setInput('first', 'feather:moon');
  page.detectChanges();
  expect(errors.handleError).toHaveBeenCalledOnce();
  expect(icons()[1]).toContain('M2');
  // No request is left open: the later names were looked up in the text already read.
  http.verify();
});
