/**
 * Describes one card of the phone's first screen, and the list below holds the cards in the order
 * in which they are written. LandingMobileComponent passes that list to its template unchanged, so
 * a new entry needs no change in the class.
 */
interface Slide {
  /**
   * A bare name such as "wallet", without folder or extension.
   */
  picture: string;
  title: string;
  /**
   * A tuple of exactly two: an entry with one tag or three doesn't compile.
   */
  tags: readonly [string, string];
  /**
   * Plain text in English, held here and not looked up by a key.
   */
  text: string;
}

/** What the service can do, for people who see it for the first time. */
export const SLIDES: readonly Slide[] = [
  {
    picture: 'wallet',
    title: 'Simulated Money',
    tags: ['More than 3k coins', 'And some fiat'],
    text: 'You can start trading with simulated money with real-time data from the majority of exchanges, even without creating an account.',
  },
  {
    picture: 'backtest',
    title: 'Backtesting',
    tags: ['Super fast', 'Awesome reports'],
    text: 'Optimize your strategy with a powerful backtesting engine. Use historical data to simulate your strategy and make sure it works before you start trading with real money.',
  },
  {
    picture: 'strategies',
    title: 'Battle-Proven Strategies',
    tags: ['Easy to configure', 'Popular Indicators'],
    text: 'You can create your own strategy or use one of the many available, including several technical indicators to help you build your strategy.',
  },
  {
    picture: 'rocket',
    title: 'Artificial Intelligence',
    tags: ['Personal Coaching', 'Ask anything'],
    text: 'Are you a beginner or a pro? Our AI coaching will help you to improve your technical understanding and trading skills.',
  },
  {
    picture: 'exchanges',
    title: 'Supported Exchanges',
    tags: ['More than 75 available', 'Worldwide'],
    text: 'We support so many exchanges worldwide and counting, including all the majors ones. Many of them you can run simulated trading even without an account.',
  },
];
