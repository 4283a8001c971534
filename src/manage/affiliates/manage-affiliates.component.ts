/*
 * Shows the affiliates and their contracts, and lets staff activate, archive and add contracts.
 * Both lists are read through ListReader into signals, from which the counts and the contract
 * names in the table are derived. They are read on creation and again when the store's watch
 * emits. A change to a contract goes through the store first and is followed by a new read of the
 * contracts, so nothing is altered locally. A failed read keeps the earlier list, while a failed
 * change leaves its message in `refusal`.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { MatButtonToggleModule } from '@angular/material/button-toggle';
import { MatIcon } from '@angular/material/icon';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { throttleTime } from 'rxjs';
import { AffiliatesService } from '../../affiliates';
import type { Column } from '../../kit/table/column';
import { TableComponent } from '../../kit/table/table.component';
import type { Affiliate, AffiliateContract } from '../../records/affiliate';
import { ago } from '../parts/ago';
import { CountCardComponent } from '../parts/count-card.component';
import { FailureComponent } from '../parts/failure.component';
import { ListReader } from '../parts/list-reader';
import { PanelComponent } from '../parts/panel.component';
import { ContractFormComponent } from './contract-form.component';

const MOST_AFFILIATES = 200;
const CONTRACT_TONES: Record<string, string> = {
  active: 'bg-profit-soft text-profit',
  draft: 'bg-info-soft text-info',
  expired: 'bg-loss-soft text-loss',
};
const AFFILIATE_TONES: Record<string, string> = {
  active: 'bg-profit-soft text-profit',
  pending: 'bg-warning-soft text-warning',
  suspended: 'bg-loss-soft text-loss',
};

/** All partners of the affiliate programme, and the contracts under which they earn. */
@Component({
  selector: 'manage-affiliates',
  imports: [
    ContractFormComponent,
    CountCardComponent,
    MatButton,
    MatButtonToggleModule,
    MatIcon,
    FailureComponent,
    MatProgressSpinner,
    PanelComponent,
    TableComponent,
  ],
  providers: [ListReader],
  templateUrl: './manage-affiliates.component.html',
  host: { class: 'flex flex-col gap-6 p-4 sm:p-6' },
})
export class ManageAffiliatesComponent {
  private readonly store = inject(AffiliatesService);
  private readonly lists = inject(ListReader);

  protected readonly activeTab = signal<'overview' | 'contracts'>('overview');
  protected readonly affiliates = signal<readonly Affiliate[]>([]);
  /** Drafts and old ones too, which the store's own list leaves out. */
  protected readonly contracts = signal<readonly AffiliateContract[]>([]);
  protected readonly loading = signal(true);
  protected readonly showCreateForm = signal(false);
  /** Of the contract that is being activated or archived. */
  protected readonly changing = signal('');
  protected readonly refusal = signal('');

  protected readonly most = MOST_AFFILIATES;
  protected readonly contractTones = CONTRACT_TONES;
  /**
   * Unknown only while there is nothing to show: when a later read fails, the earlier list stays
   * and its count with it. The name has to be the very one that loadAllAffiliates passes to the
   * reader.
   */
  protected readonly areAffiliatesUnknown = computed(
    () => !this.affiliates().length && this.lists.isMissing('all affiliates'),
  );
  protected readonly areContractsUnknown = computed(
    () => !this.contracts().length && this.lists.isMissing('contracts'),
  );
  protected readonly activeContractsCount = computed(() => countActive(this.contracts()));
  protected readonly activeAffiliatesCount = computed(() => countActive(this.affiliates()));
  protected readonly columns: Column<Affiliate>[] = [
    { title: 'User ID', text: ({ userId }) => userId, tone: () => 'font-mono' },
    {
      title: 'Status',
      text: ({ status }) => status,
      // A status without a tone in the table still gets the plain badge.
      tone: ({ status }) => `badge ${AFFILIATE_TONES[status] ?? ''}`,
    },
    { title: 'Contract', text: ({ contractId }) => this.getContractName(contractId) },
    { title: 'Referral Code', text: ({ referralCode }) => referralCode },
    { title: 'Created', text: ({ createdAt }) => ago(createdAt) },
  ];

  /**
   * In the shape FailureComponent takes. Its retry reads both lists, whichever of them failed.
   */
  protected readonly reading = { failed: this.lists.failed, load: () => this.loadData() };

  constructor() {
    // Ends the loading state even when the reads fail, because the reader answers undefined
    // instead of rejecting. Later rounds don't set it again, so the lists stay in view while they
    // are refreshed.
    void this.loadData().then(() => this.loading.set(false));
    // A burst of events causes one round at once and one when the second is over. Without the
    // trailing one, a change that comes just after a read would stay unseen until the next event.
    // `takeUntilDestroyed` without an argument needs the injection context, which the constructor
    // has.
    this.store
      .watch()
      .pipe(throttleTime(1000, undefined, { leading: true, trailing: true }), takeUntilDestroyed())
      .subscribe(() => void this.loadData());
  }

  protected async loadData(): Promise<void> {
    // Contracts come first, as the rows of the affiliates take their contract names from them.
    await this.loadContracts();
    await this.loadAllAffiliates();
  }

  protected activateContract({ _id }: AffiliateContract): Promise<void> {
    return this.change(_id, () => this.store.activateContract(_id));
  }

  protected archiveContract({ _id }: AffiliateContract): Promise<void> {
    return this.change(_id, () => this.store.archiveContract(_id));
  }

  protected async showCreated(): Promise<void> {
    // The form closes before the read, so a slow answer doesn't hold it open.
    this.showCreateForm.set(false);
    await this.loadContracts();
  }

  /**
   * Gives "N/A" as well for a contract that is not among those loaded, be it beyond the limit or
   * because the read failed.
   */
  protected getContractName(id: string): string {
    const contract = this.contracts().find(({ _id }) => _id === id);
    return contract ? `${contract.name} v${contract.version}` : 'N/A';
  }

  /**
   * Two tiers read like "Bronze (10%) → Silver (15%)", in the order in which the contract holds
   * them.
   */
  protected getTiersSummary({ tiers }: AffiliateContract): string {
    if (!tiers?.length) return 'No tiers';
    return tiers.map(({ name, commissionRate }) => `${name} (${commissionRate}%)`).join(' → ');
  }

  protected termsOf(contract: AffiliateContract): { label: string; value: string }[] {
    const { commissionType, defaultCommissionRate, cookieWindowDays } = contract;
    // Each type other than `percentage` is taken for an amount in dollars.
    const unit = commissionType === 'percentage' ? '%' : '$';
    return [
      { label: 'Commission', value: `${defaultCommissionRate}${unit}` },
      { label: 'Cookie Window', value: `${cookieWindowDays} days` },
      { label: 'Min Payout', value: `$${contract.minimumPayoutThreshold}` },
      { label: 'Maturity', value: `${contract.commissionMaturityDays} days` },
    ];
  }

  /**
   * The common course of activating and archiving. The write comes as a function so that it starts
   * inside the `try`, after `changing` is set and the old message is gone. Only a failed write
   * ends in `refusal`: loadContracts doesn't reject when its read fails, it leaves the list as it
   * was.
   */
  private async change(id: string, write: () => Promise<void>): Promise<void> {
    this.changing.set(id);
    this.refusal.set('');
    try {
      await write();
      await this.loadContracts();
    } catch (error) {
      console.error('Failed to change contract', error);
      this.refusal.set((error as Error).message);
    } finally {
      this.changing.set('');
    }
  }

  private async loadContracts(): Promise<void> {
    // Highest version first, so beyond 100 contracts it is the lowest versions that are missing.
    const query = { $sort: { version: -1 }, $limit: 100 };
    const contracts = await this.lists.read('affiliates/contracts', query, 'contracts');
    // Undefined stands for a failed read and must not replace the list. An empty array is truthy
    // and does replace it, so the last record can disappear.
    if (contracts) this.contracts.set(contracts);
  }

  private async loadAllAffiliates(): Promise<void> {
    const query = { $sort: { createdAt: -1 }, $limit: MOST_AFFILIATES };
    const affiliates = await this.lists.read('affiliates', query, 'all affiliates');
    if (affiliates) this.affiliates.set(affiliates);
  }
}

function countActive(records: readonly { status: string }[]): number {
  return records.filter(({ status }) => status === 'active').length;
}
