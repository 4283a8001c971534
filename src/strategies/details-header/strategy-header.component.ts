/*
 * Shows the strategy's name with the actions for saving, optimising, backtesting and editing it.
 * The component holds no state: the template reads the record from the page and the state of the
 * edit from the editor, and its buttons call the editor. Discard and Save appear only while there
 * are unsaved changes, and both run panels are told about those changes too.
 */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatTooltip } from '@angular/material/tooltip';
import { TzDatePipe } from '../../core/timezone/date.pipes';
import { BusyDirective } from '../../kit/busy/busy.directive';
import { TakesFocusDirective } from '../../kit/focus/takes-focus.directive';
import { DetailsHeaderComponent } from '../../kit/list-drawer/details-header.component';
import { BacktestPanelComponent, HyperoptPanelComponent } from '../../runs';
import { StrategyEditor } from '../editing/strategy-editor';
import { StrategyPage } from '../editing/strategy-page';

/** The strategy's name and what can be done with it. */
@Component({
  selector: 'strategy-header',
  imports: [
    BacktestPanelComponent,
    BusyDirective,
    DetailsHeaderComponent,
    HyperoptPanelComponent,
    MatButton,
    MatIcon,
    MatTooltip,
    TakesFocusDirective,
    TzDatePipe,
  ],
  template: `
    @let strategy = page.strategy()!;
    <kit-details-header
      parent="Strategy"
      [heading]="strategy.name"
      [trail]="'Last update ' + ((strategy.updatedAt | tzDate: 'dd MMM, HH:mm') ?? '—')"
    >
      <span class="sr-only" role="status">{{ editor.changed() ? 'Unsaved changes' : '' }}</span>
      @if (editor.changed()) {
        <div class="flex gap-2 max-sm:w-full">
          <button matButton (click)="editor.discard()">Discard</button>
          <button
            matButton="filled"
            disabledInteractive
            [disabled]="editor.invalid()"
            [matTooltip]="editor.missing()"
            (click)="editor.updateStrategy()"
          >
            <mat-icon svgIcon="heroicons_outline:check" [kitBusy]="editor.updating()" />
            Save
          </button>
        </div>
      }
      <hyperopt [strategy]="strategy" [traders]="strategy.traders" [unsaved]="editor.changed()" />
      <backtest [strategy]="strategy" [traders]="strategy.traders" [unsaved]="editor.changed()" />
      <button
        matButton="tonal"
        kitTakesFocus
        class="max-sm:min-w-10 max-sm:px-2.5"
        (click)="editor.toggleEditMode(true)"
      >
        <mat-icon class="max-sm:mx-0" svgIcon="heroicons_outline:pencil" /><span class="max-sm:sr-only"
          >Edit</span
        >
      </button>
    </kit-details-header>
  `,
})
export class StrategyHeaderComponent {
  /**
   * The template asserts that a strategy is there and reads its name at once, so this component
   * may be rendered only after the page has its record.
   */
  protected readonly page = inject(StrategyPage);
  /**
   * Not provided automatically, so a parent has to provide it, and the components that edit the
   * strategy must get the same instance for Save to cover their changes. The Save button stays
   * interactive while disabled so that its tooltip can tell what is missing; updateStrategy checks
   * the validity again itself. Edit passes true, so a second press leaves the settings open.
   */
  protected readonly editor = inject(StrategyEditor);
}
