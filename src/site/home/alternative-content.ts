/*
 * Supplies the texts of a home page as typed constants: key figures, outcomes, steps, advantages
 * and places to go next. They are independent of one another and hold no logic; what ties them
 * together is the shared shape Piece and the icon names, which the compiler checks against
 * SiteIconName.
 */
import type { SiteIconName } from '../page/site-icons';

/**
 * `more` is optional: the piece "Grow Your BTC Stack" has none, so code that shows a piece has to
 * cope without a link.
 */
interface Piece {
  title: string;
  text: string;
  more?: { title: string; link: string };
}

/**
 * The values are strings because signs and units belong to them: "75+", "6.3K" and "24/7" could
 * not be kept as numbers.
 */
export const FIGURES = [
  { value: '75+', label: 'Supported Exchanges' },
  { value: '6.3K', label: 'Trading Pairs' },
  { value: '24/7', label: 'Autonomous Trading' },
  { value: '256', label: 'vCPU On-Demand' },
];

/**
 * The arrow at the end of a link's title is typed into the text, so a new entry needs its own.
 */
export const OUTCOMES: Piece[] = [
  {
    title: 'Never Miss a Bull Run',
    text: 'Markets don’t wait until you are awake. Your bot watches them at every hour and acts by your rules.',
    more: { title: 'See how it works →', link: '/features' },
  },
  {
    title: 'Grow Your BTC Stack',
    text: 'Let a bot keep its balance in bitcoin, and measure its success in bitcoin too.',
  },
  {
    title: 'Stop Trading on Emotion',
    text: 'Fear and greed make poor traders. A strategy has neither, and does tomorrow what it does today.',
    more: { title: 'Our philosophy →', link: '/about' },
  },
];

/**
 * The order is the order of work, from choosing a strategy through testing it to running it, so
 * entries cannot be moved freely.
 */
export const STEPS: Piece[] = [
  {
    title: 'Pick a Strategy',
    text: 'Begin with a template, or build on the indicators that you trust.',
    more: { title: 'Browse indicators →', link: '/indicators' },
  },
  {
    title: 'Backtest in Seconds',
    text: 'See how it would have done on historical data before it trades.',
    more: { title: 'See backtesting →', link: '/features' },
  },
  {
    title: 'Deploy & Monitor',
    text: 'Start your bot and follow it from any device.',
    more: { title: 'Mobile app →', link: '/mobile' },
  },
];

/**
 * Piece is extended in place with an icon that every entry must have; a misspelt icon name fails
 * to compile.
 */
export const ADVANTAGES: (Piece & { icon: SiteIconName })[] = [
  {
    icon: 'feather:aperture',
    title: 'Real Machine Learning — Not Hype',
    text: 'Predictive models and generative AI work on your strategies, and you can read what they propose.',
    more: { title: 'Learn more →', link: '/features' },
  },
  {
    icon: 'feather:cpu',
    title: 'Supercomputing On-Demand',
    text: 'Heavy searches run on cloud machines that are there when you need them.',
    more: { title: 'Cloud HPC →', link: '/cloud' },
  },
  {
    icon: 'feather:shield',
    title: 'Open-Source Foundation',
    text: 'The engine under your bots is open for everyone to inspect.',
    more: { title: 'About us →', link: '/about' },
  },
  {
    icon: 'feather:activity',
    title: 'High-Frequency Without the Chaos',
    text: 'Bots react in real time, within the limits that you have set for them.',
    more: { title: 'See performance →', link: '/features' },
  },
];

/**
 * Not a Piece: there is no text, and the link is required and sits beside the title instead of
 * under `more`.
 */
export const PLACES: { icon: SiteIconName; title: string; link: string }[] = [
  { icon: 'feather:globe', title: 'Exchanges', link: '/marketplaces' },
  { icon: 'feather:trending-up', title: 'Indicators', link: '/indicators' },
  { icon: 'feather:book-open', title: 'Blog', link: '/blog' },
  { icon: 'feather:mail', title: 'Contact', link: '/contact-us' },
];
