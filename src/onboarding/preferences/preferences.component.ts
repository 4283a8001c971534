/*
 * Offers currency tiles worked out from the list of countries and saves the chosen currency in the
 * user's onboarding record. The countries come in through a stream of the user service, and the
 * tiles follow them as a computed signal. The button's work runs inside the flow, which owns the
 * busy state and reports failures.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { UserService } from '../../core/session/user.service';
import { StateComponent } from '../../kit/state/state.component';
import { ChoiceCardComponent } from '../step/choice-card.component';
import { StepFlow } from '../step/step-flow';
import { StepFrameComponent } from '../step/step-frame.component';
import { StepIntroductionComponent } from '../step/step-introduction.component';
import { currencyTiles } from './currency-tiles';

/** The second step: the currency in which the user reads amounts. */
@Component({
  selector: 'app-preferences',
  imports: [ChoiceCardComponent, StateComponent, StepFrameComponent, StepIntroductionComponent],
  templateUrl: './preferences.component.html',
  providers: [StepFlow],
  host: { class: 'flex grow flex-col' },
})
export class PreferencesComponent {
  private readonly flow = inject(StepFlow);
  private readonly users = inject(UserService);

  readonly countries = toSignal(this.users.countries$, { initialValue: null });
  readonly displayCurrencies = computed(() => currencyTiles(this.countries() ?? []));
  readonly displayCurrency = signal<string | undefined>(undefined);
  readonly loading = this.flow.loading;
  protected readonly failed = signal(false);

  constructor() {
    // Asks for the list only if the stream gave nothing on subscription. An empty list is truthy,
    // so it counts as loaded.
    if (!this.countries()) this.loadCountries();
  }

  next(): Promise<void> {
    return this.flow.submit('Error saving preferences', async () => {
      const preferences = { displayCurrency: this.displayCurrency() };
      // The newest record is read first because the save needs its id. If either call throws,
      // neither the refresh nor the navigation happens.
      await this.flow.save(await this.flow.newest(), { preferences });
      this.flow.refreshUser();
      await this.flow.open('/onboarding/strategies');
    });
  }

  back(): void {
    void this.flow.open('/onboarding/exchanges');
  }

  protected loadCountries(): void {
    this.failed.set(false);
    // Only the error matters here, since the tiles read the countries from the stream.
    this.users.getCountries().subscribe({ error: () => this.failed.set(true) });
  }
}
