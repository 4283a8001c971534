/*
 * Drives `kit-table` through a small host page and reads back what it renders. `openPage` builds
 * the page and returns helpers; the tests change the host's signals or click, wait until the page
 * is stable, then read the cells anew.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatIconRegistry } from '@angular/material/icon';
import { FakeMatIconRegistry } from '@angular/material/icon/testing';
import { CellDirective } from './cell.directive';
import type { Column } from './column';
import { TableComponent } from './table.component';

interface Payout {
  _id: string;
  to: string;
  amount?: number;
}

/**
 * Shared by the column list and the `kitCell` input; the table matches the two by title.
 */
const ACTIONS: Column<Payout> = { title: 'Actions', actions: true };

@Component({
  selector: 'payouts-page',
  imports: [CellDirective, TableComponent],
  template: `
    <kit-table label="Payouts" [columns]="columns" [rows]="rows()" [closing]="sum()">
      <ng-template let-payout [kitCell]="actions"
        ><button type="button" (click)="paid.push(payout._id)">Pay</button></ng-template
      >
    </kit-table>
  `,
})
class PayoutsComponent {
  /**
   * A missing amount sorts as 0, though its cell shows a dash.
   */
  readonly columns: Column<Payout>[] = [
    { title: 'To', text: ({ to }) => to, sort: ({ to }) => to },
    { title: 'Amount', text: ({ amount }) => amount, sort: ({ amount = 0 }) => amount, end: true },
    ACTIONS,
  ];
  readonly actions = ACTIONS;
  /**
   * They come sorted neither by name nor by amount, so an unsorted table can be told from a sorted
   * one.
   */
  readonly rows = signal<Payout[]>([
    { _id: 'a', to: 'Zoë', amount: 9 },
    { _id: 'b', to: 'Émile' },
    { _id: 'c', to: 'Franz', amount: 10 },
  ]);
  readonly sum = signal<Payout | undefined>(undefined);
  readonly paid: string[] = [];
}

async function openPage() {
  TestBed.configureTestingModule({
    providers: [{ provide: MatIconRegistry, useClass: FakeMatIconRegistry }],
  });
  const fixture = TestBed.createComponent(PayoutsComponent);
  await fixture.whenStable();
  const page: HTMLElement = fixture.nativeElement;
  const heads = Array.from(page.querySelectorAll('th'));
  return {
    payouts: fixture.componentInstance,
    stable: () => fixture.whenStable(),
    // Places count from 1, as `nth-child` does, hence the `place - 1` for `heads`.
    cells: (place: number) =>
      Array.from(page.querySelectorAll(`td:nth-child(${place})`), (cell) => cell.textContent.trim()),
    sortBy: async (place: number) => {
      heads[place - 1].querySelector('button')!.click();
      await fixture.whenStable();
      return heads[place - 1].getAttribute('aria-sort');
    },
    buttons: () => Array.from(page.querySelectorAll<HTMLButtonElement>('td button')),
  };
}

it('keeps a closing row last in any order', async () => {
  const page = await openPage();
  page.payouts.sum.set({ _id: 'sum', to: 'All', amount: 19 });
  // Three clicks pass through upwards, downwards and unsorted. Upwards, "All" would come first if
  // it were sorted with the rest.
  for (let order = 0; order < 3; order++) {
    await page.sortBy(1);
    expect(page.cells(1).at(-1)).toBe('All');
  }
});

it('sorts upwards, downwards and not at all, by value and not by what is written', async () => {
  const page = await openPage();
  expect(page.cells(2)).toEqual(['9', '—', '10']);
  expect(await page.sortBy(2)).toBe('ascending');
  expect(page.cells(2)).toEqual(['—', '9', '10']);
  expect(await page.sortBy(2)).toBe('descending');
  expect(page.cells(2)).toEqual(['10', '9', '—']);
  expect(await page.sortBy(2)).toBeNull();
  expect(page.cells(1)).toEqual(['Zoë', 'Émile', 'Franz']);
  await page.sortBy(1);
  // É sorts as a kind of E, before F; by character code it would come last.
  expect(page.cells(1)).toEqual(['Émile', 'Franz', 'Zoë']);
});

it("keeps a row's buttons with their row when the rows are loaded anew", async () => {
  const page = await openPage();
  // Belongs to row b, and is held across the reload on purpose.
  const pressed = page.buttons()[1];
  // Drops row a and makes new objects of the others, so only `_id` links them to the old rows.
  // Tracked by place, the held button would now pay c.
  page.payouts.rows.update((rows) => structuredClone(rows.slice(1)));
  await page.stable();
  pressed.click();
  expect(page.payouts.paid).toEqual(['b']);
});
