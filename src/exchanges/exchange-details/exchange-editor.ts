import { computed, DestroyRef, effect, inject, Service, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { injectQuery } from '@tanstack/angular-query-experimental';
import { firstValueFrom } from 'rxjs';
import { QueryService } from '../../core/backend/query.service';
import { CurrencyService } from '../../core/currency/currency.service';
import { ExchangesService } from '../../core/exchanges/exchanges.service';
import { NoticesService } from '../../core/notices/notices.service';
import { mergeEdits } from '../../core/store/merge-edits';
import { LoggerService } from '../../kit/logger/logger.service';
import { pairText, type ExchangeAccount, type Marketplace, type PairRef } from '../../records/exchange';
import { ExchangeScreen } from './exchange-screen';
import { changesOf, exchangeFormOf, type ExchangeForm, type ExchangeValues } from './settings/exchange-form';

export type PairListKind = 'whitelist' | 'blacklist';

/** The account that is open, and what its owner does with it. */
@Service({ autoProvided: false })
export class ExchangeEditor {
  private readonly queries = inject(QueryService);
  private readonly store = inject(ExchangesService);
  private readonly notices = inject(NoticesService);
  private readonly currencies = inject(CurrencyService);
  private readonly logger = inject(LoggerService);
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly life = inject(DestroyRef);

  readonly id = inject(ExchangeScreen).activeId();
  readonly exchangeQuery = injectQuery(this.queries.get<ExchangeAccount>('exchanges', () => this.id));
  readonly exchange = computed(() => this.exchangeQuery.data());
  readonly marketplaces = this.store.marketplacesList;
  private readonly marketQuery = injectQuery(
    this.queries.records(
      'markets',
      () => ({ exchange: this.exchange()?.which, $select: ['_id', 'bases', 'quotes', 'pairs'] }),
      { enabled: () => !!this.exchange()?.which },
    ),
  );
  /** What can be traded at the account's exchange, by pair text. */
  readonly pairs = computed(() => this.marketQuery.data()?.at(0)?.pairs);

  readonly editMode = signal(false);
  readonly exchangeForm = signal<ExchangeForm | undefined>(undefined);
  /** Which state of the account has filled the fields, by the time of its last change. */
  private filledFrom?: string;
  /** What the fields showed when they were filled or saved: all that differs from it has been changed since. */
  private before: ExchangeValues = {};
  readonly spinner = { updating: signal(false), balances: signal(false) };
  /** Why the balances could not be refreshed, until they are. */
  readonly balancesError = signal('');

  constructor() {
    this.logger.trace('Changing route', this.id);
    effect(() => {
      // An account that is deleted in another window can't be used here any more.
      if (this.exchange() && this.exchangeQuery.error()?.name === 'NotFound') void this.showList();
    });
  }

  get displayCurrency(): string {
    return this.currencies.currency;
  }

  /** What the balances were valued in: not always what this window shows, as the choice may be made in another one. */
  get balancesCurrency(): string {
    return this.exchange()?.balances?.currency ?? this.displayCurrency;
  }

  /** Who comes back after a cancel finds what was typed, unless the account has changed since. */
  toggleEditMode(on = !this.editMode(), account = this.exchange()): void {
    if (on && account && account.updatedAt !== this.filledFrom) {
      const form = exchangeFormOf(account);
      this.filledFrom = account.updatedAt;
      this.before = form.getRawValue();
      this.exchangeForm.set(form);
    }
    this.editMode.set(on);
  }

  getExchangeByAlias(alias: string | undefined): Partial<Marketplace> {
    return this.marketplaces().find((marketplace) => marketplace.alias === alias) ?? {};
  }

  /**
   * The one way to write to the account: changes follow each other, and each is made from what the account
   * holds by then, not from the copy on the screen.
   */
  change(changesOf: (account: ExchangeAccount) => Partial<ExchangeAccount>): Promise<ExchangeAccount> {
    return this.store.changeExchange(this.id, changesOf);
  }

  addPair(list: PairListKind, pair: PairRef): Promise<ExchangeAccount> {
    return this.change((account) => {
      const pairs = [...(account[list] ?? []), pair];
      return { [list]: list === 'whitelist' ? pairs.map(pairText) : pairs };
    });
  }

  removePair(list: PairListKind, { left, right }: PairRef): Promise<ExchangeAccount> {
    return this.change((account) => ({
      [list]: account[list]?.filter((pair) => pair.left !== left || pair.right !== right),
    }));
  }

  /** Puts a new account at its exchange; its credentials come next. */
  async selectWhichExchange(alias: string): Promise<void> {
    const { name, urls } = this.getExchangeByAlias(alias);
    try {
      const account = await this.change(() => ({ name, avatar: urls?.logo, which: alias }));
      this.toggleEditMode(true, account);
    } catch (error) {
      this.notices.failed('The exchange could not be chosen', error);
    }
  }

  /**
   * Resolves with the saved account while that is open; with nothing when it was refused, and then the user is told
   * why.
   */
  async updateExchange(): Promise<ExchangeAccount | undefined> {
    const form = this.exchangeForm()!;
    if (this.spinner.updating() && form.pristine) return undefined; // pressed twice
    const { before } = this;
    const typed = form.getRawValue();
    form.markAsPristine();
    this.spinner.updating.set(true);
    try {
      const account = await this.change((current) =>
        changesOf(mergeEdits(typed, before, exchangeFormOf(current).getRawValue()), current),
      );
      if (this.life.destroyed) return undefined; // questions about it would stand under another account
      this.notices.done('Saved');
      this.before = typed;
      if (form.pristine) this.toggleEditMode(false); // what was typed meanwhile is still to be saved
      return account;
    } catch (error) {
      form.markAsDirty();
      if (this.life.destroyed) this.notices.failed(`"${typed['name']}" could not be saved`, error);
      else void this.notices.refused(error);
      return undefined;
    } finally {
      this.spinner.updating.set(false);
    }
  }

  async deleteExchange(): Promise<void> {
    try {
      const removed = await firstValueFrom(this.store.deleteExchange(this.id));
      if (removed) await this.showList();
    } catch (error) {
      this.notices.failed('The account could not be deleted', error);
    }
  }

  async getBalances(): Promise<void> {
    this.spinner.balances.set(true);
    try {
      await this.store.getBalances(this.id, this.displayCurrency);
      this.balancesError.set('');
      void this.queries.invalidate('exchanges');
    } catch (error) {
      this.logger.error('The balances could not be refreshed', error);
      this.balancesError.set((error as Error).message);
    } finally {
      this.spinner.balances.set(false);
    }
  }

  private async showList(): Promise<void> {
    if (!this.life.destroyed) await this.router.navigate(['..'], { relativeTo: this.route });
  }
}
