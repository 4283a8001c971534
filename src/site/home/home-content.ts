/*
 * Holds the home page's larger texts in two lists: short differences with an icon, and core
 * features with buttons and pictures. Both are plain constants whose interfaces make the compiler
 * check each entry. Many texts carry links of their own, written as [words](/path) within the
 * string, so they need to be parsed before they are shown and an address in them is not checked by
 * the compiler.
 */
import type { SiteIconName } from '../page/site-icons';

/**
 * `link` belongs to the entry as a whole and is independent of any link inside `text`. The two
 * often agree, as with /security, but "High-Frequency" has /features as its link and /compare in
 * its text.
 */
export interface Difference {
  icon: SiteIconName;
  title: string;
  link?: string;
  text: string;
}

/**
 * The first two entries have neither a `link` nor a link in their text, so both cases have to be
 * handled.
 */
export const DIFFERENCES: Difference[] = [
  {
    icon: 'feather:aperture',
    title: 'Artificial Intelligence (AI)',
    text: 'A predictive machine-learning model forecasts where the market may go, and generative AI is built in to write and explain strategies with you.',
  },
  {
    icon: 'feather:cpu',
    title: 'Powerful Computing (HPC)',
    text: 'Supercomputing in the cloud finds the optimal parameters of your strategy in minutes.',
  },
  {
    icon: 'feather:shield',
    title: 'Open-Source Engine',
    link: '/security',
    text: 'The engine that trades for you is open to everyone. That [transparency](/security) is what trust is built on.',
  },
  {
    icon: 'feather:cloud-lightning',
    title: 'Lightning-Fast Backtesting',
    link: '/ai-optimization',
    text: 'A fast [strategy simulation](/ai-optimization) shows within seconds how a change would have performed, so you can adapt while it still matters.',
  },
  {
    icon: 'feather:target',
    title: 'Stability',
    link: '/protections',
    text: 'Your bots run in a stable and scalable [trading environment](/protections), however many of them there are.',
  },
  {
    icon: 'feather:activity',
    title: 'High-Frequency',
    link: '/features',
    text: 'Bots react in real time, without waiting for a refresh: a [significant advantage](/compare) when the market moves.',
  },
];

/**
 * The tuple fixes the heading at three parts, so none can be left out; a part that is not wanted
 * is an empty string. "Battle-Proven Strategies," does this with the first part, and its heading
 * starts in bold.
 */
export interface CoreFeature {
  /** The parts of the heading: plain, bold, and what ends it on a line of its own. */
  heading: [before: string, bold: string, after: string];
  text: string;
  /**
   * The list may be empty, as it is for High-Performance Computing. `phoneOnly` marks a button
   * meant for small screens alone and is left out otherwise.
   */
  buttons: { title: string; link: string; phoneOnly?: boolean }[];
  /** The pictures for phones and for wider screens. */
  phone: { picture: string; alt: string };
  /**
   * Required even where both screens share a picture, as with "hyperopt-result". The names carry
   * neither folder nor file ending.
   */
  wide: { picture: string; alt: string };
}

export const CORE_FEATURES: CoreFeature[] = [
  {
    heading: ['Super Powerful', 'Backtesting', 'with easy Data Management'],
    text: 'Test any strategy against [historical data](/cloud) that we download, store and keep up to date for you. You choose a strategy and one of its traders, a starting balance and a period, and read the report.',
    buttons: [
      { title: 'See Supported Exchanges', link: '/marketplaces' },
      { title: 'About us', link: '/about', phoneOnly: true },
    ],
    phone: { picture: 'backtest', alt: 'zentaro backtesting interface' },
    wide: { picture: 'backtest-md', alt: 'zentaro backtesting interface' },
  },
  {
    heading: ['High-Performance', 'Computing', '(HPC) for Hyperoptimization'],
    text: '[High-Performance Computing (HPC)](/cloud) runs your [strategies optimizations](/ai-optimization) on powerful machines in the cloud and gives you the best-performing parameters.',
    buttons: [],
    phone: { picture: 'hyperopt-result', alt: 'zentaro hyperoptimization results' },
    wide: { picture: 'hyperopt-result', alt: 'zentaro hyperoptimization results' },
  },
  {
    heading: ['', 'Agentic AI for Profitable Strategies', 'Autonomous Agents That Trade Smarter'],
    text: 'Let [AI agents](/revedi-dozodiz) design strategies, backtest them, analyse the results and improve on them. You decide what goes live.',
    buttons: [{ title: 'Try It Now', link: '/sign-up' }],
    phone: { picture: 'dashboard', alt: 'zentaro trading dashboard' },
    wide: { picture: 'ai', alt: 'zentaro AI strategies interface' },
  },
  {
    heading: ['', 'Battle-Proven Strategies,', 'Templates and Technical Indicators'],
    text: 'Begin with a proven strategy or a template, and build on popular indicators such as [Bollinger Bands](/indicators/bbands), [RSI](/indicators/rsi) and [MACD](/indicators/macd).',
    buttons: [{ title: 'See Popular Indicators', link: '/indicators' }],
    phone: { picture: 'strategies', alt: 'zentaro trading strategies' },
    wide: { picture: 'strategy', alt: 'zentaro strategy builder' },
  },
];
