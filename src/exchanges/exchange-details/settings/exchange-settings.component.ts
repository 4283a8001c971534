/*
 * Drives the settings form of one exchange account. The form belongs to the injected
 * ExchangeEditor, so what is typed lives there, while this class adds which credentials are
 * unmasked at the moment. Saving runs through the editor, and an account that comes back connected
 * leads on to a question and, if the user agrees, to a data download.
 */
import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { MatInputModule } from '@angular/material/input';
import { MatTooltip } from '@angular/material/tooltip';
import { ClickyService } from '../../../core/analytics/clicky.service';
import { AlertComponent } from '../../../kit/alert/alert.component';
import { BusyDirective } from '../../../kit/busy/busy.directive';
import { TakesFocusDirective } from '../../../kit/focus/takes-focus.directive';
import { ConfirmationService } from '../../../kit/confirmation/confirmation.service';
import type { ExchangeAccount } from '../../../records/exchange';
import { credentialsOf, type Credential } from '../credentials';
import { ExchangeEditor } from '../exchange-editor';
import { ExchangeHeaderComponent } from '../exchange-header.component';
import { CandleDownloads } from '../historical-data/candle-downloads';

/** The account's name, and the keys with which it is reached. */
@Component({
  selector: 'exchange-settings',
  imports: [
    AlertComponent,
    BusyDirective,
    ExchangeHeaderComponent,
    MatButton,
    MatIcon,
    MatIconButton,
    MatInputModule,
    MatTooltip,
    ReactiveFormsModule,
    TakesFocusDirective,
  ],
  templateUrl: './exchange-settings.component.html',
  host: { class: 'block h-full' },
})
export class ExchangeSettingsComponent {
  protected readonly editor = inject(ExchangeEditor);
  private readonly downloads = inject(CandleDownloads);
  private readonly questions = inject(ConfirmationService);
  private readonly clicky = inject(ClickyService);

  readonly account = input.required<ExchangeAccount>();

  /**
   * The editor must hold a form before this is read; the assertion only quiets the type checker.
   */
  protected readonly form = computed(() => this.editor.exchangeForm()!);
  protected readonly credentials = computed(() => credentialsOf(this.account()));
  /** The keys of the credentials that are shown as they are typed. */
  protected readonly credentialVisible = linkedSignal<unknown, ReadonlySet<string>>({
    source: this.form,
    // A new form object from the editor empties the set, so a key unmasked in one form starts out
    // masked in the next.
    computation: () => new Set(),
  });

  /**
   * A credential that is not sensitive stays readable whatever the set holds.
   */
  protected isMasked({ key, sensitive }: Credential): boolean {
    return sensitive && !this.credentialVisible().has(key);
  }

  protected toggleCredentialVisibility(key: string): void {
    // The set is copied because a signal compares by reference: changing the old one in place
    // would notify nobody. If the key was shown, delete returns true and it stays out; otherwise
    // it is added.
    const shown = new Set(this.credentialVisible());
    if (!shown.delete(key)) shown.add(key);
    this.credentialVisible.set(shown);
  }

  protected async save(): Promise<void> {
    const account = await this.editor.updateExchange();
    // Without an account, or with one that is not connected, there is nothing to download for, so
    // the question is skipped.
    if (!account?.connected) return;
    void this.clicky.goal('Connected exchange');
    const confirmed = await this.questions.ask({
      title: 'Refresh exchange data',
      message: 'Would you like to download data for the current whitelisted pairs?',
      icon: { name: 'heroicons_outline:exclamation', tone: 'warning' },
      confirm: { label: 'Yes, please' },
      cancel: { label: 'No, thanks' },
    });
    if (confirmed) await this.downloads.dataDownload();
  }
}
