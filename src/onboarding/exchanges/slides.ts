/**
 * Holds the words and picture names of the introduction as plain data, which the carousel
 * component hands to its template. The array runs from 'Exchanges' at index 0 to 'Ready?' at index
 * 3, so moving an entry also changes the index by which it is shown.
 */
interface Slide {
  title: string;
  /**
   * The number of texts is open: the first three slides have two, the last has one.
   */
  texts: readonly string[];
  picture: string;
}

/** What newcomers learn before they choose anything. */
export const SLIDES: readonly Slide[] = [
  {
    title: 'Exchanges',
    texts: [
      'We support many exchanges worldwide, including all major platforms.',
      "You won't need to provide any API keys now. Just when decided to trade with real money.",
    ],
    picture: 'wallet',
  },
  {
    title: 'Strategies',
    texts: [
      'We provide battle-proven strategies and templates to help you get started quickly, no prior experience needed.',
      'You can also create and customize your own strategies using popular technical indicators.',
    ],
    picture: 'exchanges',
  },
  {
    title: 'Powerful Computing',
    texts: [
      'We handle the heavy lifting of data management, you can focus on building, refining, and scaling winning strategies.',
      'Run high-performance simulations against years of data to validate performance before risking capital.',
    ],
    picture: 'backtest',
  },
  {
    title: 'Ready?',
    texts: [
      'Our friendly no-code platform lets you perform like top algorithmic traders without any data science or coding expertise.',
    ],
    picture: 'strategies',
  },
];
