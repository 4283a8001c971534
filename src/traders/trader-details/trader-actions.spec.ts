/*
 * Has the store reject each listed action and checks that the action still resolves, with exactly
 * one notice. The actions share their names with the store's methods, so one name serves for both
 * the spy and the call.
 */
import { TestBed } from '@angular/core/testing';
import { NoticesService } from '../../core/notices/notices.service';
import { TradersService } from '../../core/traders/traders.service';
import { leave, provideApp } from '../../testing/app';
import { TraderActions } from './trader-actions';
import { TraderEditor } from './trader-editor';
import { TraderPage } from './trader-page';

it.each(['tradingStart', 'tradingStop', 'resetDatabase', 'refreshWhitelist', 'refreshLocks'] as const)(
  'says when %s has failed',
  async (action) => {
    // Stands for both kinds of notice, as resetDatabase reports through refused and the others
    // through failed.
    const told = vi.fn();
    provideApp(
      TraderActions,
      { provide: TraderPage, useValue: { id: 'a' } },
      { provide: TraderEditor, useValue: {} },
      { provide: NoticesService, useValue: { failed: told, refused: told } },
    );
    vi.spyOn(TestBed.inject(TradersService), action).mockRejectedValue(new Error('Not today'));
    await TestBed.inject(TraderActions)[action]();
    expect(told).toHaveBeenCalledOnce();
    leave();
  },
);
