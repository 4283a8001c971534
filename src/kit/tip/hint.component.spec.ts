/*
 * Checks that the tooltip behind `kit-hint` opens on keyboard focus.
 */
import { FocusMonitor } from '@angular/cdk/a11y';
import { TestBed } from '@angular/core/testing';
import { HintComponent } from './hint.component';

it('shows its text to whoever comes with the keyboard', async () => {
  const fixture = TestBed.createComponent(HintComponent);
  fixture.componentRef.setInput('text', 'What it means');
  await fixture.whenStable();
  // The origin matters: Material's tooltip opens on focus only when it comes from the keyboard.
  TestBed.inject(FocusMonitor).focusVia(fixture.nativeElement, 'keyboard');
  // The tooltip opens in an overlay outside the fixture.
  await vi.waitFor(() =>
    expect(document.querySelector('.mat-mdc-tooltip')?.textContent).toBe('What it means'),
  );
});
