/*
 * Backs the panel in which the settings of research are edited. The settings themselves live in
 * the shared service, and this class keeps only which sections are unfolded. That state is read
 * from storage when the panel is created and written back whenever a section opens or closes.
 */
import { Component, computed, inject, output, signal } from '@angular/core';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatIcon } from '@angular/material/icon';
import { MatMenuModule } from '@angular/material/menu';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { MatSelectModule } from '@angular/material/select';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { MatTooltip } from '@angular/material/tooltip';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { FoldComponent } from '../../kit/fold/fold.component';
import { TipDirective } from '../../kit/tip/tip.directive';
import { remember, remembered } from '../../kit/storage/remembered';
import { ResearchSettings } from '../research-settings';
import { ResearchPairsComponent } from './pairs.component';
import { AVAILABLE_TIMEFRAMES } from './run-settings';
import { NumberSettingComponent } from './setting.component';

const PANEL_KEY = 'research.panelState';
/**
 * The sections as they stand before the user has folded any. The keys are also the only ones that
 * savePanelState accepts.
 */
const OPEN = {
  autonomousLoop: true,
  parameters: true,
  exchange: true,
  strategyDefaults: true,
  blacklist: false,
  knowledge: false,
};
/**
 * Offered at all times. The chosen currency joins them through a set: EUR would become a seventh
 * entry, while BTC stays listed once.
 */
const CURRENCIES = ['USDT', 'USDC', 'BUSD', 'BTC', 'ETH', 'BNB'];

/** What every session and every search that is started here runs with. */
@Component({
  selector: 'research-settings-panel',
  imports: [
    FoldComponent,
    MatButton,
    MatFormFieldModule,
    MatIcon,
    MatIconButton,
    MatMenuModule,
    MatProgressSpinner,
    MatSelectModule,
    MatSlideToggle,
    MatTooltip,
    NumberSettingComponent,
    ResearchPairsComponent,
    TipDirective,
    TzDatePipe,
  ],
  templateUrl: './research-settings-panel.component.html',
  host: { class: 'flex h-full flex-col' },
})
export class ResearchSettingsPanelComponent {
  protected readonly settings = inject(ResearchSettings);

  readonly closed = output();

  /**
   * What is remembered wins over the defaults, and a section missing from storage falls back to
   * its default.
   */
  protected readonly panelState = signal({ ...OPEN, ...remembered(PANEL_KEY) });
  protected readonly timeframes = AVAILABLE_TIMEFRAMES;
  /** A trader may stake another one. */
  protected readonly currencies = computed(() => [
    ...new Set([...CURRENCIES, this.settings.overrides().stake_currency]),
  ]);

  protected savePanelState(key: keyof typeof OPEN, expanded: boolean): void {
    // The update has to come before the storing, which reads the signal again and writes all
    // sections, not just the changed one.
    this.panelState.update((state) => ({ ...state, [key]: expanded }));
    remember(PANEL_KEY, this.panelState());
  }
}
