import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatDrawer, MatDrawerContainer, MatDrawerContent } from '@angular/material/sidenav';
import { DrawerFocusDirective } from './drawer-focus.directive';

@Component({
  selector: 'a-page',
  imports: [DrawerFocusDirective, MatDrawer, MatDrawerContainer, MatDrawerContent],
  template: `
    <mat-drawer-container>
      <mat-drawer #drawer [kitDrawerFocus]="takes()" [mode]="mode()"><button>Inside</button></mat-drawer>
      <mat-drawer-content><button (click)="drawer.toggle()">Menu</button></mat-drawer-content>
    </mat-drawer-container>
  `,
})
class PageComponent {
  readonly mode = signal<'over' | 'side'>('over');
  readonly takes = signal(true);
}

/** Opens the drawer with the key, or with the pointer when there is none. */
async function openDrawer({
  mode,
  key,
  takes = true,
}: {
  mode: 'over' | 'side';
  key: string;
  takes?: boolean;
}) {
  const fixture = TestBed.createComponent(PageComponent);
  fixture.componentInstance.mode.set(mode);
  fixture.componentInstance.takes.set(takes);
  await fixture.whenStable();
  const page: HTMLElement = fixture.nativeElement;
  document.body.append(page);
  const menu = Array.from(page.querySelectorAll('button')).find((button) => button.textContent === 'Menu')!;
  menu.focus();
  if (key) menu.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
  else menu.dispatchEvent(new MouseEvent('mousedown', { bubbles: true, detail: 1, buttons: 1 }));
  menu.click();
  await expect.poll(() => page.querySelector('.mat-drawer-opened')).toBeTruthy();
  await fixture.whenStable();
  return { fixture, page };
}

it.each([
  { mode: 'over', key: 'Enter', focused: 'Inside' },
  { mode: 'over', key: '', focused: 'Menu' },
  { mode: 'side', key: 'Enter', focused: 'Menu' },
] as const)('a drawer in mode $mode, opened with "$key", leaves the keyboard at $focused', async (one) => {
  const { fixture, page } = await openDrawer(one);
  await expect.poll(() => document.activeElement?.textContent).toBe(one.focused);

  document.activeElement!.dispatchEvent(
    new KeyboardEvent('keydown', { key: 'Escape', keyCode: 27, bubbles: true, cancelable: true }),
  );
  await fixture.whenStable();
  expect(!page.querySelector('.mat-drawer-opened')).toBe(one.mode === 'over');
});

it.each([
  { mode: 'over', focused: 'Inside' },
  { mode: 'side', focused: 'Menu' },
] as const)(
  'a drawer in mode $mode that leaves the keyboard has the next Tab lead to $focused',
  async (one) => {
    await openDrawer({ ...one, key: 'Enter', takes: false });
    expect(document.activeElement?.textContent).toBe('Menu');
    document.activeElement!.dispatchEvent(
      new KeyboardEvent('keydown', { key: 'Tab', bubbles: true, cancelable: true }),
    );
    expect(document.activeElement?.textContent).toBe(one.focused);
  },
);

it('leaves the keyboard to a dialog above drawer and page', async () => {
  await openDrawer({ mode: 'over', key: 'Enter', takes: false });
  const above = document.body.appendChild(document.createElement('button'));
  above.focus();
  above.dispatchEvent(new KeyboardEvent('keydown', { key: 'Tab', bubbles: true, cancelable: true }));
  expect(document.activeElement).toBe(above);
  above.remove();
});
