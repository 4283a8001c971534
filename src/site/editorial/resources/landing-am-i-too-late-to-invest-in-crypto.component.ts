import { Component } from '@angular/core';
import { SITE_PARTS } from '../../page/site-parts';
import { ArticlePageComponent } from './article-page.component';
import * as texts from './too-late-content';

/** A guide in six steps for readers who fear that they have missed the market. */
@Component({
  selector: 'landing-am-i-too-late-to-invest-in-crypto',
  imports: [ArticlePageComponent, SITE_PARTS],
  templateUrl: './landing-am-i-too-late-to-invest-in-crypto.component.html',
})
export class LandingAmITooLateToInvestInCryptoComponent {
  protected readonly texts = texts;
  protected readonly assetClasses = texts.ASSET_CLASSES.map(({ name, growth }) => ({
    name,
    figures: [`~${growth}%`, yearsUntil(2, growth), yearsUntil(10, growth)],
  }));

  protected gradeTone(grade: string): string {
    if (grade.startsWith('A')) return 'bg-profit-soft text-profit';
    return 'BC'.includes(grade) ? 'bg-warning-soft text-warning' : 'bg-loss-soft text-loss';
  }
}

/** How long money takes to become so many times as much. */
function yearsUntil(times: number, growth: number): string {
  return `~${Number((Math.log(times) / Math.log(1 + growth / 100)).toPrecision(2))} yr`;
}
