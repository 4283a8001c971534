/*
 * Lets the user choose exchanges and saves the choice as the first step of the onboarding. On
 * opening it looks up what an earlier visit has chosen, and only then subscribes to the list of
 * marketplaces, so that the first list can be shown with its tiles already selected. The selection
 * is a set of keys from keyOf, which the tiles, the toggling and the saving share. Going on finds
 * or creates the onboarding record, saves the keys, checks the step that comes back and opens the
 * preferences.
 */
import { Component, computed, DestroyRef, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { QueryService } from '../../core/backend/query.service';
import { ExchangesService } from '../../core/exchanges/exchanges.service';
import { recordsOf } from '../../core/store/queries';
import { ExchangeTileComponent } from '../../exchanges';
import type { Marketplace } from '../../records/exchange';
import { AlertComponent } from '../../kit/alert/alert.component';
import { OneStopDirective } from '../../kit/focus/one-stop.directive';
import { LoggerService } from '../../kit/logger/logger.service';
import { StateComponent } from '../../kit/state/state.component';
import { StepFlow } from '../step/step-flow';
import { StepFrameComponent } from '../step/step-frame.component';
import { StepIntroductionComponent, type Feature } from '../step/step-introduction.component';
import { IntroductionComponent } from './introduction.component';

/** The first step: where the user wants to trade. */
@Component({
  selector: 'onboarding-exchange',
  imports: [
    AlertComponent,
    ExchangeTileComponent,
    IntroductionComponent,
    OneStopDirective,
    StateComponent,
    StepFrameComponent,
    StepIntroductionComponent,
  ],
  templateUrl: './exchange-selector.component.html',
  providers: [StepFlow],
  host: { class: 'flex grow flex-col' },
})
export class ExchangeSelectorComponent {
  private readonly flow = inject(StepFlow);
  private readonly queries = inject(QueryService);
  private readonly exchanges = inject(ExchangesService);
  private readonly logger = inject(LoggerService);
  private readonly page = inject(DestroyRef);

  /** The page that the user has asked for before. Whoever makes a link here must not have their own words shown. */
  readonly returnUrl = input(undefined, {
    transform: (address?: string) => (/^\/[\w./?=&%-]*$/.test(address ?? '') ? address : undefined),
  });

  readonly marketplaces = signal<Marketplace[]>([]);
  /** Names of exchanges as the back end takes them, in the order of choosing. */
  readonly selected = signal<ReadonlySet<string>>(new Set());
  /**
   * The flow's own signal and not a copy: what is set here is seen by the flow as well, and the
   * other way round.
   */
  readonly loading = this.flow.loading;
  readonly showTutorial = signal(true);
  /**
   * Aliases from an earlier visit that wait for the list. They are emptied once applied, so that a
   * later answer doesn't undo what the user has picked since.
   */
  private chosenBefore: string[] = [];

  protected readonly marketplacesQuery = this.exchanges.marketplacesQuery;
  protected readonly tiles = computed(() =>
    this.marketplaces().map((marketplace) => {
      const key = keyOf(marketplace);
      return { key, marketplace, selected: this.selected().has(key) };
    }),
  );
  protected readonly features: Feature[] = [
    {
      title: 'Enterprise Security',
      line: 'All exchanges vetted for security compliance and operational reliability',
      icon: 'heroicons_outline:shield-check',
    },
    {
      title: 'Flexible Configuration',
      line: 'Modify selections anytime as your trading strategy evolves',
      icon: 'heroicons_outline:clock',
    },
    {
      title: 'Privacy First',
      line: 'No API keys required during setup. Only when ready for live trading',
      icon: 'heroicons_outline:key',
    },
    {
      title: 'Global Coverage',
      line: 'Access major exchanges worldwide with unified API integration',
      icon: 'heroicons_outline:globe-alt',
    },
  ];

  constructor() {
    // From here until the first list arrives, toggle ignores presses.
    this.loading.set(true);
    void this.open();
  }

  closeTutorial(): void {
    this.showTutorial.set(false);
  }

  toggle(marketplace: Marketplace): void {
    if (this.loading()) return; // pressed before the tiles could be locked
    const key = keyOf(marketplace);
    // The set is copied because the signal would not notice a change in place. delete tells
    // whether the key was there: pressing 'a' with a and b selected leaves b, and pressing it
    // again gives b, a, with the newest choice at the end.
    this.selected.update((selected) => {
      const others = new Set(selected);
      return others.delete(key) ? others : others.add(key);
    });
  }

  loadMarketplaces(): void {
    this.exchanges.marketplaces$.pipe(takeUntilDestroyed(this.page)).subscribe((answer) => {
      const marketplaces = recordsOf(answer);
      this.loading.set(false);
      this.marketplaces.set(marketplaces);
      // Without anything to restore, the present selection stays as it is, however often the list
      // is answered.
      if (!this.chosenBefore.length) return;
      // Earlier choices that are no longer listed drop out. With 'x' and 'y' remembered and only
      // 'y' in the list, just that one is selected.
      const known = marketplaces.filter(({ alias }) => this.chosenBefore.includes(alias));
      this.selected.set(new Set(known.map(keyOf)));
      this.chosenBefore = [];
    });
  }

  next(): Promise<void> {
    const exchanges = [...this.selected()];
    return this.flow.submit('Error updating onboarding with exchanges', async () => {
      // A newcomer has no record yet, and a returning user goes on with the newest one instead of
      // getting a second.
      const record = (await this.flow.newest()) ?? (await this.flow.create());
      const { step, status } = await this.flow.save(record, { exchanges });
      // The answer should name preferences as current and exchanges as completed. If it doesn't,
      // that is only logged as long as the answer holds some exchanges; without any, the throw
      // keeps the next page from opening.
      if (step?.current !== 'preferences' || !step.completed?.includes('exchanges')) {
        const state = { ...step, expected: 'preferences' };
        this.logger.warn('Unexpected onboarding state after patch', state);
        if (!status?.exchanges?.length) throw new Error('Please try again.');
      }
      await this.flow.open('/onboarding/preferences');
    });
  }

  /** Finds out what has been chosen before; only then the exchanges are shown. */
  private async open(): Promise<void> {
    try {
      const record = await this.flow.newest();
      // Gives the account ids only if the record counts this step as completed. Otherwise the
      // value is false or undefined, and nothing is selected in advance.
      const ids = record?.step?.completed?.includes('exchanges') && record.status?.exchanges;
      if (ids && ids.length) this.chosenBefore = await this.exchangesOf(ids);
    } catch (error) {
      this.logger.error('Error checking onboarding progress', error);
    }
    // Runs after a failed read too, and then the exchanges simply appear without the earlier
    // choice. The user may have left during the wait, and a destroyed page must not subscribe any
    // more.
    if (!this.page.destroyed) this.loadMarketplaces();
  }

  private async exchangesOf(ids: string[]): Promise<string[]> {
    const query = { _id: { $in: ids }, $select: ['_id', 'name', 'which'] };
    try {
      const accounts = await this.queries.readRecords('exchanges', query);
      // An account without a value adds nothing, since flatMap drops the empty list.
      return accounts.flatMap(({ which }) => which || []);
    } catch (error) {
      this.logger.error('Error loading existing exchanges', error);
      return [];
    }
  }
}

/**
 * Takes the first of the three that isn't empty, as || skips an empty text where ?? would keep it.
 * Selected keys are compared with tile keys and sent to the back end, so all of them have to be
 * made here.
 */
function keyOf({ alias, which, name }: Marketplace & { which?: string }): string {
  return String(alias || which || name);
}
