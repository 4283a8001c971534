// Writes the data files of the public directory from what the back end knows of exchanges and indicators, and from the
// texts in `directory/`:
//
//   node tools/make-directory.mjs
import { writeFileSync } from 'node:fs';
import { format } from 'prettier';
import { supportedExchanges } from '../backend/exchanges/marketplaces.ts';
import { indicatorOf, INDICATORS } from '../backend/world/indicators.ts';
import { pageOf } from '../src/site/directory/exchanges/exchange-records.ts';
import { COMPARED, INDICATOR_TEXTS, WITHOUT_DIRECTION } from './directory/indicator-texts.mjs';
import { coins } from './directory/coins.mjs';
import { competitors } from './directory/competitors.mjs';
import { countries } from './directory/countries.mjs';
import { keywordPages } from './directory/keywords.mjs';
import { EXCHANGE_TEXTS, PICKS } from './directory/exchange-texts.mjs';

/** The long name, with which the back end begins the descriptions of short ones. */
const WRITTEN_OUT = /^(?:[A-Z]\w*|of)(?: (?:[A-Z]\w*|of))+\. /;

/**
 * The order of this list matters: bestIndicators gets the position of an exchange and chooses by
 * it which indicators to leave out.
 */
const exchanges = supportedExchanges();
/**
 * Turns a list into an object with the slugs as keys. If two records share a slug, the later one
 * replaces the earlier.
 */
const byAlias = (record) => Object.fromEntries(record.map((one) => [one.slug, one]));

await write('exchanges-seo', byAlias(exchanges.map(exchangeRecord)));
await write('marketplace-indicators', byAlias(exchanges.map(bestIndicators)));
/**
 * Kept in a constant, since comparison() reads the finished records again. It must therefore be
 * filled before comparisons() is called.
 */
const indicators = Object.fromEntries(INDICATORS.map((one) => [one.alias, indicatorRecord(one)]));
await write('indicators-seo', indicators);
await write('indicator-comparisons', comparisons());
await write('coins-seo', byAlias(coins()));
await write('countries-seo', byAlias(countries(exchanges)));
await write('zentaro-seo', byAlias(keywordPages()));
await write('competitor-comparisons', competitors());

/**
 * Replaces the whole file and needs the folder to exist. JSON.stringify drops keys whose value is
 * undefined, so a field that must appear even when empty has to be null, as website is in
 * exchangeRecord. The size in the log counts characters, not bytes.
 */
async function write(name, records) {
  const text = await format(JSON.stringify(records), { parser: 'json', printWidth: 110 });
  writeFileSync(`src/assets/data/${name}.json`, text);
  console.log(`${name}: ${Object.keys(records).length}, ${Math.round(text.length / 1000)} kB`);
}

/**
 * Swaps and futures share one feature line, and the last three features are given to each
 * exchange. Capabilities are the keys of `has` with any truthy value, not only true. A maker fee
 * of 0 still counts as having fees, because only undefined means that none is known.
 */
function exchangeRecord(exchange) {
  const { alias, rateLimit, urls, has } = exchange;
  const { name, description, tradingPairs, founded, headquarters } = pageOf(exchange);
  return {
    slug: alias,
    name,
    description,
    features: [
      ...(has.spot ? ['Spot trading'] : []),
      ...(has.margin ? ['Margin trading'] : []),
      ...(has.swap || has.future ? ['Futures / perpetual swaps'] : []),
      'Algorithmic order placement via API',
      'OHLCV data for backtesting',
      `API rate limit: ${rateLimit} ms`,
    ],
    tradingPairs,
    founded,
    headquarters,
    website: urls.www ?? null,
    capabilities: Object.keys(has).filter((capability) => has[capability]),
    requiredCredentials: exchange.requiredCredentials,
    hasFees: exchange.fees?.trading?.maker !== undefined,
  };
}

/** Names of a few letters only are used where the long one would be too long for a heading. */
function calledOf(slug) {
  const [name, fullName] = INDICATOR_TEXTS[slug];
  // The limit is 15 characters: a full name of 15 is kept, one of 16 gives way to the short name.
  return fullName.length > 'Bollinger Bands'.length ? name : fullName;
}

/** Six of the indicators that suit the kind of exchange; neighbours don't get the same ones. */
function bestIndicators({ alias, name, has }, place) {
  // The kind of an exchange isn't stored in its record; it is the group of EXCHANGE_TEXTS that
  // holds a text for its alias. An exchange without such a text stops the script here, since find
  // then returns undefined, which can't be destructured.
  const [kind, texts] = Object.entries(EXCHANGE_TEXTS).find(([, texts]) => texts[alias]);
  // The order of PICKS counts: the first pick is never skipped and becomes the one to start with.
  // The description promises two names "and four more", so a kind needs at least six picks.
  const picks = Object.entries(PICKS[kind]);
  const left = picks.length - 6;
  // Chooses up to two positions to skip, depending on the place in the list. The added 1 protects
  // position 0. With 8 picks and place 2 they are 1 + 2 % 7 = 3 and 1 + 7 % 7 = 1, which leaves 0,
  // 2, 4, 5, 6 and 7. With 7 picks only the first of the two positions is used, and with 6 none.
  const skipped = new Set(
    left ? [1 + (place % (picks.length - 1)), 1 + ((place * 3 + 1) % (picks.length - 1))].slice(0, left) : [],
  );
  // Both positions can be the same: with 8 picks and place 3 both are 4. Then seven picks remain,
  // and the slice drops the last. It does the same for longer lists.
  const chosen = picks.filter((_, index) => !skipped.has(index)).slice(0, 6);
  const [first, second] = chosen.map(([slug]) => calledOf(slug));
  // True only where there is no spot market. An exchange with both spot and swaps gets the general
  // question about the number of indicators instead.
  const contracts = !has.spot && (has.swap || has.future);
  return {
    slug: alias,
    exchangeName: name,
    title: `Best Indicators for Trading on ${name}`,
    metaDescription: `Which technical indicators suit ${name}? ${first}, ${second} and four more, each with the reason why it works there.`,
    intro: `${texts[alias]} These indicators suit a market like this, and you can combine them in one strategy.`,
    indicators: chosen.map(([slug, description]) => {
      // Inside this callback, name is the indicator's and hides the name of the exchange.
      const [name, fullName] = INDICATOR_TEXTS[slug];
      return { slug, name, fullName, group: indicatorOf(slug).group, description };
    }),
    faqItems: [
      {
        question: `Which indicator should I start with on ${name}?`,
        answer: `Start with the ${first}. ${chosen[0][1]}`,
      },
      {
        question: `Does the same strategy work on ${name} and elsewhere?`,
        answer: `Often, but not always. Fees, pairs and volume differ. Test it with candles from ${name} before you run it there.`,
      },
      contracts
        ? {
            question: `What is different about contracts on ${name}?`,
            answer:
              'You trade with a margin, pay or receive funding, and can be liquidated. Use small positions until you know how your strategy behaves.',
          }
        : {
            question: `How many indicators should one strategy use on ${name}?`,
            answer:
              'Two or three that measure different things: a direction, a moment to enter and, if you like, volume. More conditions mean fewer trades, and rarely better ones.',
          },
    ],
  };
}

/**
 * Joins the back end's facts with the written texts of the same alias. WRITTEN_OUT removes a
 * leading name of two or more words, so "Rate of Change. Shows …" becomes "Shows …", while a
 * single word before the full stop stays.
 */
function indicatorRecord({ alias, group, description, optInputs }) {
  // The texts are read by position. comparison() also takes the weakness from index 5, so a new
  // entry in the middle would have to be followed there.
  const [name, fullName, howItWorks, usage, points, weakness] = INDICATOR_TEXTS[alias];
  // Two inputs become, for example, "Period 14, Signal 9". Without inputs the result is an empty
  // string, which selects the sentence about having no settings. That sentence or the settings
  // must remain the last key point and keep the wording, because comparison() takes it from there.
  const settings = optInputs
    .map(({ displayName, defaultValue }) => `${displayName} ${defaultValue}`)
    .join(', ');
  return {
    name,
    fullName,
    group,
    description: description.replace(WRITTEN_OUT, '').replace('in percent', 'in per cent'),
    howItWorks,
    usage: `${usage} Beware: ${weakness.charAt(0).toLowerCase()}${weakness.slice(1)}`,
    keyPoints: [...points, settings ? `Usual settings: ${settings}.` : 'It has no settings.'],
  };
}

/**
 * Makes each pair once, with the slug that sorts first in front: adx, ema and rsi give adx-vs-ema,
 * adx-vs-rsi and ema-vs-rsi. Whoever looks up a pair must sort its slugs in the same way. The
 * number of pairs is n × (n − 1) / 2, so each new slug adds as many pages as there were slugs
 * before.
 */
function comparisons() {
  const slugs = Object.keys(COMPARED).sort();
  const pairs = slugs.flatMap((a, index) => slugs.slice(index + 1).map((b) => [a, b]));
  // The place only varies the title. A slug added in the middle shifts the places after it, and
  // with them the titles of existing pages.
  return Object.fromEntries(pairs.map(([a, b], place) => [`${a}-vs-${b}`, comparison(a, b, place)]));
}

/**
 * Collects both sides in objects of the same shape, so that the table rows can read them by key.
 * The values of those keys must be strings, since upper() is applied to them.
 */
function comparison(slugA, slugB, place) {
  const [a, b] = [slugA, slugB].map((slug) => {
    const [role, measures, scale, signal, market, speed] = COMPARED[slug];
    const { name: short, fullName } = indicators[slug];
    const weakness = INDICATOR_TEXTS[slug][5];
    // Gets the bare settings back from the last key point: "Usual settings: Period 14." becomes
    // "Period 14". The sentence for an indicator without settings loses only its full stop.
    const settings = indicators[slug].keyPoints.at(-1).replace('Usual settings: ', '').replace(/\.$/, '');
    return { slug, role, measures, scale, signal, market, speed, short, fullName, weakness, settings };
  });
  // A higher speed number means a faster reaction. For equal speeds quicker stays undefined, and
  // the last answer says that both are about equally fast.
  const quicker = a.speed === b.speed ? undefined : a.speed > b.speed ? a : b;
  // Only meaningful when quicker is set; with equal speeds the answer doesn't use it.
  const slower = quicker === a ? b : a;
  // Two indicators of the same role compete, and those of different roles complement each other.
  // The first two answers depend on this, and useCases() makes the same distinction.
  const same = a.role === b.role;
  // The three endings take turns: place 4 gives 4 % 3 = 1, "What Is the Difference?".
  return {
    title: `${calledOf(slugA)} vs ${calledOf(slugB)}: ${['Which One Should You Use?', 'What Is the Difference?', 'How They Compare'][place % 3]}`,
    metaDescription: `The ${a.short} shows ${a.measures}. The ${b.short} shows ${b.measures}. Compare signals and weak spots.`,
    nameA: a.fullName,
    nameB: b.fullName,
    shortA: a.short,
    shortB: b.short,
    slugA,
    slugB,
    comparisonRows: [
      ['Shows', 'measures'],
      ['Scale', 'scale'],
      ['Typical signal', 'signal'],
      ['Best for', 'market'],
      ['Weak spot', 'weakness'],
      ['Usual settings', 'settings'],
    ].map(([category, key]) => ({ category, valueA: upper(a[key]), valueB: upper(b[key]) })),
    useCases: useCases(a, b),
    faqItems: [
      {
        question: `Which is better, ${a.short} or ${b.short}?`,
        answer: same
          ? `Neither is better everywhere. The ${a.short} is made for ${lower(a.market)}, the ${b.short} for ${lower(b.market)}. Test both on your pairs, and keep the one whose results change less from month to month.`
          : `They answer different questions. The ${a.short} shows ${a.measures}, and the ${b.short} shows ${b.measures}. Ask first which of the two your strategy needs to know.`,
      },
      {
        question: `Can I use ${a.short} and ${b.short} together?`,
        answer: same
          ? 'You can, but they often say the same at the same time. One of them together with an indicator of another kind usually tells you more.'
          : 'Yes, they complement each other. Check in a backtest whether the second one really improves the result.',
      },
      {
        question: `Which one reacts faster?`,
        answer: quicker
          ? `With its usual settings the ${quicker.short} reacts faster, also to moves that lead nowhere. The ${slower.short} is later and calmer.`
          : 'With their usual settings they are about equally fast. Shorter periods make both of them quicker, and more nervous.',
      },
    ],
  };
}

/** What the two do together depends on what kind of indicators they are. */
function useCases(a, b) {
  // Splits the pair by whether an indicator tells a direction. Both lists keep the order of a and
  // b, and together they always hold two.
  const blind = [a, b].filter(({ slug }) => WITHOUT_DIRECTION.includes(slug));
  const seeing = [a, b].filter((one) => !blind.includes(one));
  const neither =
    'Neither of them says where a market goes. Let a third indicator, such as the EMA, find the entry.';
  // The second sentence depends on how many are blind. With none, both can give signals; with one,
  // it only filters the entries of the other; with two, a third indicator has to find the entry.
  if (a.role === b.role) {
    return [
      `For ${lower(a.market)}, start with the ${a.short}. For ${lower(b.market)}, the ${b.short} has the edge.`,
      !blind.length
        ? `Use one to enter and the other to leave: when a signal of the ${a.short} is gone but the ${b.short} still agrees, the trade goes on.`
        : seeing.length
          ? `Let the ${seeing[0].short} find the entry, and trade only while the ${blind[0].short} reports a trend.`
          : neither,
      `Run two bots that differ only in this one indicator, and compare them after fifty trades.`,
    ];
  }
  // Gives the short name of the indicator with this role, or undefined if neither has it. Equal
  // roles have already returned above, so a role matches one of the two at most.
  const of = (role) => [a, b].find((one) => one.role === role)?.short;
  const [momentum, average, strength] = ['momentum', 'average', 'strength'].map(of);
  const [volume, exit, size] = ['volume', 'exit', 'size'].map(of);
  // A size indicator takes the place of a missing volatility one, so the sentences about
  // volatility serve for both. With momentum and size, for example, the size indicator sets the
  // distance of the stop-loss.
  const volatility = of('volatility') ?? size;
  // A sentence survives only if both of its roles are present; the rest become undefined or false
  // and are filtered out. There is one sentence for each pair of the roles named above, so such a
  // pair gets exactly one. The first case is for volatility together with size, which is why it
  // checks that the two names differ: the fallback above makes them equal when only size is there.
  const cases = [
    size &&
      size !== volatility &&
      `Let the ${volatility} find the entry, and choose the distance of your stop-loss by the ${size}.`,
    momentum &&
      average &&
      `Buy setbacks in a rising market: the ${average} shows that the direction is up, and the ${momentum} that the setback has gone far enough.`,
    momentum &&
      strength &&
      `Let the ${strength} choose the rules: with a strong trend follow the ${momentum}, without one trade against its extremes.`,
    momentum &&
      volatility &&
      `Enter on a signal of the ${momentum}, and choose the distance of your stop-loss and your target by the ${volatility}.`,
    momentum &&
      volume &&
      `Only trust a turn of the ${momentum} when the ${volume} agrees. Moves without volume rarely last.`,
    momentum &&
      exit &&
      `Let the ${momentum} open a trade, and the ${exit} close it. Then you never have to guess when a move is over.`,
    average &&
      strength &&
      `Follow crossings of the ${average} only while the ${strength} reports a trend. This avoids many of the losses in sideways markets.`,
    average &&
      volatility &&
      `Buy near the ${average} in a rising market, and use the ${volatility} to tell an ordinary setback from a breakdown.`,
    average &&
      volume &&
      `When the price crosses the ${average}, look at the ${volume}: with volume behind it, a crossing means more.`,
    average &&
      exit &&
      `Take the direction from the ${average} and the exit from the ${exit}. Together they make a complete trend strategy.`,
    strength &&
      volatility &&
      `Wait for a quiet phase, which the ${volatility} shows, and buy a breakout upwards once the ${strength} reports a trend.`,
    strength &&
      volume &&
      `A trend that the ${strength} reports and the ${volume} supports is one to stay in.`,
    strength &&
      exit &&
      `Switch on the ${exit} only while the ${strength} sees a trend. In ranges it would change sides all the time.`,
    volatility &&
      volume &&
      `A breakout from a quiet range, seen by the ${volatility}, counts when the ${volume} rises with it.`,
    volatility &&
      exit &&
      `The ${volatility} shows how far prices usually stray. While the ${exit} is closer than that, it throws you out too early.`,
    volume && exit && `Leave with the ${exit}, or earlier when the ${volume} falls below its average.`,
  ].filter(Boolean);
  // Two indicators without direction but with different roles. The last sentence names strength
  // and size, so it relies on the pair having just these roles; another role in WITHOUT_DIRECTION
  // would need a text of its own.
  if (!seeing.length) {
    return [
      ...cases,
      neither,
      `Let the ${strength} choose when to trade, and the ${size} how far away your stop-loss is.`,
    ];
  }
  // An indicator that tells a direction comes first, as it can trade alone. If both do, the main
  // one is a, whose slug sorts first.
  const [main, other] = [...seeing, ...blind];
  return [
    ...cases,
    `For ${lower(main.market)}, the ${main.short} is often enough by itself. Add the ${other.short} only if a backtest shows that it helps.`,
    `Let one bot trade by both, and another by the ${main.short} alone. After fifty trades you will know whether you need the ${other.short}.`,
  ];
}

/**
 * An empty text stays empty, since charAt(0) then gives an empty string.
 */
function upper(text) {
  return text.charAt(0).toUpperCase() + text.slice(1);
}
/**
 * Changes the first letter only, so that a text written as a sentence fits behind other words:
 * "Trending markets" becomes "trending markets".
 */
function lower(text) {
  return text.charAt(0).toLowerCase() + text.slice(1);
}
