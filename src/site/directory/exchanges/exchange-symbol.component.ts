/*
 * Renders either a pair or a coin at an exchange, depending on the form of the symbol in the
 * address. PAIR tells the two apart; pairData then looks for that pair and coin for the pairs with
 * that base, so at most one of them is defined. The constructor describes the one that is there,
 * or gives the path of the exchange to leaveFor if the record has neither. Both rest on topPairs,
 * so a pair outside that list has no page here.
 */
import { DecimalPipe } from '@angular/common';
import { Component, computed, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { RouterLink } from '@angular/router';
import { injectSiteRecord } from '../../data/site-data.service';
import { SitePageComponent } from '../../page/site-page.component';
import { leaveFor } from '../../leave-for';
import { describePage, plainPreviews } from '../../seo/describe-page';
import { ENRICHED, type ExchangeEnriched } from './exchange-records';
import { PairCardComponent } from './pair-card.component';
import { PairCoinComponent } from './pair-coin.component';

/**
 * The small x can only be the separator, because both sides allow nothing but capitals and digits.
 * "BTCxUSDT" splits into BTC and USDT, while "BTC" and "btcxusdt" do not match.
 */
const PAIR = /^([A-Z0-9]{2,})x([A-Z0-9]{2,})$/;

/** A pair that is traded at an exchange, or a coin with all its pairs there. */
@Component({
  selector: 'exchange-symbol',
  imports: [DecimalPipe, MatButton, PairCardComponent, PairCoinComponent, RouterLink, SitePageComponent],
  templateUrl: './exchange-symbol.component.html',
})
export class ExchangeSymbolComponent {
  /** From the address: the exchange, and "BTCxUSDT" or "BTC". */
  readonly slug = input.required<string>();
  readonly symbol = input.required<string>();

  protected readonly exchangePath = computed(() => `/marketplaces/${this.slug()}`);
  private readonly exchange = injectSiteRecord<ExchangeEnriched>(ENRICHED, this.slug, {
    // Names the page of the exchange, where the capability page names the list of all exchanges.
    missing: (slug) => `/marketplaces/${slug}`,
    leaveOnFailure: true,
  });
  protected readonly exchangeName = computed(() => this.exchange()?.name || this.slug());
  protected readonly isPair = computed(() => PAIR.test(this.symbol()));
  /**
   * Without a match replace returns its input, so a coin stays "BTC" while a pair becomes
   * "BTC/USDT".
   */
  protected readonly humanizeSymbol = computed(() => this.symbol().replace(PAIR, '$1/$2'));

  protected readonly pairData = computed(() => {
    const pairs = this.exchange()?.topPairs ?? [];
    // The place starts at 0 and is -1 if nothing matches. The rank is the place plus one, which
    // holds only as long as the record lists its pairs by volume.
    const place = pairs.findIndex(({ urlSymbol }) => urlSymbol === this.symbol());
    return this.isPair() && place >= 0 ? { ...pairs[place], pairRank: place + 1 } : undefined;
  });
  protected readonly coin = computed(() => {
    const coinPairs = (this.exchange()?.topPairs ?? []).filter(({ base }) => base === this.symbol());
    if (this.isPair() || !coinPairs.length) return undefined;
    // A pair without a volume counts as 0. Two pairs with 1000.5 and 2000 give "2 trading pairs
    // available. Combined 24h volume: $3,000.5."
    const totalVolume = coinPairs.reduce((sum, { volume24h }) => sum + (volume24h ?? 0), 0);
    const summary = `${coinPairs.length} trading pair${coinPairs.length === 1 ? '' : 's'} available. Combined 24h volume: $${grouped(totalVolume)}.`;
    return { coinPairs, summary };
  });

  constructor() {
    leaveFor(() => this.exchange() && !this.pairData() && !this.coin() && this.exchangePath());
    describePage(() => {
      const head = this.headOfPair() ?? this.headOfCoin();
      if (!head) return undefined;
      const page = { path: `${this.exchangePath()}/${this.symbol()}`, ...head };
      return { ...page, tags: { 'og:type': 'article', ...plainPreviews(page) } };
    });
  }

  private headOfPair() {
    const pair = this.pairData();
    if (!pair) return undefined;
    const [name, exchange] = [this.humanizeSymbol(), this.exchangeName()];
    // A defined pairData means that PAIR matched, so the name holds exactly one slash and both
    // parts exist.
    const [base, quote] = name.split('/');
    return {
      title: `${name} on ${exchange} — Automated Trading | zentaro`,
      description: `${name} is ranked #${pair.pairRank} on ${exchange} by 24h volume ($${grouped(pair.volume24h)}). Automate ${name} trading with AI-powered strategies on zentaro.`,
      keywords: `${base}, ${quote}, ${name}, ${base} ${quote} trading, ${exchange}, crypto trading bot, automated trading, zentaro`,
    };
  }

  private headOfCoin() {
    const coin = this.coin();
    if (!coin) return undefined;
    const [symbol, exchange] = [this.symbol(), this.exchangeName()];
    return {
      title: `${symbol} on ${exchange} — Automated Trading | zentaro`,
      description: `Trade ${symbol} on ${exchange} automatically with zentaro. ${coin.summary}`,
      keywords: `${symbol}, ${symbol} trading, ${exchange} ${symbol}, ${symbol} automated trading, crypto trading bot, zentaro`,
    };
  }
}

/**
 * Rounds to at most three decimals and adds no zeros: 1234567.8916 gives "1,234,567.892". An
 * undefined volume gives "0".
 */
function grouped(volume = 0): string {
  return volume.toLocaleString('en-US', { maximumFractionDigits: 3 });
}
