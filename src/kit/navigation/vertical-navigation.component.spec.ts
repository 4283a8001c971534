/*
 * Runs the whole vertical navigation, with its list, registry and a real router, and looks at what
 * is drawn. Each test opens its own component through one helper, then clicks rows or navigates
 * and waits until the rendering has settled before it checks. Covered are the name, the types of
 * entries, the aside and the panel that lies over the page.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatIconTestingModule } from '@angular/material/icon/testing';
import { provideRouter, Router } from '@angular/router';
import type { NavigationItem } from './navigation-item';
import { NavigationRegistry } from './navigation-registry.service';
import { VerticalNavigationComponent } from './vertical-navigation.component';

@Component({ template: '' })
class Page {}

/**
 * Builds the component and returns ways to act on it. The catch-all route lets a test navigate to
 * whatever path it likes.
 */
async function open(navigation: NavigationItem[], inputs: Record<string, unknown> = {}) {
  TestBed.configureTestingModule({
    imports: [MatIconTestingModule],
    providers: [provideRouter([{ path: '**', component: Page }])],
  });
  const fixture = TestBed.createComponent(VerticalNavigationComponent);
  // An input whose value is undefined is not set at all, so the component's own default stays. The
  // given inputs come last and so replace the name "main".
  for (const [name, value] of Object.entries({ navigation, name: 'main', ...inputs }))
    if (value !== undefined) fixture.componentRef.setInput(name, value);
  const openings: boolean[] = [];
  // Subscribed before the first rendering, so the list also proves that the initial state isn't
  // reported as a change.
  fixture.componentInstance.openedChanged.subscribe((isOpen) => openings.push(isOpen));
  await fixture.whenStable();

  const host: HTMLElement = fixture.nativeElement;
  return {
    fixture,
    host,
    openings,
    navigation: fixture.componentInstance,
    titles: () =>
      Array.from(host.querySelectorAll('span.title, p.title'), (title) => title.textContent!.trim()),
    // Takes the first row that contains the title, and throws if there is none. Titles in a test
    // must therefore not be part of an earlier row's text.
    click: async (title: string) => {
      const rows = [...host.querySelectorAll<HTMLElement>('.row')];
      rows.find((row) => row.textContent?.includes(title))!.click();
      await fixture.whenStable();
    },
    go: async (path: string) => {
      await TestBed.inject(Router).navigateByUrl(path);
      await fixture.whenStable();
    },
  };
}

const children: NavigationItem[] = [{ id: 'inside', type: 'basic', title: 'Inside', link: '/inside' }];

// The two cases take different ways: without a name the input's initial value is used, while an
// empty one passes through the transform. Either way nothing may be registered under the empty
// name.
it.each([{}, { name: '' }])('has a name of its own when it is given none: %j', async (inputs) => {
  const { navigation } = await open([], { name: undefined, ...inputs });
  expect(navigation.name()).toMatch(/^[a-z0-9]{10}$/);
  expect(TestBed.inject(NavigationRegistry).get('')).toBeUndefined();
});

// The divider has no title, and the badge's title counts as one of its own. "Deep" is missing at
// first because its group is closed.
it('draws every type of entry, and calls what an entry names', async () => {
  const call = vi.fn();
  const { host, titles, click } = await open([
    { id: 'group', type: 'group', title: 'Tools', children },
    { id: 'line', type: 'divider' },
    { id: 'act', type: 'basic', title: 'Act', function: call, badge: { title: 'New' } },
    { id: 'off', type: 'basic', title: 'Off', disabled: true, function: call },
    {
      id: 'out',
      type: 'basic',
      title: 'Out',
      link: 'https://out.test',
      externalLink: true,
      target: '_blank',
    },
    { id: 'more', type: 'collapsable', title: 'More', children: [{ id: 'm', type: 'basic', title: 'Deep' }] },
  ]);
  expect(titles()).toEqual(['Tools', 'Inside', 'Act', 'New', 'Off', 'Out', 'More']);
  expect(host.querySelector('hr')).toBeTruthy();
  expect(host.querySelector('a[target=_blank]')?.getAttribute('href')).toBe('https://out.test');
  await click('More');
  expect(titles()).toContain('Deep');
  // The disabled entry names the same function, so a single call proves that only "Act" reached
  // it.
  await click('Off');
  await click('Act');
  expect(call).toHaveBeenCalledTimes(1);
});

// A second click on the same aside closes it. In side mode a navigation closes the aside only, so
// the panel itself is still open at the end.
it('opens the children of an aside beside it, until the user goes elsewhere', async () => {
  const { navigation, host, click, go } = await open([
    { id: 'tools', type: 'aside', title: 'Tools', children },
    { id: 'off', type: 'aside', title: 'Off', disabled: true, children },
  ]);
  const aside = () => host.querySelector('.aside')?.textContent;
  await click('Tools');
  expect(aside()).toContain('Inside');
  await click('Tools');
  expect(aside()).toBeUndefined();
  // Goes past the list and calls the method directly: the component itself must refuse a disabled
  // item too.
  navigation.openAside({ id: 'off', type: 'aside', disabled: true });
  expect(aside()).toBeUndefined();
  await click('Tools');
  await go('/inside');
  expect(aside()).toBeUndefined();
  expect(host.classList).toContain('open');
});

// The panel starts closed and is opened by way of the registry, as a button elsewhere would do it.
// Choosing a page closes it, which gives the two reported changes: true, then false.
it('lies over the page on a small screen, and goes when a page is chosen', async () => {
  const { fixture, host, openings, go } = await open(children, { mode: 'over', opened: false });
  TestBed.inject(NavigationRegistry).get('main')!.toggle();
  await fixture.whenStable();
  expect(host.querySelector('[role=dialog]')).toBeTruthy();
  await go('/inside');
  expect(host.classList).toContain('closed');
  expect(host.querySelector('[aria-current=page]')?.textContent).toContain('Inside');
  expect(openings).toEqual([true, false]);

  // A destroyed navigation must leave the registry, or buttons would go on toggling a component
  // that is gone.
  fixture.destroy();
  expect(TestBed.inject(NavigationRegistry).get('main')).toBeUndefined();
});
