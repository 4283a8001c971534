import { sum } from '../../src/records/ratios.ts';
import { DAY, HOUR } from '../../src/records/time.ts';
import { candles, COINS, dollarPrice } from './market.ts';

/** How the market as a whole stands: all of it follows from the prices, so it never contradicts the charts. */

/** Millions of coins in circulation; these few make up most of the market. */
const SUPPLY = {
  BTC: 19.95,
  ETH: 120.7,
  XRP: 60_300,
  BNB: 138,
  SOL: 560,
  DOGE: 152_000,
  TRX: 94_700,
  ADA: 36_000,
};
const LARGE = Object.keys(SUPPLY) as (keyof typeof SUPPLY)[];
/** Worth of all stable coins, and what the other coins are worth for each dollar of the large ones without Bitcoin. */
const STABLE_COINS = 290e9;
const OTHERS = 0.32;
/** Volume of all coins for each dollar that the large ones turn over. */
const ALL_VOLUME = 1.9;

/** In US dollars; the share of Bitcoin in percent. */
export function marketFigures(time: number) {
  const worthOf = (coin: (typeof LARGE)[number]) => SUPPLY[coin] * 1e6 * dollarPrice(coin, time);
  const bitcoin = worthOf('BTC');
  const others = sum(LARGE.map(worthOf)) - bitcoin;
  const marketCap = bitcoin + others * (1 + OTHERS) + STABLE_COINS;
  return {
    marketCap: Math.round(marketCap),
    volume: Math.round(ALL_VOLUME * turnover(time)),
    btcDominance: Number(((100 * bitcoin) / marketCap).toFixed(2)),
  };
}

/** What the large coins turned over in the last 24 hours that are over, in US dollars. */
function turnover(time: number): number {
  const end = Math.floor(time / HOUR) * HOUR;
  return sum(
    LARGE.flatMap((coin) =>
      candles(`${coin}/USDT`, '1h', end - DAY, end).map(({ volume, close }) => volume * close),
    ),
  );
}

/** From 0, extreme fear, to 100: rising prices make greedy, falling and restless ones afraid. */
export function fearAndGreed(time: number): number {
  const trend = 0.6 * gain('BTC', time, 7) + 0.4 * gain('BTC', time, 30);
  const fear = Math.max(0, restlessness(time) - 1);
  return within(0, 50 + 45 * Math.tanh(6 * trend) - 8 * fear, 100);
}

export function moodName(index: number): string {
  if (index <= 25) return 'Extreme Fear';
  if (index <= 45) return 'Fear';
  if (index <= 55) return 'Neutral';
  return index <= 75 ? 'Greed' : 'Extreme Greed';
}

/** How fragile the market is, whichever way it moves, from 1 to 100. */
export function stress(time: number) {
  const thinning = turnover(time - 7 * DAY) / turnover(time);
  const volatility = within(1, 32 * restlessness(time), 100);
  const derivatives = within(1, 12 + 420 * Math.abs(gain('BTC', time, 3)), 100);
  const liquidity = within(1, 30 * thinning, 100);
  const score = within(1, 0.4 * volatility + 0.35 * derivatives + 0.25 * liquidity, 100);
  return {
    score,
    band: bandOf(score),
    signals: {
      liquidity: { score: liquidity },
      derivatives: { score: derivatives },
      volatility: { score: volatility },
    },
  };
}

export function bandOf(score: number): string {
  if (score <= 20) return 'calm';
  if (score <= 45) return 'elevated';
  if (score <= 65) return 'stressed';
  return score <= 85 ? 'severe' : 'extreme';
}

/** The coins by what they gained within a day, the strongest first. */
export function movers(time: number): { coin: string; gained: number }[] {
  return Object.keys(COINS)
    .slice(0, 30)
    .map((coin) => ({ coin, gained: gain(coin, time, 1) }))
    .sort((a, b) => b.gained - a.gained);
}

/** As a fraction. */
export function gain(coin: string, time: number, days: number): number {
  return dollarPrice(coin, time) / dollarPrice(coin, time - days * DAY) - 1;
}

const USUAL_MOVE = 0.005;

/** How much Bitcoin moved from hour to hour within two days; 1 is usual. */
function restlessness(time: number): number {
  const moves = Array.from({ length: 48 }, (_, hour) => {
    const [now, before] = [time - hour * HOUR, time - (hour + 1) * HOUR];
    return Math.log(dollarPrice('BTC', now) / dollarPrice('BTC', before)) ** 2;
  });
  return Math.sqrt(sum(moves) / moves.length) / USUAL_MOVE;
}

function within(low: number, value: number, high: number): number {
  return Math.round(Math.min(Math.max(value, low), high));
}
