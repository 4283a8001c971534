import type { Indicator, Operator } from '../../../src/records/strategy.ts';
import { INDICATORS } from '../../world/indicators.ts';
import { TIMEFRAMES } from '../../world/market.ts';

/** What people call the values that rules compare, beside the names that the indicators have. */
const EVERYDAY: Readonly<Record<string, string>> = {
  close: 'price, close, price close, px, the candles',
  open: 'open',
  volume: 'volume, vol',
  ema: 'exponential average, exponential, keltner middle line, keltner middle, middle keltner line, middle keltner band',
  sma: 'ma, average, moving average, fast ma, fast moving average, short average, short ma, short moving average',
  sma_slow: 'slow ma, slow moving average, long average, long ma, long moving average',
  // Of the averages that were named last.
  fast: 'short one, shorter one, fast one, faster one, quick one',
  slow: 'long one, longer one, slow one, slower one',
  ema_fast: 'fast ema, quick ema, short ema',
  ema_slow: 'slow ema, long ema',
  ao: 'ao',
  roc: 'rate of change, return',
  hma: 'hull, hull ma',
  max: 'highest',
  min: 'lowest',
  bb_width: 'band width, bandwidth, bbw, width of the bollinger bands',
  // Lines of the channel that was named last.
  band: 'band',
  upper: 'upper band, top band, the top, upper one, top one, upper line, upper channel, upper',
  middle: 'middle band, mid band, middle one, middle line, middle, mid, midline',
  lower: 'lower band, bottom band, the bottom, lower one, bottom one, lower line, lower channel, low band',
  // Of a channel, the upper line is meant where the price is above it.
  bb: 'bollinger, bollinger band, bb',
  kc: 'keltner, keltner channel',
  dc: 'donchian, donchian channel',
  bbands: 'bb middle, bb mid, middle bb, mid bb, bb midline',
  bb_percent: 'percent b, %b',
  bb_upperband: 'top bollinger band, top bollinger, upper bb, bb upper',
  bb_lowerband: 'bottom bollinger band, bottom bollinger, lower bb, bb lower',
  dc_upperband: 'donchian high, donchian channel high, high, highest high, highest price',
  dc_lowerband: 'donchian low, donchian channel low, low, lowest low, lowest price',
  macd: 'mac d',
  vwap: 'v wap, weighted average price',
  supertrend: 'super trend',
  signal: 'signal, signal line',
  macd_hist: 'histogram, histo, hist',
  stoch_d: 'stochastic d',
  stoch: 'stochastic, stoch, stoch %k, stoch k',
  // Lines of the stochastic that was named last.
  k: '%k, k line',
  d: '%d, d line',
  stochf: 'fast stochastic, fast stoch',
  ultosc: 'uo',
  fisher: 'fisher',
  cmo: 'chande momentum, chande',
  chop: 'choppiness',
  natr: 'normalized atr, normalised atr',
  ha_close: 'heikin ashi, heikin ashi candle',
  vortex_plus: 'vi+',
  vortex_minus: 'vi-',
  stochrsi: 'stochastic rsi, stoch rsi, stoch rsi %k, stochrsi k',
  flow: 'money flow',
  ichimoku_tenkan: 'conversion line, tenkan, tenkan sen',
  ichimoku_kijun: 'base line, kijun, kijun sen',
  ichimoku_span_a: 'span a, senkou span a, senkou a',
  ichimoku_span_b: 'span b, senkou span b, senkou b',
  cloud: 'cloud, ichimoku cloud, kumo',
  plus_di: 'di+',
  minus_di: 'di-',
  sar: 'psar, sar, dot, sar dot, parabolic sar dot',
  willr: 'williams percent r, williams r, williams, %r',
};
export const CHANNELS = ['bb', 'kc', 'dc'];
/** Who is above it is above both of its lines. */
export const CLOUD = 'cloud';
export const CLOUD_LINES = ['ichimoku_span_a', 'ichimoku_span_b'];

/** What a line is compared with where only its direction is told: "the MACD crosses down". */
export const PARTNERS: Readonly<Record<string, string | 0>> = {
  macd: 'macd_signal',
  stoch: 'stoch_d',
  stochf: 'stochf_d',
  stochrsi: 'stochrsi_d',
  plus_di: 'minus_di',
  minus_di: 'plus_di',
  volume: 'volume_sma',
  obv: 'obv_ema',
  macd_hist: 0,
  kst: 'kst_signal',
  vortex_plus: 'vortex_minus',
  vortex_minus: 'vortex_plus',
  ha_close: 'ha_open',
  aroon: 'aroon_down',
  aroon_down: 'aroon',
};

/** Where people say "oversold" and "overbought"; a number without "above" or "below" means the nearer side. */
export const EXTREMES: Readonly<Record<string, readonly [low: number, high: number]>> = {
  rsi: [30, 70],
  stoch: [20, 80],
  stochf: [20, 80],
  stochrsi: [20, 80],
  mfi: [20, 80],
  willr: [-80, -20],
  cci: [-100, 100],
  cmo: [-50, 50],
  ultosc: [30, 70],
  bb_percent: [0, 100],
  zscore: [-2, 2],
};

/** Rules that people say in words. */
export const PHRASES: Readonly<
  Record<string, readonly [left: string, Operator, right: string | number, side?: 'sell']>
> = {
  highVolume: ['volume', '>', 'volume_sma'],
  lowVolume: ['volume', '<', 'volume_sma'],
  rising: ['close', '>', 'ema_trend'],
  falling: ['close', '<', 'ema_trend'],
  trending: ['adx', '>', 20],
  green: ['close', '>', 'open'],
  red: ['close', '<', 'open'],
  /** The bands lie within the channel. */
  squeeze: ['bb_upperband', '<', 'kc_upperband'],
  goldenCross: ['sma_slow', 'crossed_above', 'sma_trend'],
  chandelier: ['close', '<', 'chandelier_long', 'sell'],
  deathCross: ['sma_slow', 'crossed_below', 'sma_trend', 'sell'],
};

const set = (words: string) => new Set(words.split(/\s+/));

/** What changes nothing about a wish, whether it is there or not. */
export const FILLERS = set(
  `reset bar bars a an the it its that this one best strategy please pls plz can could would will you u i we want need like to my
  me for make makes made set give get let use using try put change adjust move add apply have test run switch turn w
  do be should with at of on in from by and also too then now so just only when if candles candle chart timeframe
  rules rule buys price interval wait go back as possible ok okay hi hey hello yes thanks thank thx some bit
  little trade trades buy instead`,
);

/** What may stand anywhere in a rule, and says nothing of a strategy that doesn't exist yet. */
export const LINKS = set(
  `${[...FILLERS].join(' ')} strategies strat strats idea ideas variation variations version versions these those them they ones any more
  another further other new different same all each who which what whose where there here or but your our us love
  looking look find search create making build design generate develop write show uses is are has had does did
  goes let's lets we'd we'll tight wide confirms deal deals their ofc tho oscillator gives say says simply quick they're needs slope closed w/ 's ’s sit sits cases trend shows channel channels reverse pull pulls his her maybe basically perhaps probably running trading trader sell sells selling buying enter enters entry entries exit exits stop stops loss
  losses stop-loss stop-losses target targets profit profits gain gains signal signals indicator indicators setup
  setups system systems method bot bots algo charts timeframes time frame frames intervals market markets prices
  coin coins crypto pair pairs condition conditions filter filters based combining combined kind type simple basic
  good great well nice very really work works working perform performs performed worked must may keep following
  optimised optimized tuned specifically hybrid period periods dip dips day days per it's long while action tests
  tested backtest bands band golden something tf dollar vs versus money flow price's both gets falls fall
  drops drop rises rise comes come still
  otherwise else while out in bail enters dump hard i'm im we're wen smth id i'd been either anything zone going dropped climbing dropping slips lost i've signal hour past sinks sits
  went dips dipped has fallen risen climbed forms besides about take me there's really as climbs climb moves stays closes whenever once soon after through level value reading line
  until till wanna gonna gimme lol usually um mate yo comma position provided read way says saw friend honestly somewhere
  just yet already everything ribbon winners run done check how thing leave round classic needed first theres agree three true catch jump starting starts started super again plus am lot n moment setup protect emergency security limit opposite strong takes learned forum turtles turtle guy reddit youtube anyone means case last hold book he she initial prior fan own were distance plain fixed script scripts he's she's itself strictly was were fell rose came nevertheless follows index immediate upon shall apply protective got`,
);

export const COUNTS = 'one two three four five six seven eight nine ten'.split(' ');

const squeezed = (name: string) => name.toLowerCase().replace(/(?<=[\w%])[\s-]+(?=[\w%])/g, '');

/** "Upper Band, Bollinger Bands" is also called "Bollinger upper band", and many descriptions begin with the full name. */
function namesOf({ alias, name, description = '' }: Indicator): string[] {
  const [line = '', family] = name.split(', ');
  const [full = name] = /^(?:[A-Z]\w*[ -]?){2,6}(?=\.)/.exec(description) ?? [];
  const own = [name, full, ...(/_(?!fast|slow|trend)/.test(alias) ? [alias.replace('_', ' ')] : [])];
  if (!family) return own;
  const shorter = (words: string) => [words, words.replace(/s$/, ''), words.split(' ')[0]!];
  const [side] = /^(?:Upper|Middle|Lower)/.exec(line) ?? [];
  const kinds = side ? [side, `${side} Line`, `${side} Band`, `${side} Channel`] : shorter(line);
  const lines = kinds.flatMap((one) => shorter(family).flatMap((all) => [`${one} ${all}`, `${all} ${one}`]));
  return [...own, ...lines];
}

const called = new Map<string, string>();
const spoken = [
  ...Object.entries(EVERYDAY).flatMap(([alias, names]) =>
    names.split(', ').map((name) => [name, alias] as const),
  ),
  ...INDICATORS.flatMap((indicator) => namesOf(indicator).map((one) => [one, indicator.alias] as const)),
].flatMap(([name, alias]) => {
  if (called.has(squeezed(name))) return [];
  called.set(squeezed(name), alias);
  return [name.replace(/[+*.()/]/g, '\\$&').replace(/(?<=[\w%])[\s-](?=[\w%])/g, '[\\s-]?')];
});

/** Which value a name means, in the plural, too. */
export const valueCalled = (name: string) =>
  called.get(squeezed(name)) ?? called.get(squeezed(name).slice(0, -1))!;

const VALUES = spoken.sort((a, b) => b.length - a.length).join('|');
/** With what the name of a value begins, which is quicker to look for. */
const A_VALUE = [...new Set(spoken.map((name) => name.split('[')[0]!))]
  .filter((word) => !FILLERS.has(word.toLowerCase()))
  .join('|');
export const NUMBER = '(?:\\d+(?:,\\d{3})+(?!\\d)|\\d+\\.\\d+|\\d+,\\d(?![\\d,])|\\d+|\\.\\d+)';
const PERCENT = `[-+]?(?:\\d+,\\d+|${NUMBER}) ?(?:%|(?:percents?|per cents?|pct|pro[cz]ent)(?!\\p{L}))`;
export const FALL = '(?:fall|fell|drop|dip|crash|dump|declin|slid|los[et]|plung|down|sinks?|sank)\\p{L}*';
const MOVE = `(?:${FALL}|(?:ris|rose|climb|jump|gained|(?<!(?:to|that) )gain|pump|rall|surg|up(?!per))\\p{L}*)`;
const UNITS = { m: 'm|mins?|minutes?', h: 'h|hrs?|hours?', d: 'd|days?', w: 'w|weeks?' };
const LENGTH = `(?:${Object.keys(TIMEFRAMES)
  .map((sign) => [Number.parseInt(sign), sign.at(-1) as keyof typeof UNITS] as const)
  .map(([count, unit]) => `(?:${count}|${COUNTS[count - 1] ?? count})[ -]?(?:${UNITS[unit]})|${unit}${count}`)
  .join('|')})(?![\\p{L}\\d])`;
const THING =
  'days?|weeks?|months?|years?|hours?|minutes?|mins?|trades?|coins?|pairs?|dollars?|usdt?|euros?|candles|[ap]m|bars|positions?|open';
const IS = "(?<=(?:is|it['’]s|gets|too|really|very|super|pretty) )";
const AND = '(?:and|&+)';
/** What stands in brackets, with others in it. */
const INNER = '(?:[^()]|\\([^()]*\\))*';
const OR = '(?:(?<!\\p{L})or(?!\\p{L})|\\|)';
const VOLUME =
  '(?:(?:very |really )?(?:high|strong|heavy|big|huge|good|decent|rising|increasing)|(?:a lot|lots|plenty) of)';
const WHEN =
  '(?= (?:at|on|when(?:ever)?|if|once|as soon as|the moment|back|above|below|under|over)(?!\\p{L})| ?(?:$|[,.;:]))';
const BY_PERCENT = '(?= (?:by |more than |at least |another )?\\d+(?:[.,]\\d+)? ?(?:%|per|pct))';
/** Those that were named before. */
const THEY =
  '(?: of (?:them|those|these|the two))?(?= ?(?:[<>]|(?:is|are|above|below|over|under|(?:go|turn|flip|drop|fall|get|cross)(?:es|s)?)(?!\\p{L})))';
const INTO =
  '(?:back )?in(?:side)? or (?:below|under)(?= (?:the )?(?:ichimoku )?cloud)|(?:back )?(?:in(?:to|side)?|within)(?= (?:the )?(?:(?:ichimoku )?cloud|keltner|kc))|(?:back )?(?:into|inside) it|back in(?= ?(?:$|[,.;]))(?!\\p{L})';
const ENDING = '(?= ?(?:$|[,.;]|and|with|i(?!\\p{L})|buy|sell|on|again))';

const LIKE = '(?:(?:of|is|are|was|were) )?';
const FACTOR = '(?:mult(?:iplier)?|deviations?)';

/** What texts are made of, as a kind and what it is exactly. Where two fit, the first one holds. */
export const NUMBERS = {
  /** What is to be gained for each part that may be lost. */
  reward:
    '(?:twice|double) (?:of |as (?:large|big|high|far) as )?(?:that|what i risk|(?:the|my) (?:stop|risk))|\\d(?:\\.\\d+)? ?(?:r|(?:x|times) (?:the |my )?(?:stop|risk))(?!\\p{L})|(?:(?:risk[ /-]?(?:to[ -])?)?reward (?:of )?)?(?:1 ?(?::|to) ?\\d(?:\\.\\d)?|\\d(?:\\.\\d)? ?: ?1)(?: (?:rr|risk[ /-]?(?:to[ -])?reward)(?: ratio)?)?',
  days: `(?:over|past|last|use|(?:back)?test\\p{L}{0,3}(?: \\p{L}+){0,2}) (?:(?:the|for|on|with|past|last) ){0,3}(?:(?:\\d{1,3}|an?) )?(?:day|week|month|year)s?(?!\\p{L}|[ -](?:${A_VALUE}))`,
  timeframe: `${LENGTH}(?=[- ](?:\\p{L}+ )?(?:candle|chart|time ?frame|bar|interval|strateg))|(?<!(?<!\\p{L})(?:after|every|within|last|past|(?<!bot |one |setup |idea |strategy |something |scalp\\p{L}* |trad\\p{L}* )(?:for|in)|least|than|hold) )(?!\\d+[ -]days?[ -](?:${A_VALUE})(?!\\p{L}))${LENGTH}(?! in a row)`,
  count: `(?:\\d{1,2}|${COUNTS.slice(1).join('|')})(?= (?:more )?(?:[\\w-]+ ){0,3}(?:strategies|strats|variations|ideas|bots|setups|systems)(?!\\p{L}))|one(?= (?:more )?(?:[\\w-]+ ){0,2}strategy(?!\\p{L}))|(?:${COUNTS.join('|')})(?=:)`,
  /** How far the price goes, and in which time. */
  change: `(?:${MOVE}(?: (?:by|of|like|more than|over|at least|about|around)){0,2} ${PERCENT}(?: or more)?|${PERCENT} ${MOVE}) (?:(?:in|over|within|during|across)(?: (?:the|an?|one|just|less than|only|single|last|past|same)){0,3} (?:\\d+ ?)?(?:${Object.values(UNITS).join('|')}|months?)(?!\\p{L}| (?:chart|candle|time ?frame))|today|on the day|since yesterday)`,
  percent: PERCENT,
  /** "RSI (7)", "with a period of 7", "length 20, multiplier 1.5", "over 20 periods" */
  inputs: `\\( ?${NUMBER}(?: ?[,/] ?${NUMBER})* ?\\)|(?:(?:with|over|of|using) )?(?:an? |the )?(?:settings? ${LIKE}\\(?${NUMBER}(?:,? (?:and )?${NUMBER}){0,2}\\)?|(?:period|length) ${LIKE}\\d+(?:,? (?:and )?(?:an? )?(?:${FACTOR} ${LIKE}${NUMBER}|${NUMBER} ${FACTOR}))?)|with ${NUMBER}(?:,? (?:and )?${NUMBER}){1,2} as settings|with ${NUMBER}, ${NUMBER},? (?:and )?${NUMBER}|(?:with|over|of|say) \\d+[- ](?:periods?|candles|bars)`,
  list: '\\d+(?: ?/ ?\\d+)+|\\d+ \\d+(?= ?(?:cross|x)\\b)|(?<=[es]?ma )\\d+ \\d+(?! ?%)|\\d+-\\d+|\\d+,\\d{2}(?:,\\d{1,2})*(?!\\d)|\\d+(?:,\\d{1,2}){2,}(?!\\d)',
  multiple: `${NUMBER}(?:x| ?times)(?!\\p{L})|(?:twice|double)(?= (?:the|its|average|normal|usual))`,
  // "20 day high", but not "20 days"
  number: `(?:(?<![\\p{L}\\d])[-+])?${NUMBER}(?![.,]?\\d)(?:[ -](?:hour|day|week|month|period|candle|bar)s?(?=[ -](?:${A_VALUE})s?(?!\\p{L}))|(?![ -]?(?:${THING})(?!\\p{L})))|zero(?: line)?`,
  thing: `${NUMBER}[ -]?(?:${THING})(?!\\p{L})|(?:half|nothing|account|capital|portfolio)(?!\\p{L})|\\*|[-+] (?:${NUMBER} ?[*x]? ?)?atr(?: ?\\(\\d+\\))?`,
};
export const WORDS = {
  entry:
    'from (?:the |my )?average price|(?:since|above|below|from|under|over|(?:high|low)er than|(?:more )?(?:expensive )?than) (?:what i paid|(?:the |my |its )?(?:entry|buy(?:ing)?|purchase)(?: price)?)',
  goal_winRate: 'win[- ]?rates?|winning trades',
  goal_sharpeRatio: 'sharpe(?: ratio)?',
  goal_profitFactor: 'profit factor',
  goal_maxDrawdown: '(?:max(?:imum)? )?draw[- ]?downs?(?! per trade)',
  phrase_highVolume: `${VOLUME} vol(?:ume)?|vol(?:ume)? (?:is )?${VOLUME}|volume (?:spikes?|filters?|rules?)|(?:more|higher) volume than usual|vol(?:ume)? (?:is )?(?:higher|bigger|larger|more|stronger) than (?:usual|normal)|(?:higher|more|bigger) than (?:average|usual|normal) volume|above[- ]average volume`,
  phrase_lowVolume: '(?:low|weak|thin) volume|volume (?:is )?(?:low|weak|thin)',
  phrase_rising:
    'rising markets?|markets? (?:is |are )?(?:up|ris(?:es?|ing))|up-?trends?(?! (?:is )?(?:begin|start))|trend (?:is )?up|(?<!adx )trend (?:filters?|rules?)(?!:? (?:is )?(?:the )?(?:\\d|adx|[es]ma|price))',
  phrase_falling: 'falling markets?|markets? (?:is |are )?fall(?:s|ing)?|down-?trends?|trend (?:is )?down',
  phrase_trending: '(?:clear|strong|stronger) trends?|adx filters?',
  phrase_green:
    '(?<!\\d |two |three |four |five )(?:(?:green|bullish) candle|green one)s?|(?:candles? (?:is|was)|closes?|closed) green',
  phrase_red:
    '(?<!\\d |two |three |four |five )(?:(?:red|bearish) candle|red one)s?|(?:candles? (?:is|was)|closes?|closed) red',
  phrase_squeeze:
    '(?:(?:the )?(?:bollinger )?(?:bands?|bb) (?:to |are |is |get |gets |have |become |(?:very|really|unusually|super) ){0,4}(?:squeez(?:e|es|ed|ing)|tight|narrow)|squeez(?:e|es|ed|ing)(?: (?:bollinger )?bands)?|(?:tight|narrow) (?:bollinger )?bands)(?!.{0,80}width)',
  phrase_goldenCross: 'golden cross(?:es)?',
  phrase_deathCross: 'death cross',
  phrase_chandelier: 'chandelier (?:exit|stop)',
  exit_even:
    'break[- ]?even|(?<=to )be(?= (?:when|once|after|at|if) )|(?<=but )only (?:with|at|for)(?! \\p{L}+ (?:above|below|over|under))|only (?:if|when) (?:i.?m |it.?s |we.?re |i am |it is )?(?:already )?in (?:profit|the green)',
  exit_peak:
    '(?:pull-?back |drop |fall )?(?:from|below|under|off) (?:its|the) (?:peak|top|high|highest(?: price)?)|(?:behind (?:the price|it)|(?<=% )behind|behind(?= by))|follows? the price',
  exit_trailing:
    'tsl|trailing (?:tp|take[- ]?profit)|trail(?:ing|s)?(?: it)?(?: stop(?:[- ]?loss)?)?(?: by)?',
  exit_target: `take[- ]?profits?|take (?:it|all|everything) off(?= at)|take (?:my|your|the) (?:money|profits?|gains?)(?: and run)?|(?<=% )(?:bounce|rise|rally)|(?:take|grab|book|bank)(?: my| a)?${BY_PERCENT}(?! \\d+ ?% off)|aim for|happy with|(?:scalp|hold)(?: it)?(?= for \\d+(?:\\.\\d+)? ?%)|reward(?= \\d+(?:\\.\\d+)? ?%)|(?<=% )reward|goal|tp|(?:(?:profit|price) )?targets?|profits?|gains?|benefits?|wins?|roi|(?:won|made|makes?|earned|gained|gives?)${BY_PERCENT}`,
  exit_stop:
    '(?:don.?t|never) let it (?:drop|fall)|(?:(?:don.?t|not|never) (?:(?:want|like) to |let me )?)?(?:los(?:e|es|ing)|risk(?:ing)?(?!.{1,10}per trade))(?= (?!the )(?:\\p{L}+ ){0,3}\\d+(?:[.,]\\d+)? ?(?:%|per|pct))|stop(?:s? (?:me )?out|ped(?: out)?|[- ]?loss(?:es)?)?|sl|cut(?= (?:it )?at)|(?:cut|max(?:imum)?) (?:the |my )?(?:loss(?:es)?|losers)|(?<=% )(?:room|risk)|against (?:me|us)|(?:max(?:imum)? )?draw[- ]?down per trade|loss(?:es)?(?: max(?:imum)?)?|lost',
  /** What no rule here can do. */
  beyond:
    '(?:go |sell )?short(?:s|ing)?(?: entry)?(?=: |:? (?:when|if|at|above|below|on)|:? (?!ema|sma|ma|average|one|term|version)(?:\\S+ ){1,2}(?:when|if|over|above|under|below) )',
  side_sell: `liquidate|gone|flip it|cash out|dump(?:ed)? it|(?<=\\d )dump(?! \\d+ ?%)|(?:close|(?<=(?:is|be) )closed)(?= (?:when|if|once|at|on) )|(?<=(?:it|and) )closed(?= (?:when|if|once) )|(?<=(?:=|->|→) ?)close(?! ?[<>])|(?:sells?|sale|exit(?:(?:s|ing)(?! (?:the )?over))?)(?: signal)?|flat${WHEN}|out of the market(?= when)|(?:gets? )?(?:me|us) out|selling|sold(?! too)|let (?:it )?go|cut it(?! at)|(?:(?:go|mov|sitt|switch)(?:es|ing|e|s)? |(?:sit|stay) |back )?(?:in|to|into) cash|cash${WHEN}|(?:get|go) flat|(?:get(?:s|ting)? |(?<!(?:s|ed|ing|in n|in and) ))out(?: again)?${WHEN}|(?:leaves?(?: the (?:trade|position|market))?|bail(?: out)?|dump(?: it)?|get rid of it)${WHEN}|closed? (?:it|them|(?:all |the |every |my )?(?:trades?|positions?|deals?|longs?)|everything)|(?:the )?(?:rest|remainder)(?= (?:at|when|if|once) )`,
  extreme_low: `oversold|os|(?<=(?:rsi|mfi|cci) )low(?! than)|low(?= (?:rsi|mfi|cci|stoch))|${IS}low`,
  extreme_high: `overbought|ob|(?<=(?:rsi|mfi|cci) )high(?! than)|high(?= (?:rsi|mfi|cci|stoch))|${IS}high`,
  value: `(?<!connors |laguerre |inverse )(?!(?<!(?:hour|day|week|month|year)[ -])returns?(?!\\p{L})|closes|open (?:a|the|one|when|if) |williams (?:alligator|fractal)|signal (?:to|for) |(?:low|high) (?:th[ae]n |of (?!(?:the )?(?:last|past|previous|\\d))))(?:${VALUES})s?`,
  // Brackets with an "or" in them stay together.
  joint_comma: `[,;.!?/•\\n]|={1,2}(?= ?(?:buy|sell|long|exit|in|out)\\b)|[-=]+>(?! ?\\d)|→|but|then|so(?= (?:i |we )?(?:buy|sell|enter|exit))|w/?|with(?! (?:an? )?(?:distance of )?\\d+(?:[.,]\\d+)? ?(?:%|per))|where|${AND}(?= ?\\(${INNER}${OR})|(?<=${OR}${INNER}\\) ?)${AND}`,
  stacked:
    '(?:are )?(?:stacked|lined up|aligned)(?: (?:up(?:wards?)?|bullish(?:ly)?|in (?:\\p{L}+ )?order))?(?:,? with the (?:\\S+ ){1,2}on top)?',
  way_orLess: `or (?:lower|less|below)${ENDING}`,
  way_orMore: `or (?:higher|more|above)${ENDING}`,
  way_atMost: `(?:touch|hit)(?:es|s)? or \\p{L}+ (?:below|under)|(?:pull|fall|drop|dip|slip)(?:s|ing|ed)?[- ]?backs?(?: down)? (?!${INTO})(?:to|into)|(?:resets?|s[iu]nks?|fell|falls?|drops?|dropped|dropping|falling|dips?|dipped|dipping|down)(?: down)? to|<=|≤|at most|at or below|(?:less|lower) than or equal(?: to)?|(?:no|not) (?:more|higher) than`,
  way_atLeast:
    '(?:rises?|climbs?)(?: up)? to|>=|=>|≥|at least(?! touch)|at or above|(?:more|greater|higher) than or equal(?: to)?|(?:no|not) (?:less|lower) than',
  way_below:
    '<|(?:pull|dip)s?(?:ped|ed)?[- ]?back (?:below|under)|below|under|beneath|inferior to|(?:less|low(?:er)?|smaller|cheaper) (?:th[ae]n|as)|lower(?= \\d| ?(?:$|[,.;]))',
  way_above: `>|above|over(?!${ENDING})|past|beyond|exceed(?:s|ing)?|tops|superior to|(?:more )?(?:more|greater|high(?:er)?|bigger|stronger) (?:th[ae]n|as)|higher(?= \\d)|(?<![%t] )higher${ENDING}`,
  cross_out:
    '(?:out of|leaves?|leaving|exits|exiting|(?<=(?:down|up|ing) )from)(?= (?:the )?(?:oversold|overbought))',
  cross_up:
    'from below(?: to above)?|reclaims?|clears|overtakes?|passes(?! (?:below|under))|(?:rises|climbs|moves|pushes|pops|recovers) (?:back )?(?=above|over|through)',
  cross_down:
    'from above(?: to below)?|los(?:e|es|ing)(?! (?:more |half )?\\d)|(?:fall|drop|sink|dip|slip)s? (?:back )?(?:down )?through',
  way_up: `up|(?<=[%t] )(?:higher(?! than)|plus|in (?:the )?(?:plus|green)|more(?= expensive))|upwards?|upside|bullish|green|rising|increasing|(?:rises?|risen|rose|climbs?|bounces?(?: back)?|jumps?|recover(?:s|ed)?)${BY_PERCENT}`,
  way_down: `down|(?<=[%t] )(?:lower(?! than)|minus|in (?:the )?(?:minus|red))|dn|downwards?|downside|bearish|red|falling|decreasing|(?:falls?|fell|fallen|drops?|dips?)${BY_PERCENT}`,
  cross: `cross(?:es|ed|ing|over|overs)?|cuts|(?<=(?:[es]?ma|average|the \\d+)s? )go(?:es)?(?= (?:back )?(?:above|over|below|under) )|go(?:es)?(?= (?:(?:back |up |down )?(?:above|over|below|under) (?:the |its )?signal|positive|negative))|x|through|first close|pass(?:es|ing)?(?= (?:above|below|over|under))|becomes?|breaks?(?:[ -]?outs?)?|breaking|(?<!buy |get |buys )(?!${INTO})back(?! (?:to|at))(?: in(?:side)?(?! \\d| when))?|turn(?:s|ed|ing)?|flips?`,
  at: '={1,2}(?! ?(?:buy|sell|long|exit|in|out)\\b)|back to (?:normal|neutral) at|for(?= (?:an? )?(?:quick )?\\d[\\d.]* ?%)|back (?:to|at)|(?:revert|return)(?:s|ed)? to|outside|near|around|at|in the(?= middle)|reach(?:es|ed)?|hits?|touch(?:es|ed|ing)?|(?:amounts|gets?|comes?|goes|recovers?|arrives?) (?:back )?(?:to|at)|tags?|bounces? (?:off|from)',
  between: 'between',
  /** "Falls back into it" */
  into: INTO,
  extreme_negative: `negative|(?<!% )minus${ENDING}`,
  extreme_positive: `positive|(?<!% )plus${ENDING}`,
  side_buy: `filter(?=:)|takes? (?:(?:the |a )?(?:pullback|dip|breakout)|longs?|trades?)|ape(?:s|d)? in|(?:own|hold|stay in|be in the market)(?: it| the \\p{L}+)?(?= (?:while|as long as|when|if) )|(?:grab|pick) (?:it|them|some)(?: up)?|(?:gets?|put) (?:me|us) (?:long|in)|acquire|open(?:ed)?(?= (?:when|if) )|(?:re-?)?(?:buys?|entry)(?: signal)?|buying|bought|enter(?:s|ing)?(?! (?:in(?:to)? )?(?:the |an? )?over)|entries|purchase|accumulate|open(?:ed)? (?:one|them|(?:a |the )?(?:position|trade|deal))|(?:(?:gets?|go) |(?<!(?:s|ed|ing) ))in(?: it)?(?: again)?${WHEN}|(?:go )?(?<!as )long(?![ -](?:term|time|run|hold|lasting))`,
  pair_both: `both(?: of them)?${ENDING}|both${THEY}|they(?= (?:both )?are)`,
  pair_either: `either(?: of them| one)?${ENDING}|(?:either|any|one(?= of))(?: one)?${THEY}`,
  instead: 'instead of|rather than',
  reverse:
    "they (?:swap|switch)(?: places)?|(?:otherwise|else|if not)(?=,? (?:\\p{L}+ ){0,2}(?:sell|exit|out|in cash)(?! (?:when|if|(?:it )?at)))|(?:the )?(?:other way (?:a?round)|(?:opposite|reverse)(?: case| happens| signal)?)|vice versa|(?:(?:is|are|does)(?:n['’`´]?t| not)|it.?s not)(?: true)?(?: any ?more|(?= ?(?:$|[,.;])))|(?:is )?no longer (?:true|holds|the case)",
  not: "not?(?! trend)|never(?! fails)|without|except|unless|avoid(?:ing)?|skip(?:ping)?|ignor(?:e|ing)|exclud(?:e|ing)|stay out|can(?:no|['’`´]?)t|(?:do|does|is|are|has|have|did)(?:n['’`´]?t| not)|ohne|kein\\p{L}*|nicht|sans|sin|senza|pas",
  remove: 'remove|(?:(?<=^|[,.;] |and )drop)|drop the|delete|disable|(?:turn|switch) off|get rid of|take out',
  off: 'off|none',
  raise: 'raise|increase|lower|reduce|decrease',
  rate: '(?:dai|hour|week|month)ly|(?:per|an?|each|every) (?:hour|day|week|month|year)',
  from: 'from',
  by: 'by|add',
  joint_or: '(?:else|otherwise) (?:if|when)|or|\\|+',
  joint_and: `${AND}|\\+|plus`,
  // Whatever a value does to come above or below something: "holds above".
  verb: '(?!\\p{L}*ss )\\p{L}{2,}(?:s|ed|ing)(?: off)?(?= (?:(?:back|well|just|still|strictly|again|to|out|all) )*(?:through|above|below|over|under|beneath|at|up|down|between|positive|negative|(?:more|less|greater|higher|lower) than))',
  word: "[\\p{L}\\d'’`´$€%]+",
};
