/*
 * Holds the wording and cards of the exchanges introduction as plain data. The accounts list hands
 * it to its template, and the index of this folder's parent exports it again as
 * EXCHANGES_INTRODUCTION, so a change here shows in both uses.
 */
import type { Introduction } from '../../kit/list-drawer/introduction.component';

/**
 * With satisfies the object is checked against Introduction yet keeps its own inferred type, so a
 * missing or misspelt field fails at compile time.
 */
export const INTRODUCTION = {
  icon: 'building-library',
  heading: 'What are Exchanges?',
  text: 'Exchanges connect your account to cryptocurrency trading platforms via secure API keys.',
  cards: [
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
  ],
} satisfies Introduction;
