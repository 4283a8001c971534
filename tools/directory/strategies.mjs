/** Eight strategies to begin with, told for one coin. */
export function strategyExamples(name, symbol) {
  // The descriptions take turns: the first uses name, the second symbol, and so on, four of each.
  // With 'Bitcoin' and 'BTC' they begin “Buys Bitcoin after a sharp fall” and “Follows the trends
  // of BTC”. Both values land in the middle of a sentence, unchecked, so they must read well
  // there. The howItWorks texts are the same for every coin, and their thresholds, such as 30 and
  // 60 for the RSI, are only words: nothing here calculates with them. In each entry the slug is
  // also the first of its indicators. Every call returns new objects, so a caller may change its
  // own.
  return [
    {
      name: 'RSI Oversold Bounce',
      slug: 'rsi',
      indicators: ['rsi'],
      description: `Buys ${name} after a sharp fall, when most of the selling is done, and sells into the recovery.`,
      howItWorks: `Enter when the RSI rises back above 30. Leave above 60, or with a loss of 4%.`,
    },
    {
      name: 'MACD Crossover',
      slug: 'macd',
      indicators: ['macd', 'macd_signal'],
      description: `Follows the trends of ${symbol} that last for days or weeks, and ignores the noise in between.`,
      howItWorks: 'Enter when the MACD crosses above its signal line. Leave when it crosses back below.',
    },
    {
      name: 'Bollinger Band Squeeze',
      slug: 'bbands',
      indicators: ['bbands', 'bb_upperband', 'bb_lowerband'],
      description: `Waits until ${name} has become unusually quiet, and joins the move that follows.`,
      howItWorks:
        'Enter on a close above the upper band after a quiet phase. Leave when the price is back at the middle.',
    },
    {
      name: 'EMA Golden Cross',
      slug: 'ema',
      indicators: ['ema', 'sma'],
      description: `Holds ${symbol} while its short average is above the long one, and stays out of long declines.`,
      howItWorks: 'Enter when the quick average crosses above the slow one. Leave at the opposite crossing.',
    },
    {
      name: 'Stochastic RSI Combo',
      slug: 'stoch',
      indicators: ['stoch', 'rsi'],
      description: `Buys ${name} at the end of a setback, once two indicators agree that it is over.`,
      howItWorks:
        'Enter when the Stochastic leaves the zone below 20 while the RSI is under 45. Leave when the Stochastic passes 80.',
    },
    {
      name: 'ADX Trend Strength',
      slug: 'adx',
      indicators: ['adx', 'ema'],
      description: `Trades ${symbol} only when there is a trend worth following, and does nothing for the rest of the time.`,
      howItWorks:
        'Enter above the average while the ADX is over 25. Leave when the price closes below the average.',
    },
    {
      name: 'Volume Breakout',
      slug: 'obv',
      indicators: ['obv', 'atr'],
      description: `Buys new highs of ${name} that are backed by volume, and leaves false breakouts quickly.`,
      howItWorks:
        'Enter on a new 20-candle high while the OBV is above its average and the candle is longer than the ATR. Leave when the OBV falls below its average.',
    },
    {
      name: 'DCA Grid Strategy',
      slug: 'sma',
      indicators: ['sma', 'bbands'],
      description: `Buys ${symbol} each time it falls far below its average in a rising market, and sells each time it is back there.`,
      howItWorks:
        'Enter on a close below the lower band while the price is above its 200-candle SMA. Leave when it is back at the middle band.',
    },
  ];
}
