import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, RouterLink } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { MediaWatcherService } from '../media/media-watcher.service';
import { ListDrawerComponent } from './list-drawer.component';
import { RecordHeadingDirective } from './record-heading.directive';

const isListed = signal(true);

@Component({
  selector: 'a-list',
  imports: [ListDrawerComponent, RouterLink],
  template: `
    <kit-list-drawer label="Notes" widthKey="width" [introduction]="{ heading: '', text: '', cards: [] }">
      @if (isListed()) {
        <a routerLink="one">One</a>
      }
    </kit-list-drawer>
  `,
})
class ListComponent {
  readonly isListed = isListed;
}

@Component({
  selector: 'a-record',
  imports: [RecordHeadingDirective],
  template: '<h2 kitRecordHeading>One</h2>',
})
class RecordComponent {}

it.each([
  { key: 'Enter', opened: 'H2', closed: 'A' },
  { key: 'Enter', opened: 'H2', closed: 'SECTION', gone: true },
  { key: '', opened: 'A', closed: 'A' },
])(
  'a record opened with $key leaves the keyboard at $opened, and once closed at $closed',
  async ({ key, opened, closed, gone = false }) => {
    isListed.set(true);
    const routes = [
      { path: '', component: ListComponent, children: [{ path: ':id', component: RecordComponent }] },
    ];
    TestBed.configureTestingModule({
      providers: [provideRouter(routes), { provide: MediaWatcherService, useValue: { matches: () => true } }],
    });
    const harness = await RouterTestingHarness.create('/');
    const page = harness.fixture.nativeElement as HTMLElement;
    document.body.append(page);

    const row = page.querySelector('a')!;
    row.focus();
    if (key) row.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
    else row.dispatchEvent(new MouseEvent('mousedown', { bubbles: true, detail: 1, buttons: 1 }));
    row.click();
    await expect.poll(() => page.querySelector('h2')).toBeTruthy();
    await harness.fixture.whenStable();
    await expect.poll(() => document.activeElement?.tagName).toBe(opened);

    isListed.set(!gone);
    await harness.navigateByUrl('/');
    await expect.poll(() => document.activeElement?.tagName).toBe(closed);
  },
);
