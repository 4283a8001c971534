/*
 * Holds the words for the list page's introduction: a heading, a sentence and four cards, each
 * with an icon, a title and a text. TradersListComponent hands the object to its template as it
 * stands.
 */
import type { Introduction } from '../../kit/list-drawer/introduction.component';

/**
 * With satisfies, the compiler checks the shape against Introduction but keeps the narrower type
 * inferred from the literal, so a missing or misspelt property fails the build.
 */
export const INTRODUCTION = {
  heading: 'What are Traders?',
  text: 'Traders connect your strategies to an exchange and execute trades automatically.',
  cards: [
    {
      icon: 'globe-alt',
      title: 'Exchange Connection',
      text: 'Each trader connects to your exchange via API keys. It securely manages authentication and communicates with the exchange in real time.',
    },
    {
      icon: 'play',
      title: 'Strategy Execution',
      text: 'Assign a strategy to your trader and it will automatically place buy and sell orders based on the rules you defined.',
    },
    {
      icon: 'chart-bar',
      title: 'Live Monitoring',
      text: "Track CPU, RAM, ping and health status in real time. Get instant visibility into your trader's performance and system health.",
    },
    {
      icon: 'server',
      title: 'Pod Management',
      text: 'Each trader runs in its own isolated container. Start, stop and manage pods independently — no trader affects another.',
    },
  ],
} satisfies Introduction;
