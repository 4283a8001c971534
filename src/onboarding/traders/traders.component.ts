/*
 * Lets the user choose the exchange accounts that get a trader, and saves their ids to the
 * onboarding record. Opening reads the record, leaves for the dashboard if traders exist already,
 * and otherwise loads the strategy and one card per readable account. The ids in the selection and
 * the cards are kept apart: the selection decides what is sent, the cards show how far each one
 * has come. One busy signal covers both opening and saving, and it stays set after a successful
 * save until the step is left.
 */
import { Component, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { messageOf } from '../../core/backend/failure';
import { CoinIconComponent } from '../../core/appearance/coin-icon.component';
import { BackendService } from '../../core/backend/backend.service';
import type { OnboardingRecord } from '../../core/onboarding/onboarding-step';
import { StrategiesService } from '../../core/strategies/strategies.service';
import type { ExchangeAccount } from '../../records/exchange';
import { LoggerService } from '../../kit/logger/logger.service';
import { StateComponent } from '../../kit/state/state.component';
import type { Strategy } from '../../records/strategy';
import { ChoiceCardComponent } from '../step/choice-card.component';
import { StepFlow } from '../step/step-flow';
import { StepFrameComponent } from '../step/step-frame.component';
import { StepIntroductionComponent, type Feature } from '../step/step-introduction.component';

/**
 * A card goes from pending to creating to created, and back to pending when the save fails.
 */
type CardStatus = 'pending' | 'creating' | 'created';
type Card = Pick<ExchangeAccount, '_id' | 'name' | 'avatar'> & { status: CardStatus };

/** How long the user sees that the traders are there. */
const PAUSE = 1500;

/** The fourth step: at which exchanges a trader starts, with simulated money. */
@Component({
  selector: 'app-traders',
  imports: [
    ChoiceCardComponent,
    CoinIconComponent,
    MatButton,
    StateComponent,
    StepFrameComponent,
    StepIntroductionComponent,
  ],
  templateUrl: './traders.component.html',
  providers: [StepFlow],
  host: { class: 'flex grow flex-col' },
})
export class TradersComponent {
  private readonly flow = inject(StepFlow);
  private readonly accounts = inject(BackendService).app.service('exchanges');
  private readonly strategies = inject(StrategiesService);
  private readonly logger = inject(LoggerService);

  readonly onboarding = signal<OnboardingRecord | undefined>(undefined);
  /** Ids of accounts, in the order of choosing. */
  readonly selected = signal<ReadonlySet<string>>(new Set());
  readonly selectedExchanges = signal<Card[]>([]);
  readonly strategy = signal<Strategy | null>(null);
  /**
   * Starts out busy, so that nothing can be submitted before the record has been read.
   */
  readonly loading = signal(true);

  protected readonly features: Feature[] = [
    {
      title: 'Live Trading',
      line: 'Start trading immediately with simulated funds',
      icon: 'heroicons_outline:play',
    },
    {
      title: 'Risk-Free',
      line: 'Practice with virtual money before going live',
      icon: 'heroicons_outline:shield-check',
    },
    {
      title: '24/7 Automated',
      line: 'Trades automatically while you sleep',
      icon: 'heroicons_outline:clock',
    },
    {
      title: 'Real-time Data',
      line: 'Access live market data and analytics',
      icon: 'heroicons_outline:chart-bar-square',
    },
  ];

  constructor() {
    void this.open();
  }

  select(id: string): void {
    // Signals compare by identity, so a copy is changed instead of the current set; a change in
    // place would notify nobody.
    this.selected.update((selected) => {
      const others = new Set(selected);
      // Deleting returns true if the id was there, which makes this a toggle. An id chosen again
      // goes to the end: from a, b, toggling a twice gives b, a.
      return others.delete(id) ? others : others.add(id);
    });
  }

  updateStatus(ids: string[], status: CardStatus): void {
    // Cards that are not concerned keep their object. The ids are compared as strings, the form in
    // which the selection holds them.
    this.selectedExchanges.update((cards) =>
      cards.map((card) => (ids.includes(String(card._id)) ? { ...card, status } : card)),
    );
  }

  async next(): Promise<void> {
    // A copy taken before the first await, so the same cards are marked at the end even if the
    // selection changes meanwhile.
    const traders = [...this.selected()];
    if (!traders.length || this.loading()) return;
    this.updateStatus(traders, 'creating');
    this.loading.set(true);
    try {
      const record = this.onboarding();
      if (!record) throw new Error('No onboarding data available');
      // Keeps the returned record, so that this signal does not lag behind the back end.
      this.onboarding.set(await this.flow.save(record, { traders }));
      this.updateStatus(traders, 'created');
      this.flow.tell('Traders created successfully! Setting up notifications...', 'success', 3000);
      // The button stays disabled until then: a second click would ask for the traders again.
      setTimeout(() => void this.flow.open('/onboarding/notifications'), PAUSE);
    } catch (error) {
      // The busy state is released only on this path, not in a finally block, because after
      // success the button must stay disabled during the pause.
      this.updateStatus(traders, 'pending');
      this.logger.error('Error proceedWithTraders', error);
      const reason = messageOf(error, 'Failed to create traders. Please try again.');
      this.flow.tell(`Error: ${reason}`, 'error', 8000);
      this.loading.set(false);
    }
  }

  back(): void {
    void this.flow.open('/onboarding/strategies');
  }

  protected toExchanges(): void {
    void this.flow.open('/onboarding/exchanges');
  }

  protected async open(): Promise<void> {
    // This is the component's own signal, not the flow's, since opening and the pause after saving
    // count as busy too.
    this.loading.set(true);
    try {
      const record = await this.flow.newest();
      this.onboarding.set(record);
      // Without a record there are no accounts to show; the finally block still ends the busy
      // state.
      if (!record) return;
      const { step, status = {} } = record;
      // Either sign is enough: the step marked as completed, or traders listed in the status. This
      // keeps a returning user from creating them twice.
      if (step?.completed?.includes('traders') || status.traders?.length) {
        return await this.flow.pass('/dashboard');
      }
      // Not awaited, so the accounts load alongside and the button doesn't wait for the strategy.
      if (status.strategy) void this.loadStrategy(status.strategy);
      await this.loadAccounts(status.exchanges ?? []);
    } catch (error) {
      this.logger.error('Failed to load onboarding data', error);
      this.flow.tell('Failed to load onboarding data. Please try again.', 'error', 5000);
    } finally {
      this.loading.set(false);
    }
  }

  private async loadStrategy(id: string): Promise<void> {
    this.strategy.set(await this.strategies.getStrategyByIdWithoutObservable(id));
  }

  private async loadAccounts(ids: string[]): Promise<void> {
    // All accounts are preselected, but only while nothing is chosen, so that opening again keeps
    // the user's choice.
    if (!this.selected().size) this.selected.set(new Set(ids.map(String)));
    // A failed read resolves to null instead of rejecting, so one unreadable account doesn't lose
    // the others. Promise.all keeps the order of the ids.
    const accounts = await Promise.all(ids.map((id) => this.account(String(id))));
    // Drops the nulls: if b of a, b, c can't be read, cards for a and c remain.
    const cards = accounts.flatMap((account): Card[] => (account ? [{ ...account, status: 'pending' }] : []));
    this.selectedExchanges.set(cards);
    if (cards.length) return;
    this.logger.warn('None of the exchange accounts can be read', ids);
    this.flow.tell('No exchanges found. Please go back to the exchanges step.', 'error', 5000);
  }

  private async account(id: string): Promise<ExchangeAccount | null> {
    try {
      const account = await this.accounts.get<ExchangeAccount | null>(id);
      if (!account) this.logger.warn('Exchange not found', id);
      return account;
    } catch (error) {
      this.logger.error(`Error getting exchange ${id}`, error);
      return null;
    }
  }
}
