/*
 * Writes made-up news around the figures of the simulated market. `storyAt` picks a report by the
 * time, lets it word a title and name its coins, and adds source, picture and link. The reports
 * take their figures from the market at the time of the story, not at the time of the call.
 * `REPORTS` and `PRICE` are constants further down, so `storyAt` can't be called before this
 * module has loaded.
 */
import type { NewsItem, NewsType } from '../../src/records/news.ts';
import { HOUR } from '../../src/records/time.ts';
import { Random } from '../core/random.ts';
import { signed } from '../core/words.ts';
import { COIN_NAMES, dollarPrice } from '../world/market.ts';
import { fearAndGreed, gain, marketFigures, moodName, movers } from '../world/mood.ts';

/** One story of each kind comes out in this time. */
export const EDITION = 2 * HOUR;

/** What a story says, and the coins it is about. */
type Report = [title: string, ...coins: string[]];

/**
 * The page that a story links to, by its kind.
 */
const PAGES: Record<NewsType, string> = {
  trending: 'fear-and-greed-index',
  latest: 'market-cap',
  bullish: 'bullish-news',
  bearish: 'bearish-news',
};
const SOURCES = ['Chainwire Daily', 'The Block Ledger', 'Coin Courier', 'Market Pulse', 'Onchain Observer'];

/** A story of one kind as the papers bring it at that moment, with the figures that the market really has. */
export function storyAt(newsType: NewsType, time: number): NewsItem {
  // Made from kind and time, so a story does not depend on which others were written before it.
  // The draws have an order: first those of the report, then the source, then whether it is
  // featured. Another draw in between would change the later ones.
  const random = new Random(`${newsType} ${time}`);
  const reports = REPORTS[newsType];
  // In turn, so that a list doesn't say the same thing twice.
  const [title, ...coins] = reports[Math.floor(time / EDITION) % reports.length]!(time, random);
  // Only a story about exactly one coin has a picture; otherwise this is `false`, and spreading
  // that below adds no `imgUrl`.
  const picture = coins.length === 1 && `/assets/icons/coinmarketcap-icons/icons/${coins[0]}.png`;
  return {
    newsType,
    title,
    source: random.pick(SOURCES),
    ...(picture && { imgUrl: picture }),
    feedDate: new Date(time).toISOString(),
    isFeatured: newsType === 'trending' && random.next() < 0.3,
    coins: coins.map((coinKeyWords) => ({ coinKeyWords })),
    link: `/insights/${PAGES[newsType]}`,
  };
}

/**
 * Each report returns its title and then the coins, which may be none. Successive editions go down
 * the list and start again at its end: with five reports a kind repeats itself after ten hours,
 * with three after six.
 */
const REPORTS: Record<NewsType, ((time: number, random: Random) => Report)[]> = {
  trending: [
    (time) => {
      const moved = gain('BTC', time, 1);
      // Below a tenth of a percent the title would speak of a climb of "0.0%" or "0.1%".
      if (Math.abs(moved) < 0.001) return [`Bitcoin hardly moves and stands at ${price('BTC', time)}`, 'BTC'];
      return [`Bitcoin ${moved < 0 ? 'slips' : 'climbs'} ${share(moved)} in a day to ${price('BTC', time)}`, 'BTC'];
    },
    (time) => {
      const index = fearAndGreed(time);
      return [`Mood of the market: the fear and greed index stands at ${index}, "${moodName(index)}"`];
    },
    (time) => {
      // `movers` is read as a ranking with the strongest first; this title needs at least three
      // coins in it.
      const [first, second, third] = movers(time).map(({ coin }) => coin);
      return [`${name(first!)}, ${name(second!)} and ${name(third!)} lead the day: what traders watch now`, first!, second!, third!];
    },
    (time) => {
      const strongest = movers(time).slice(0, 5).map(({ coin }) => coin);
      return ['Five coins that outran the market within a day', ...strongest];
    },
    (time) => {
      const coins = ['BTC', 'ETH', 'SOL'];
      const results = coins.map((coin) => `${name(coin)} ${signed(100 * gain(coin, time, 7), 1)}`);
      return [`The week so far: ${results.join(', ')}`, ...coins];
    },
  ],
  latest: [
    (time, random) => {
      const coin = random.pick(['ETH', 'SOL', 'XRP']);
      return [`${name(coin)} trades at ${price(coin, time)} after a week of ${signed(100 * gain(coin, time, 7), 1)}`, coin];
    },
    (time) => {
      const { volume } = marketFigures(time);
      // In whole billions: 84.6 billion is told as 85.
      return [`Crypto markets turned over $${Math.round(volume / 1e9)} billion within a day`];
    },
    (time) => {
      const { btcDominance } = marketFigures(time);
      return [`Bitcoin holds ${btcDominance.toFixed(1)}% of the whole market`, 'BTC'];
    },
    (time) => [`Ethereum against Bitcoin: ${signed(100 * (gain('ETH', time, 30) - gain('BTC', time, 30)), 1)} in a month`, 'ETH', 'BTC'],
    (time, random) => {
      const coin = random.pick(['BNB', 'ADA', 'LINK']);
      return [`${name(coin)} stands at ${price(coin, time)}, ${signed(100 * gain(coin, time, 30), 1)} in a month`, coin];
    },
  ],
  bullish: [
    (time, random) => strong(time, random, (coin, moved) => `${name(coin)} gains ${share(moved)} in a day as buyers return`),
    (time, random) => strong(time, random, (coin) => `${name(coin)} breaks out above ${price(coin, time)}`),
    (time, random) => strong(time, random, (coin, moved) => `Traders pile into ${name(coin)} after a rise of ${share(moved)}`),
  ],
  bearish: [
    (time, random) => weak(time, random, (coin, moved) => `${name(coin)} loses ${share(moved)} in a day`),
    (time, random) => weak(time, random, (coin) => `${name(coin)} falls back to ${price(coin, time)} as sellers take over`),
    (time, random) => weak(time, random, (coin, moved) => `Profit taking weighs on ${name(coin)}, down ${share(moved)}`),
  ],
}; // prettier-ignore

type Words = (coin: string, moved: number) => string;

/** On a day without any gains, the papers look at who held out best. */
function strong(time: number, random: Random, words: Words): Report {
  // One of the first six, so that the gainers' stories are not all about the leader. Even one of
  // these may have lost, and then `words`, which speaks of a rise, must not be used.
  const { coin, gained } = random.pick(movers(time).slice(0, 6));
  return [gained > 0 ? words(coin, gained) : `${name(coin)} holds its ground in a falling market`, coin];
}

/**
 * The mirror image of `strong`, from the last six. A coin that has not moved at all gets the other
 * title in both.
 */
function weak(time: number, random: Random, words: Words): Report {
  const { coin, gained } = random.pick(movers(time).slice(-6));
  return [gained < 0 ? words(coin, gained) : `${name(coin)} lags behind a rising market`, coin];
}

function name(coin: string): string {
  // A coin without a name of its own appears by its code.
  return COIN_NAMES[coin] ?? coin;
}

/**
 * Four significant digits suit dear and cheap coins alike: 67432.1 becomes "67,430" and 0.0123456
 * becomes "0.01235".
 */
const PRICE = new Intl.NumberFormat('en-US', { maximumSignificantDigits: 4 });

function price(coin: string, time: number): string {
  return `$${PRICE.format(dollarPrice(coin, time))}`;
}

/**
 * Drops the sign, so the words around it must tell the direction: -0.0312 becomes "3.1%", after
 * "loses" or "down".
 */
function share(moved: number): string {
  return `${Math.abs(100 * moved).toFixed(1)}%`;
}
