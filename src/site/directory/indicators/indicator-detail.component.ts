/*
 * Shows one indicator with its questions and links to comparisons. The slug picks the record, and
 * for the much-used indicators also the names of the others to compare with; template and page
 * description draw on this result. Once the records are there without the slug, the visitor is
 * taken to the list.
 */
import { Component, computed, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { injectSiteData, ownRecord } from '../../data/site-data.service';
import { SITE_PARTS } from '../../page/site-parts';
import { leaveFor } from '../../leave-for';
import { describePage } from '../../seo/describe-page';
import { comparisonPath, TOP_SLUGS, type IndicatorSeo } from './indicator-records';

/** One indicator: how it works, how traders use it, and what to compare it with. */
@Component({
  selector: 'indicator-detail',
  imports: [RouterLink, SITE_PARTS],
  templateUrl: './indicator-detail.component.html',
})
export class IndicatorDetailComponent {
  /** From the address. */
  readonly slug = input.required<string>();

  /**
   * Comparisons are offered only among the slugs in TOP_SLUGS; any other indicator gets an empty
   * list. The indicator itself is left out, so "rsi" gets the remaining 19. One that has no record
   * is named by its slug in capitals, as "macd" becomes "MACD".
   */
  private readonly found = injectSiteData<
    IndicatorSeo,
    { indicator?: IndicatorSeo; others: [string, string][] }
  >(
    'indicators-seo',
    (records) => ({
      indicator: ownRecord(records, this.slug()),
      others: TOP_SLUGS.includes(this.slug())
        ? TOP_SLUGS.filter((other) => other !== this.slug()).map((other) => [
            other,
            ownRecord(records, other)?.name ?? other.toUpperCase(),
          ])
        : [],
    }),
    this.slug,
  );
  /**
   * Undefined while the records are loading as well as for an unknown slug.
   */
  protected readonly indicator = computed(() => this.found()?.indicator);
  /**
   * The title starts with this indicator, but the link puts the smaller slug first: on the page of
   * "rsi" the link to "ema" is /indicators/ema/vs/rsi. This spares the visitor a redirect.
   */
  protected readonly comparisonLinks = computed(() =>
    (this.found()?.others ?? []).map(([other, name]) => ({
      title: `${this.indicator()?.name} vs ${name}`,
      link: comparisonPath(this.slug(), other),
    })),
  );
  /**
   * Computed once, for the page as well as for its description, so both have the same questions.
   */
  protected readonly faqItems = computed(() => {
    const indicator = this.indicator();
    return indicator ? questionsOf(indicator) : [];
  });

  /**
   * The address to leave for is given only when the records are there and the indicator isn't
   * among them. While they load the condition is falsy and the visitor stays.
   */
  constructor() {
    leaveFor(() => this.found() && !this.indicator() && '/indicators');
    // Runs without a result until the indicator is known, so no title with gaps is set.
    describePage(() => {
      const indicator = this.indicator();
      if (!indicator) return undefined;
      const { name, fullName, group, description } = indicator;
      return {
        path: `/indicators/${this.slug()}`,
        title: `${fullName} (${name}) — Crypto Trading Indicator | Zentaro`,
        description,
        keywords: `${name}, ${fullName}, ${name} crypto, ${name} trading, ${fullName} indicator, ${group} indicators, technical analysis, crypto trading bot, algorithmic trading, agentic ai trading, agents for trading, cryptocurrency, Zentaro`,
        type: 'article',
        trail: [{ name: 'Indicators', path: '/indicators' }, `${fullName} (${name})`],
        questions: this.faqItems(),
      };
    });
  }
}

/**
 * Makes the questions from the record's own texts; only the last answer is worded here. Changing a
 * text in the record therefore changes its answer too.
 */
function questionsOf({ name, fullName, description, howItWorks, usage, keyPoints }: IndicatorSeo) {
  return [
    { question: `What is the ${fullName} (${name}) indicator?`, answer: description },
    { question: `How does ${name} work?`, answer: howItWorks },
    { question: `How do traders use ${name} in their strategies?`, answer: usage },
    { question: `What are the key points to know about ${name}?`, answer: keyPoints.join(' ') },
    {
      question: `Can I use ${name} with Zentaro?`,
      answer: `Yes. The ${fullName} (${name}) is built into Zentaro. You can add it to any automated strategy with the no-code strategy builder, backtest it against historical data and deploy it live on supported exchanges.`,
    },
  ];
}
