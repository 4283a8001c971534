/*
 * Reads and writes exchange accounts, and reads what can be traded on an exchange. The lists of
 * accounts and marketplaces are queries, offered as signals and streams; the single account, the
 * connected accounts, the market and the downloads are held in CurrentValue objects that the
 * methods fill. Such a method calls `expect()` before it sends its request and publishes the
 * answer with the function it got. `changeExchange` sends through `updateExchange`, so both share
 * one log line and one way to `exchange$`. Failures differ by method: a search gives an empty list
 * and a lookup gives null, while `getConnectedExchanges` rejects.
 */
import { computed, inject, Service } from '@angular/core';
import { catchError, defer, filter, firstValueFrom, map, of, tap, type Observable } from 'rxjs';
import type {
  DownloadRequest,
  DownloadWebhookEvent,
  ExchangeAccount,
  Market,
  Marketplace,
} from '../../records/exchange';
import type { Page } from '../backend/backend.service';
import type { Query } from '../backend/query.service';
import { environment } from '../environment';
import type { Country } from '../../records/user';
import { UserService } from '../session/user.service';
import { CurrentValue } from '../store/current-value';
import { injectQueryOnDemand, toObservableOnDemand } from '../store/on-demand';
import { recordsOf, sortedBy, type Sort } from '../store/queries';
import { SessionStore } from '../store/session-store';

/** The user's exchange accounts, the supported exchanges, and what can be traded there. */
@Service()
export class ExchangesService extends SessionStore {
  protected readonly path = 'exchanges';
  private readonly users = inject(UserService);

  /** For screens that show the accounts themselves: `injectQuery(store.list)`. */
  readonly list = this.queries.find<Page<ExchangeAccount>>('exchanges', () => sortedBy(this.sort()), {
    enabled: this.signedIn,
  });
  readonly exchangesQuery = injectQueryOnDemand(this.list);
  readonly exchanges = computed(() => this.exchangesQuery.data());
  readonly exchangesList = computed(() => recordsOf(this.exchanges()));
  /**
   * Holds back undefined until there is a page, so a subscriber's first value is a real answer. A
   * page without accounts passes, being an object.
   */
  readonly exchanges$ = toObservableOnDemand(this.exchanges).pipe(filter((page) => !!page));

  /**
   * Unlike the accounts, this query isn't tied to `signedIn` here. It asks for one page of at most
   * 150, already sorted by name.
   */
  readonly marketplacesQuery = injectQueryOnDemand(
    this.queries.find<Page<Marketplace>>('marketplaces', () => ({ $limit: 150, $sort: { name: 1 } })),
  );
  readonly marketplaces = computed(() => this.marketplacesQuery.data());
  readonly marketplacesList = computed(() => recordsOf(this.marketplaces()));
  readonly marketplaces$ = toObservableOnDemand(this.marketplaces).pipe(filter((page) => !!page));

  private readonly exchange = new CurrentValue<ExchangeAccount>();
  private readonly connectedExchanges = new CurrentValue<Page<ExchangeAccount>>();
  /** Undefined parts mean that nothing is known of the exchange. */
  private readonly market = new CurrentValue<Partial<Pick<Market, 'bases' | 'quotes' | 'pairs'>>>();
  /**
   * A published record has one key, the id of the account that was asked about, and subscribers
   * look up their events under it.
   */
  private readonly downloads = new CurrentValue<Record<string, DownloadWebhookEvent[]>>();

  readonly exchange$ = this.exchange.value$;
  readonly connectedExchanges$ = this.connectedExchanges.value$;
  /**
   * `&&` rather than `?.` keeps two cases apart: null stays null before the first answer, and
   * undefined says that the exchange is unknown. With `?.` both would be undefined.
   */
  readonly bases$ = this.market.value$.pipe(map((market) => market && market.bases));
  readonly quotes$ = this.market.value$.pipe(map((market) => market && market.quotes));
  readonly pairs$ = this.market.value$.pipe(map((market) => market && market.pairs));
  readonly downloads$ = this.downloads.value$;
  readonly countries$ = this.users.countries$;

  getExchanges(sort?: Sort): Promise<void> {
    return this.reload(sort);
  }

  async getConnectedExchanges(): Promise<Page<ExchangeAccount>> {
    const publish = this.connectedExchanges.expect();
    const accounts = this.queries.service('exchanges');
    const answer = await accounts.find<Page<ExchangeAccount>>({ query: { connected: true } });
    publish(answer);
    return answer;
  }

  /**
   * Publishes nothing when the lookup gives null, and resolves all the same. Callers that need to
   * know whether the account exists use `getExchangeByIdDirect`.
   */
  async getExchangeById(id: string): Promise<void> {
    const publish = this.exchange.expect();
    const account = await this.getExchangeByIdDirect(id);
    if (account) publish(account);
  }

  /** Resolves with null when there is no such account. */
  getExchangeByIdDirect(id: string): Promise<ExchangeAccount | null> {
    const accounts = this.queries.service('exchanges');
    // Every rejection ends as null, a broken connection included, so null alone doesn't prove that
    // the account is gone.
    return accounts.get<ExchangeAccount>(String(id)).catch(() => null);
  }

  searchExchangesWithQuery(query: Query): Observable<ExchangeAccount[]> {
    // The request starts on subscription, and once more for each further one. An error thrown
    // while it is being started also reaches `catchError`.
    return defer(() => this.queries.readRecords('exchanges', query)).pipe(
      catchError((error: unknown) => {
        // The caller gets an empty list either way, so only the log tells a failure from a search
        // without matches.
        this.logger.error('Error while searching exchanges', error);
        return of([]);
      }),
    );
  }

  /** Takes the exchange as an account names it in `which`. */
  async getMarketsBasesAndQuotes(exchange: string): Promise<void> {
    const publish = this.market.expect();
    const query = { exchange: String(exchange), $select: ['_id', 'bases', 'quotes', 'pairs'] };
    // Only the first record counts. Without one, `market` is undefined and so are all three parts,
    // but the object around them is still published: that replaces the parts of the exchange asked
    // for before.
    const [market] = await this.queries.readRecords('markets', query);
    publish({ bases: sorted(market?.bases), quotes: sorted(market?.quotes), pairs: market?.pairs });
  }

  /** The account's new balances stand in the account afterwards. */
  getBalances(exchangeId: string, currency: string): Promise<unknown> {
    return this.queries.service('exchanges/balance').create({ exchangeId, currency });
  }

  /**
   * `getLastDownloadedData` finds the events of this download by the same nonce and account, so
   * the caller has to keep the nonce.
   */
  dataDownload(
    exchangeId: string,
    nonce: string,
    options: Pick<DownloadRequest, 'overrides'> = {},
  ): Promise<unknown> {
    const provider = environment.provider || 'docker';
    return this.queries.service('exchanges/download').create({ exchangeId, nonce, provider, ...options });
  }

  async getLastDownloadedData(
    exchangeId: string,
    nonce: string,
  ): Promise<Page<DownloadWebhookEvent> | undefined> {
    const publish = this.downloads.expect();
    // The ten newest events of this one download, latest first.
    const query = { $limit: 10, $sort: { createdAt: -1 }, event: 'download', nonce, exchangeId };
    try {
      const webhooks = this.queries.service('exchanges/download/webhooks');
      const answer = await webhooks.find<Page<DownloadWebhookEvent>>({ query });
      // The stream gets the bare events under the account's id, while the caller gets the whole
      // page. After a failure nothing is published.
      publish({ [exchangeId]: recordsOf(answer) });
      return answer;
    } catch {
      return undefined; // progress is asked for again in a moment
    }
  }

  getMarketplaces(): Promise<void> {
    return this.queries.refetch('marketplaces');
  }

  /**
   * Needs no sorting of its own, because the marketplaces query already asks for them by name.
   */
  getMarketplacesSortedByNameAZ(): Promise<void> {
    return this.getMarketplaces();
  }

  getMarketplacesSortedByNameAZSimplified(): Promise<void> {
    return this.getMarketplaces();
  }

  getCountries(): Observable<Country[]> {
    return this.users.getCountries();
  }

  /**
   * Starts with an empty account; exchange and credentials follow through `updateExchange`.
   */
  createExchange(): Observable<ExchangeAccount> {
    return this.add({}, 'exchange account');
  }

  updateExchange(id: string, changes: Partial<ExchangeAccount>): Observable<ExchangeAccount> {
    // Nothing is logged, expected or sent before somebody subscribes, and each subscription sends
    // the change again.
    return defer(() => {
      // Only the names: the values hold the account's secrets.
      this.logger.trace('Updating', id, Object.keys(changes));
      return this.write<ExchangeAccount>('PATCH', id, changes, this.exchange.expect());
    });
  }

  /** For changes that are made from the record itself, such as one more entry in a list. */
  changeExchange(
    id: string,
    changesOf: (account: ExchangeAccount) => Partial<ExchangeAccount>,
  ): Promise<ExchangeAccount> {
    // `changesOf` has to build on the account it is given, not on one the caller holds, or an
    // earlier change could be undone. `isShown` is false for a field named in
    // `requiredCredentials`: with 'secret' listed there, it is false for 'secret' and true for
    // 'blacklist'. An account without that list has all its fields count as shown.
    return this.records.change('exchanges', id, changesOf, {
      send: (changes) => firstValueFrom(this.updateExchange(id, changes)),
      // A credential never comes back, so whether it was stored only the time can tell.
      isShown: (field, { requiredCredentials }) => !requiredCredentials?.includes(field),
    });
  }

  deleteExchange(id: string): Observable<ExchangeAccount> {
    return this.write<ExchangeAccount>('DELETE', id).pipe(
      tap((account) => this.logger.log('deleted', account)),
    );
  }
}

function sorted(codes: string[] | undefined): string[] | undefined {
  // Sorts a copy, since `sort` works in place and would reorder the record's own array. Undefined
  // passes through, so that an unknown exchange stays recognisable.
  return codes && [...codes].sort((a, b) => a.localeCompare(b));
}
