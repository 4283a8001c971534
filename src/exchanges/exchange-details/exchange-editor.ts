import { computed, inject, linkedSignal, Service, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { injectQuery } from '@tanstack/angular-query-experimental';
import { firstValueFrom, map, tap } from 'rxjs';
import type { Page } from '../../core/backend/backend.service';
import { QueryService } from '../../core/backend/query.service';
import { CurrencyService } from '../../core/currency/currency.service';
import { ExchangesService } from '../../core/exchanges/exchanges.service';
import { recordsOf } from '../../core/store/queries';
import { ConfirmationService } from '../../kit/confirmation/confirmation.service';
import { escapeMarkup } from '../../kit/confirmation/escape-markup';
import { LoggerService } from '../../kit/logger/logger.service';
import type { ExchangeAccount, Market, Marketplace } from '../../records/exchange';
import { errorRecordOf, FailureNotices } from '../failures';
import { changesOf, exchangeFormOf, type ExchangeForm } from './settings/exchange-form';

/** The account that is open, and what its owner does with it. */
@Service({ autoProvided: false })
export class ExchangeEditor {
  private readonly queries = inject(QueryService);
  private readonly store = inject(ExchangesService);
  private readonly questions = inject(ConfirmationService);
  private readonly failures = inject(FailureNotices);
  private readonly logger = inject(LoggerService);
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);

  readonly activeId = toSignal(
    this.route.paramMap.pipe(
      map((params) => params.get('id') ?? ''),
      tap((id) => this.logger.trace('Changing route', id)),
    ),
    { requireSync: true },
  );
  readonly exchangeQuery = injectQuery(this.queries.get<ExchangeAccount>('exchanges', this.activeId));
  readonly exchange = computed(() => this.exchangeQuery.data());
  readonly marketplaces = this.store.marketplacesList;
  private readonly marketQuery = injectQuery(
    this.queries.find<Page<Market>>(
      'markets',
      () => ({ exchange: this.exchange()?.which, $select: ['_id', 'bases', 'quotes', 'pairs'] }),
      { enabled: () => !!this.exchange()?.which },
    ),
  );
  /** What can be traded at the account's exchange, by pair text. */
  readonly pairs = computed(() => recordsOf(this.marketQuery.data()).at(0)?.pairs);

  /** Stays when another account is opened. */
  readonly selectedTab = signal(0);
  /** What is being typed belongs to one account: another one opens with what it has. */
  readonly editMode = linkedSignal({ source: this.activeId, computation: () => false });
  readonly exchangeForm = signal<ExchangeForm | undefined>(undefined);
  /** What the fields were filled from. */
  private filledFrom?: ExchangeAccount;
  readonly spinner = { updating: signal(false), balances: signal(false) };
  /** Why the balances could not be refreshed, until they are. */
  readonly balancesError = linkedSignal({ source: this.activeId, computation: () => '' });
  /** Amounts stay in the currency in which they were asked for, also when the user chooses another one. */
  readonly displayCurrency = inject(CurrencyService).currency;

  /** Who comes back after a cancel finds what was typed, unless the account has changed since. */
  toggleEditMode(on = !this.editMode(), account = this.exchange()): void {
    if (on && account && account !== this.filledFrom) {
      this.filledFrom = account;
      this.exchangeForm.set(exchangeFormOf(account));
    }
    this.editMode.set(on);
  }

  getExchangeByAlias(alias: string | undefined): Partial<Marketplace> {
    return this.marketplaces().find((marketplace) => marketplace.alias === alias) ?? {};
  }

  /** Puts a new account at its exchange; its credentials come next. */
  async selectWhichExchange(alias: string): Promise<void> {
    const { name, urls } = this.getExchangeByAlias(alias);
    try {
      const account = await this.patch({ name, avatar: urls?.logo, which: alias });
      if (account._id === this.activeId()) this.toggleEditMode(true, account);
    } catch (error) {
      this.failures.tell('The exchange could not be chosen', error);
    }
  }

  /** Resolves with the saved account, or with nothing when it was refused: then the user is told why. */
  async updateExchange(): Promise<ExchangeAccount | undefined> {
    this.spinner.updating.set(true);
    try {
      const account = await this.patch(changesOf(this.exchangeForm()!, this.exchange()!));
      if (account._id === this.activeId()) this.toggleEditMode(false);
      return account;
    } catch (error) {
      this.explain(error);
      return undefined;
    } finally {
      this.spinner.updating.set(false);
    }
  }

  async deleteExchange(): Promise<void> {
    try {
      const removed = await firstValueFrom(this.store.deleteExchange(this.exchange()!._id));
      if (removed && removed._id === this.activeId()) {
        await this.router.navigate(['..'], { relativeTo: this.route });
      }
    } catch (error) {
      this.failures.tell('The account could not be deleted', error);
    }
  }

  async getBalances(): Promise<void> {
    const { _id } = this.exchange()!;
    this.spinner.balances.set(true);
    try {
      await this.store.getBalances(_id, this.displayCurrency);
      this.balancesError.set('');
      void this.queries.invalidate('exchanges');
    } catch (error) {
      this.logger.error('The balances could not be refreshed', error);
      if (_id === this.activeId()) this.balancesError.set((error as Error).message);
    } finally {
      this.spinner.balances.set(false);
    }
  }

  /** Writes to the account that is shown, which then is what the server has made of it. */
  async patch(changes: Partial<ExchangeAccount>): Promise<ExchangeAccount> {
    const { _id } = this.exchange()!;
    const account = await firstValueFrom(this.store.updateExchange(_id, changes));
    // Nobody is to find it in the cache who has opened another account, or signed out, meanwhile.
    if (this.exchange()?._id === _id) this.queries.setData(['exchanges', 'get', _id], account);
    return account;
  }

  private explain(error: unknown): void {
    const { code, name, message = '' } = errorRecordOf(error);
    void this.questions.ask({
      title: ['Error', code, name && `(${name})`].filter(Boolean).join(' '),
      message: escapeMarkup(message),
      icon: { name: 'heroicons_outline:exclamation', tone: 'warning' },
      confirm: { show: false, label: '' },
      cancel: { label: 'Ok' },
    });
  }
}
