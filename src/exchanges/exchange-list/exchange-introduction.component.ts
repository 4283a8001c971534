/*
 * Shows a fixed text about exchanges with a grid of cards beneath it. It takes no input and
 * injects nothing: the template loops over one constant array, so the wording and the number of
 * cards change there and not in the markup.
 */
import { Component } from '@angular/core';
import { MatIcon } from '@angular/material/icon';

/** Fills the space beside the list until an account is opened. */
@Component({
  selector: 'exchange-introduction',
  imports: [MatIcon],
  template: `
    <section class="m-auto max-w-3xl p-12">
      <mat-icon class="size-8 text-secondary" svgIcon="heroicons_outline:building-library" />
      <h2 class="mt-4 text-2xl">What are Exchanges?</h2>
      <p class="mt-2 text-base text-secondary">
        Exchanges connect your account to cryptocurrency trading platforms via secure API keys.
      </p>
      <div class="mt-8 grid gap-4 @2xl:grid-cols-2">
        @for (card of cards; track card.title) {
          <article class="card p-6">
            <mat-icon class="size-6" [class]="card.tone" [svgIcon]="'heroicons_outline:' + card.icon" />
            <h3 class="mt-4 text-base font-semibold">{{ card.title }}</h3>
            <p class="mt-1 text-secondary">{{ card.text }}</p>
          </article>
        }
      </div>
    </section>
  `,
  host: { class: '@container flex min-h-full' },
})
export class ExchangeIntroductionComponent {
  /**
   * The template puts 'heroicons_outline:' before the icon, so 'key' asks for
   * 'heroicons_outline:key', which has to be a registered icon. The tone is set as a CSS class on
   * that icon. Titles must differ from one another, because the loop tracks the cards by title.
   */
  protected readonly cards = [
    {
      icon: 'key',
      tone: 'text-info',
      title: 'Secure API Keys',
      text: 'Connect your exchange accounts securely using API keys. Your credentials are encrypted and only used for authorized trading operations.',
    },
    {
      icon: 'currency-dollar',
      tone: 'text-profit',
      title: 'Market Data',
      text: 'Access real-time market data, trading pairs, and price feeds directly from supported exchanges for informed decisions.',
    },
    {
      icon: 'arrows-right-left',
      tone: 'text-violet',
      title: 'Trading Pairs',
      text: 'Browse and select from hundreds of trading pairs available on each exchange. Filter by base currency, quote currency, or pair name.',
    },
    {
      icon: 'globe-alt',
      tone: 'text-warning',
      title: 'Multi-Exchange',
      text: 'Connect multiple exchanges simultaneously. Each exchange operates independently, letting you diversify across platforms.',
    },
  ];
}
