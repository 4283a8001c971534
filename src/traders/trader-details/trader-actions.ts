/*
 * Carries out what the user asks of one trader, from switching its pod to removing it. The calls
 * go to the store, or to the editor for the choice of an account, mostly under the id that the
 * page holds. Simple calls pass through `attempt`, which turns a failure into a notice; those with
 * a loading state or a question of their own handle it themselves. What has to wait for the pod or
 * the exchange goes through `later`, so that it ends when the trader is closed.
 */
import { DestroyRef, inject, Service, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { ClickyService } from '../../core/analytics/clicky.service';
import { messageOf } from '../../core/backend/failure';
import { NoticesService } from '../../core/notices/notices.service';
import { TradersService } from '../../core/traders/traders.service';
import { ConfirmationService } from '../../kit/confirmation/confirmation.service';
import { TraderEditor } from './trader-editor';
import { TraderPage } from './trader-page';

/** The pod needs a moment until its new state can be read. */
const POD_DELAY = 1000;
/** About as long as the exchange takes to fill a forced exit. */
const EXIT_DELAY = 7500;

/** What the user can have the open trader do. */
@Service({ autoProvided: false })
export class TraderActions {
  private readonly store = inject(TradersService);
  private readonly page = inject(TraderPage);
  private readonly editor = inject(TraderEditor);
  private readonly questions = inject(ConfirmationService);
  private readonly notices = inject(NoticesService);
  private readonly analytics = inject(ClickyService);
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly life = inject(DestroyRef);

  /** Whether a start or stop is under way. */
  readonly isLoading = signal(false);
  readonly spinner = {
    performance: signal(false),
    /** The ids of the trades whose exit has been asked for. */
    forcesell: signal<ReadonlySet<number>>(new Set()),
  };
  /** Why the pod did not tell how the pairs did. */
  readonly performanceError = signal('');

  // ---- The pod ----

  async startPod(): Promise<void> {
    const confirmed = await this.questions.ask({
      title: 'Starting pod',
      message: 'Are you sure you want to start this pod?',
      icon: { name: 'heroicons_outline:play', tone: 'neutral' },
      confirm: { label: 'Start' },
    });
    if (!confirmed) return;
    this.isLoading.set(true);
    try {
      await this.store.switchTrader(this.page.id, true);
      // The loading state outlasts the call by this delay and ends once the refresh has been asked
      // for.
      this.later(POD_DELAY, () => {
        this.page.refreshTrader();
        this.isLoading.set(false);
      });
    } catch (error) {
      // Has to come before the question: stopPod returns at once while isLoading is set, so giving
      // up would do nothing.
      this.isLoading.set(false);
      const giveUp = await this.notices.refused(error, { label: 'Cancel', danger: true });
      if (giveUp) await this.stopPod();
    }
  }

  async stopPod(): Promise<void> {
    // A second click, or a stop during a start, is ignored.
    if (this.isLoading()) return;
    this.isLoading.set(true);
    try {
      await this.store.switchTrader(this.page.id, false);
      this.performanceError.set('');
      // Unlike after a start, isLoading is already off again when this refresh runs.
      this.later(POD_DELAY, () => this.page.refreshTrader());
    } catch (error) {
      this.notices.tell(messageOf(error, 'The trader could not be stopped'), 'error', 5000);
    } finally {
      this.isLoading.set(false);
    }
  }

  // ---- The engine in the pod ----

  /** Lets the engine open trades again. */
  tradingStart(): Promise<void> {
    // Counted when asked for, whether or not the call succeeds; a deletion is counted after its
    // success.
    this.analytics.goal('Activated bot');
    return this.attempt('Trading could not be resumed', this.store.tradingStart(this.page.id));
  }

  /** The pod goes on, and looks after what is open. */
  tradingStop(): Promise<void> {
    this.analytics.goal('Stopped bot');
    return this.attempt('Trading could not be paused', this.store.tradingStop(this.page.id));
  }

  /**
   * Marks the trade as exiting until the delayed refresh, or until the call fails. The trader is
   * read twice, right after the order and again when the exit has had time to fill.
   */
  async forceSell(tradeId: number): Promise<void> {
    // Builds a new set from the current one, because a signal does not notice a set changed in
    // place. Exits that overlap keep their marks: with 4 and 7 exiting, the end of 7 leaves 4.
    const mark = (exiting: boolean) =>
      this.spinner.forcesell.update((ids) => {
        const others = [...ids].filter((one) => one !== tradeId);
        return new Set(exiting ? [...others, tradeId] : others);
      });
    mark(true);
    try {
      await this.store.forceSell(this.page.id, tradeId);
      this.page.refreshTrader();
      this.later(EXIT_DELAY, () => {
        mark(false);
        this.page.refreshTrader();
      });
    } catch (error) {
      this.notices.failed('The trade could not be sold', error);
      mark(false);
    }
  }

  /**
   * A failure stays in performanceError instead of a notice, and the next try clears it first.
   */
  async refreshPerformance(): Promise<void> {
    this.spinner.performance.set(true);
    this.performanceError.set('');
    try {
      await this.store.refreshPerformance(this.page.id);
    } catch (error) {
      this.performanceError.set(messageOf(error, 'The pod does not answer'));
    } finally {
      this.spinner.performance.set(false);
    }
  }

  /**
   * Has no catch, so a failure reaches the caller.
   */
  async refreshOpenTrades(): Promise<void> {
    await this.store.refreshOpenTrades(this.page.id);
  }

  refreshWhitelist(): Promise<void> {
    return this.attempt('The whitelist could not be refreshed', this.store.refreshWhitelist(this.page.id));
  }

  /** The store asks running pods only, and has to know this one for that. */
  refreshBlacklist(): Promise<void> {
    const { id } = this.page;
    // Chained into one promise, so that a failed lookup skips the refresh and ends in the same
    // notice.
    const asked = this.store.getTraderById(id).then(() => this.store.refreshBlacklist(id));
    return this.attempt('The blacklist could not be refreshed', asked);
  }

  refreshLocks(): Promise<void> {
    return this.attempt('The locks could not be refreshed', this.store.refreshLocks(this.page.id));
  }

  // ---- The trader itself ----

  selectWhichExchange(exchangeId: string): Promise<void> {
    return this.attempt('The account could not be chosen', this.editor.selectWhichExchange(exchangeId));
  }

  async resetDatabase(): Promise<void> {
    try {
      await this.store.resetDatabase(this.page.id);
    } catch (error) {
      void this.notices.refused(error); // real money in open trades is something to act on
    }
  }

  async deleteTrader(): Promise<void> {
    const confirmed = await this.questions.ask({
      title: 'Remove trader',
      message:
        'Are you sure you want to remove this trader permanently? <span class="font-medium">This action cannot be undone!</span>',
      icon: { name: 'heroicons_outline:exclamation-triangle', tone: 'danger' },
      confirm: { label: 'Remove', danger: true },
    });
    if (!confirmed) return;
    const failed = 'Failed to delete trader';
    try {
      const removed = await firstValueFrom(this.store.deleteTrader(this.page.id));
      // An answer that denies the removal is thrown into the catch below, to be told like a failed
      // call.
      if (!removed) throw new Error(failed);
    } catch (error) {
      this.notices.tell(messageOf(error, failed), 'error', 5000);
      return;
    }
    this.analytics.goal('Deleted bot');
    this.notices.done('Trader deleted successfully');
    // The removal is told even if the trader was closed meanwhile, but the user is then not taken
    // away from where they are.
    if (this.life.destroyed) return;
    await this.router.navigate(['..'], { relativeTo: this.route });
    // Waits for the navigation to settle, so the form does not leave edit mode before that.
    this.editor.toggleEditMode(false);
  }

  /**
   * Takes work that is already under way. The promise it returns resolves after a failure too, so
   * callers can't tell from it whether the work succeeded.
   */
  private async attempt(failure: string, work: Promise<unknown>): Promise<void> {
    await work.catch((error: unknown) => this.notices.failed(failure, error));
  }

  private later(delay: number, work: () => void): void {
    // An answer may arrive after the trader was closed; nothing is scheduled then.
    if (this.life.destroyed) return;
    const timer = setTimeout(work, delay);
    // Stops a timer still pending when the trader closes; for one that has run, this does nothing.
    this.life.onDestroy(() => clearTimeout(timer));
  }
}
