/*
 * Holds the partner's profile, the lists that belong to it and the contracts on offer, and
 * publishes them as streams. `refresh` asks for the profile and the contracts side by side, then
 * needs the profile's id to ask for the six lists. Loads go through `attempt`, which catches their
 * errors and keeps the set of failed parts that `isUnknown` and `incomplete` read. Writes let
 * their errors through, and a changed contract is followed by a new load of the list rather than
 * an edit in place.
 */
import { computed, inject, Service, signal } from '@angular/core';
import { merge, type Observable } from 'rxjs';
import type { Page } from '../core/backend/backend.service';
import { messageOf, UNREACHABLE } from '../core/backend/failure';
import { QueryService } from '../core/backend/query.service';
import { CurrentValue } from '../core/store/current-value';
import { recordsOf } from '../core/store/queries';
import { RecordWrites } from '../core/store/record-writes.service';
import type {
  Affiliate,
  AffiliateClick,
  AffiliateCommission,
  AffiliateContract,
  AffiliateCoupon,
  AffiliateLink,
  AffiliatePayout,
  AffiliateReferral,
} from '../records/affiliate';
import { NEWEST } from './figures';

/**
 * The keys are also the names of the `CurrentValue` fields below, which lets `isUnknown` look up a
 * part by its key. Requests and the subscriptions in `watch` share these paths, so the two stay in
 * step.
 */
const PATHS = {
  affiliate: 'affiliates',
  contracts: 'affiliates/contracts',
  clicks: 'affiliates/clicks',
  commissions: 'affiliates/comissions',
  payouts: 'affiliates/payouts',
  coupons: 'affiliates/coupons',
  links: 'affiliates/links',
  referrals: 'referrals',
};

type Part = keyof typeof PATHS;

/**
 * The affiliate programme: the user's profile, what belongs to it, and the contracts on offer. A stream holds null
 * until its value is loaded. Users without a profile have no lists.
 */
@Service()
export class AffiliatesService {
  private readonly queries = inject(QueryService);
  private readonly records = inject(RecordWrites);

  private readonly affiliate = new CurrentValue<Affiliate>();
  private readonly clicks = new CurrentValue<AffiliateClick[]>();
  private readonly commissions = new CurrentValue<AffiliateCommission[]>();
  private readonly payouts = new CurrentValue<AffiliatePayout[]>();
  private readonly coupons = new CurrentValue<AffiliateCoupon[]>();
  private readonly links = new CurrentValue<AffiliateLink[]>();
  private readonly referrals = new CurrentValue<AffiliateReferral[]>();
  private readonly contracts = new CurrentValue<AffiliateContract[]>();

  readonly affiliate$ = this.affiliate.value$;
  readonly clicks$ = this.clicks.value$;
  readonly commissions$ = this.commissions.value$;
  readonly payouts$ = this.payouts.value$;
  readonly coupons$ = this.coupons.value$;
  readonly links$ = this.links.value$;
  readonly referrals$ = this.referrals.value$;
  /** Those that are active, the newest first. */
  readonly contracts$ = this.contracts.value$;

  /** What could not be loaded the last time. */
  private readonly failures = signal<ReadonlySet<Part>>(new Set());
  /** Whether there is any: it looks as if there were none. */
  readonly incomplete = computed(() => this.failures().size > 0);

  /** Whether nothing is known of one of these, since it could not be loaded. */
  isUnknown(...parts: Part[]): boolean {
    const failures = this.failures();
    // A failed part counts only while it holds no value. Clicks that fail on the first load give
    // true; if they fail on a later refresh, the older list is still held and this is false. An
    // empty array counts as known, since it is truthy.
    return parts.some((part) => failures.has(part) && !this[part].value);
  }

  /** Begins anew. What can't be loaded stays null; the console says why. */
  async loadAll(): Promise<void> {
    this.resetState();
    await this.refresh();
  }

  /** Loads everything, while the screens go on to show what they have. */
  async refresh(): Promise<void> {
    await Promise.all([this.loadAffiliate(), this.loadContracts()]);
    // The lists are queried by this id, so the profile has to be settled first. If the connection
    // was lost but an earlier profile is held, its id still serves.
    const id = this.affiliate.value?._id;
    if (!id) return;
    await Promise.all([
      this.loadClicks(id),
      this.loadCommissions(id),
      this.loadPayouts(id),
      this.loadCoupons(id),
      this.loadLinks(id),
      this.loadReferrals(id),
    ]);
  }

  /** Tells when something of the programme has changed on the back end, or may have. */
  watch(): Observable<unknown> {
    // Eight paths with two events each make 16 streams, to which the one for reconnection is
    // added.
    const changes = Object.values(PATHS).flatMap((path) =>
      (['created', 'patched'] as const).map((event) => this.queries.on(path, event)),
    );
    return merge(...changes, this.queries.watchReconnection());
  }

  loadAffiliate(): Promise<void> {
    // Taken before the request goes out, so that a later `expect`, such as the one in
    // `resetState`, can make this answer stale however late it arrives.
    const publish = this.affiliate.expect();
    const load = async () => publish((await this.find<Affiliate>(PATHS.affiliate, { $limit: 1 }))[0] ?? null);
    return this.attempt('affiliate', 'Failed to load affiliate profile', load, () => publish(null));
  }

  loadClicks(id: string): Promise<void> {
    return this.loadList(this.clicks, 'clicks', id);
  }

  loadCommissions(id: string): Promise<void> {
    return this.loadList(this.commissions, 'commissions', id);
  }

  loadPayouts(id: string): Promise<void> {
    return this.loadList(this.payouts, 'payouts', id);
  }

  loadCoupons(id: string): Promise<void> {
    return this.loadList(this.coupons, 'coupons', id);
  }

  loadLinks(id: string): Promise<void> {
    return this.loadList(this.links, 'links', id);
  }

  loadReferrals(id: string): Promise<void> {
    return this.loadList(this.referrals, 'referrals', id);
  }

  loadContracts(): Promise<void> {
    const publish = this.contracts.expect();
    console.log('[AffiliatesService] loadContracts: fetching...');
    const load = async () => {
      // The highest version comes first, and `activeContractOf` relies on that order when it takes
      // the first match.
      const query = { status: 'active', $sort: { version: -1 }, $limit: 10 };
      const answer = await this.queries
        .service(PATHS.contracts)
        .find<Page<AffiliateContract> | AffiliateContract[]>({ query });
      console.log('[AffiliatesService] loadContracts: raw result', answer);
      const contracts = recordsOf(answer);
      console.log('[AffiliatesService] loadContracts: parsed contracts', contracts);
      publish(contracts);
    };
    // Unless the connection was lost, a failure leaves an empty array here, not null.
    // `isUnknown('contracts')` is then false, while `incomplete` is still true.
    return this.attempt('contracts', '[AffiliatesService] Failed to load contracts', load, () => publish([]));
  }

  /** Joins the programme. Like all writes here, it rejects with the back end's error. */
  async createAffiliate(): Promise<Affiliate> {
    const publish = this.affiliate.expect();
    const affiliate = await this.records.create<Affiliate>(PATHS.affiliate, {}, 'partner account');
    publish(affiliate);
    return affiliate;
  }

  async createCoupon(data: Partial<AffiliateCoupon>): Promise<AffiliateCoupon> {
    const coupon = await this.records.create<AffiliateCoupon>(PATHS.coupons, data, 'coupon');
    // This can't reject, since `attempt` catches the errors of a load: the caller gets the new
    // coupon even if the list could not be loaded again.
    if (data.affiliateId) await this.loadCoupons(data.affiliateId);
    return coupon;
  }

  async createContract(data: Partial<AffiliateContract>): Promise<AffiliateContract> {
    const contract = await this.records.create<AffiliateContract>(PATHS.contracts, data, 'contract');
    await this.loadContracts();
    return contract;
  }

  activateContract(id: string): Promise<void> {
    return this.changeContract(id, 'active');
  }

  archiveContract(id: string): Promise<void> {
    return this.changeContract(id, 'archived');
  }

  /** What was asked for before is dropped when it arrives. */
  resetState(): void {
    const { affiliate, clicks, commissions, payouts, coupons, links, referrals, contracts } = this;
    for (const value of [affiliate, clicks, commissions, payouts, coupons, links, referrals, contracts])
      value.expect()(null);
  }

  private async changeContract(id: string, status: AffiliateContract['status']): Promise<void> {
    await this.queries.service(PATHS.contracts).patch(id, { status });
    // Reached only once the patch has succeeded. As only active contracts are asked for, an
    // archived one drops out of `contracts$` here.
    await this.loadContracts();
  }

  private loadList<T>(
    list: CurrentValue<T[]>,
    name: keyof typeof NEWEST,
    affiliateId: string,
  ): Promise<void> {
    const publish = list.expect();
    // `coverageOf` goes by the same limits: a list that has reached its limit may not be the
    // whole.
    const query = { affiliateId, $sort: { createdAt: -1 }, $limit: NEWEST[name] };
    return this.attempt(name, `Failed to load ${name}`, async () =>
      publish(await this.find<T>(PATHS[name], query)),
    );
  }

  private async attempt(
    part: Part,
    failure: string,
    load: () => Promise<void>,
    otherwise?: () => void,
  ): Promise<void> {
    // A function, because the set must be read after the load has ended. Several loads run at
    // once, and a copy taken at the start would undo what the others have recorded meanwhile: if
    // clicks and links both failed, only the later one would remain.
    const failures = () => [...this.failures()].filter((other) => other !== part);
    try {
      await load();
      this.failures.set(new Set(failures()));
    } catch (error) {
      console.error(failure, error);
      // Without a connection, what is known stays.
      if (messageOf(error) !== UNREACHABLE) otherwise?.();
      this.failures.set(new Set([...failures(), part]));
    }
  }

  private async find<T>(path: string, query: object): Promise<T[]> {
    return recordsOf(await this.queries.service(path).find<Page<T> | T[]>({ query }));
  }
}
