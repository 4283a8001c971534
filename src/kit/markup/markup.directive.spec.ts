/*
 * Renders the directive in a small host component and checks both of its jobs. The first table
 * compares the markup that reaches the page with what may be left of it; the second clicks on
 * links and checks whether the router or the browser gets them. Both go through the same helper,
 * which returns the element that carries the directive.
 */
import { Component, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { MarkupDirective } from './markup.directive';

@Component({ selector: 'a-message', imports: [MarkupDirective], template: `<div [markup]="text()"></div>` })
class MessageComponent {
  readonly text = input.required<string>();
}

/**
 * The input has to be set before the wait, since it is required and read by the first rendering.
 * The first child of the host is the div whose inner markup the directive writes.
 */
async function show(text: string): Promise<HTMLElement> {
  const fixture = TestBed.createComponent(MessageComponent);
  fixture.componentRef.setInput('text', text);
  await fixture.whenStable();
  return fixture.nativeElement.firstChild;
}

// What is left has passed the directive, Angular's sanitizer and the parser, so it is compared as
// the browser writes it out: the parser adds the tbody, and Angular puts "unsafe:" before the
// script address.
it.each([
  {
    what: 'structure stays',
    text: '<h3>Plan</h3><ul><li>Buy <b>low</b></li></ul><table><tr><td colspan="2">5 &lt; 6</td></tr></table>',
    left: '<h3>Plan</h3><ul><li>Buy <b>low</b></li></ul><table><tbody><tr><td colspan="2">5 &lt; 6</td></tr></tbody></table>',
  },
  { what: 'a text without markup', text: 'ADX > 22 & rising', left: 'ADX &gt; 22 &amp; rising' },
  {
    what: 'a link laid over the page',
    text: '<a href="https://evil.test" class="fixed inset-0" style="position:fixed" target="top">Sign in</a>',
    left: '<a href="https://evil.test">Sign in</a>',
  },
  {
    what: 'names that labels, scripts and shortcuts go by',
    text: '<p id="main" name="x" data-a="1" role="alert" aria-live="assertive" tabindex="1" accesskey="s">Hi</p>',
    left: '<p>Hi</p>',
  },
  {
    what: 'a dialog that opens by itself',
    text: '<dialog open>Pay now</dialog>',
    left: '<dialog>Pay now</dialog>',
  },
  {
    what: 'pictures that report home',
    text: `<img src="https://evil.test/?balance=5" alt="chart" onerror="x()"><img src="/\\evil.test/x"><img srcset="//evil.test/x"><table background="https://evil.test/x"></table>`,
    left: '<img alt="chart"><img><img><table></table>',
  },
  { what: 'our own pictures', text: '<img src="/assets/a.svg">', left: '<img src="/assets/a.svg">' },
  {
    what: 'what runs',
    text: '<script>x()</script><svg onload="x()"></svg><a href="javascript:x()">a</a><iframe src="/"></iframe>b',
    left: '<a href="unsafe:javascript:x()">a</a>b',
  },
])('$what', async ({ text, left }) => {
  expect((await show(text)).innerHTML).toBe(left);
});

it.each([
  { href: '/traders?a=1', goes: '/traders?a=1' },
  { href: '/traders', ctrlKey: true, goes: undefined },
  { href: 'https://elsewhere.test/', goes: undefined },
  { href: '//elsewhere.test/', goes: undefined },
  { href: '/\\elsewhere.test/', goes: undefined },
])('a click on $href (ctrl: $ctrlKey) takes the router to $goes', async ({ href, ctrlKey, goes }) => {
  // The mock records the address and keeps the router from really navigating.
  const router = vi.spyOn(TestBed.inject(Router), 'navigateByUrl').mockResolvedValue(true);
  const message = await show(`<a href="${href}"><b>there</b></a>`);
  let leftToBrowser = true;
  // The event bubbles up to this listener after the directive has handled it, so the flag shows
  // the directive's decision. Only then is the default prevented, lest the test follow the link.
  message.parentElement!.addEventListener('click', (event) => {
    leftToBrowser = !event.defaultPrevented;
    event.preventDefault();
  });
  // The click starts at the b inside the link, so the link must be found from a descendant.
  message
    .querySelector('b')!
    .dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, ctrlKey }));
  // Without a call there is no first argument, which matches an undefined goal.
  expect(router.mock.calls[0]?.[0]).toBe(goes);
  expect(leftToBrowser).toBe(!goes);
});
