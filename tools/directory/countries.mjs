/*
 * Turns a table of countries into ready texts for three guides per country: on trading bots, on
 * exchanges and on crypto tax. One exported function walks the table in order, resolves exchange
 * slugs to names through the list it is handed, and gathers what the texts need in one record per
 * country. That record then goes through three builders, each of which fills its sentences from it
 * and returns a plain object. The builders don't depend on each other and change nothing they
 * share, so their order is free. The environment is only asked whether a country's currency can be
 * displayed.
 */
import { environment } from '../../src/core/environment.ts';

// Country by country: currency, quickest way to pay an exchange from a bank, time zone, tax office, region, and the
// exchanges besides those that serve all of the region. Where the tax year isn't the calendar year, it stands at the
// end; 'none' where private persons pay no income tax. An exchange is named only where it is known to take customers.
// prettier-ignore
const COUNTRIES = [
  ['Albania', 'lek', 'a SEPA transfer', 'Europe/Tirane', 'Tatimet', 'europe'],
  ['Argentina', 'peso', 'a transfer to a CVU', 'America/Argentina/Buenos_Aires', 'ARCA', 'latin'],
  ['Armenia', 'dram', 'a bank transfer', 'Asia/Yerevan', 'the State Revenue Committee', 'world', 'binance'],
  ['Australia', 'Australian dollar', 'PayID', 'Australia/Sydney', 'the ATO', 'world', 'btcmarkets kraken coinbase okx cryptocom', '1 July to 30 June'],
  ['Austria', 'euro', 'an instant SEPA transfer', 'Europe/Vienna', 'the Finanzamt', 'eu'],
  ['Bahrain', 'dinar', 'Fawri+', 'Asia/Bahrain', 'the National Bureau for Revenue', 'licensed', '', 'none'],
  ['Belgium', 'euro', 'an instant SEPA transfer', 'Europe/Brussels', 'the FPS Finance', 'eu'],
  ['Bosnia and Herzegovina', 'convertible mark', 'a bank transfer', 'Europe/Sarajevo', 'your tax administration', 'europe'],
  ['Brazil', 'real', 'Pix', 'America/Sao_Paulo', 'the Receita Federal', 'licensed', 'mercado foxbit binance'],
  ['Bulgaria', 'euro', 'an instant SEPA transfer', 'Europe/Sofia', 'the NRA', 'eu'],
  ['Canada', 'Canadian dollar', 'Interac e-Transfer', 'America/Toronto', 'the CRA', 'world', 'kraken coinbase cryptocom ndax'],
  ['Chile', 'peso', 'a bank transfer', 'America/Santiago', 'the SII', 'latin'],
  ['Colombia', 'peso', 'PSE', 'America/Bogota', 'the DIAN', 'latin'],
  ['Costa Rica', 'colón', 'SINPE', 'America/Costa_Rica', 'Hacienda', 'latin'],
  ['Croatia', 'euro', 'an instant SEPA transfer', 'Europe/Zagreb', 'the Porezna uprava', 'eu'],
  ['Cyprus', 'euro', 'an instant SEPA transfer', 'Asia/Nicosia', 'the Tax Department', 'eu'],
  ['Czechia', 'koruna', 'an instant bank transfer', 'Europe/Prague', 'the Finanční správa', 'eu'],
  ['Denmark', 'krone', 'an instant bank transfer', 'Europe/Copenhagen', 'Skattestyrelsen', 'eu'],
  ['Dominican Republic', 'peso', 'a bank transfer', 'America/Santo_Domingo', 'the DGII', 'latin'],
  ['Ecuador', 'US dollar', 'a bank transfer', 'America/Guayaquil', 'the SRI', 'latin'],
  ['El Salvador', 'US dollar', 'Transfer365', 'America/El_Salvador', 'the Ministry of Finance', 'latin'],
  ['Estonia', 'euro', 'an instant SEPA transfer', 'Europe/Tallinn', 'the EMTA', 'eu'],
  ['Finland', 'euro', 'an instant SEPA transfer', 'Europe/Helsinki', 'Vero', 'eu'],
  ['France', 'euro', 'an instant SEPA transfer', 'Europe/Paris', 'the DGFiP', 'eu'],
  ['Georgia', 'lari', 'a bank transfer', 'Asia/Tbilisi', 'the Revenue Service', 'world', 'binance'],
  ['Germany', 'euro', 'an instant SEPA transfer', 'Europe/Berlin', 'your Finanzamt', 'eu'],
  ['Ghana', 'cedi', 'mobile money', 'Africa/Accra', 'the GRA', 'world', 'binance'],
  ['Greece', 'euro', 'an instant SEPA transfer', 'Europe/Athens', 'the AADE', 'eu'],
  ['Guatemala', 'quetzal', 'a bank transfer', 'America/Guatemala', 'the SAT', 'latin'],
  ['Hong Kong', 'Hong Kong dollar', 'FPS', 'Asia/Hong_Kong', 'the Inland Revenue Department', 'licensed', '', '1 April to 31 March'],
  ['Hungary', 'forint', 'an instant bank transfer', 'Europe/Budapest', 'the NAV', 'licensed'],
  ['Iceland', 'króna', 'a bank transfer', 'Atlantic/Reykjavik', 'Skatturinn', 'efta'],
  ['India', 'rupee', 'an IMPS transfer', 'Asia/Kolkata', 'the Income Tax Department', 'licensed', 'zebpay', '1 April to 31 March'],
  ['Indonesia', 'rupiah', 'BI-FAST', 'Asia/Jakarta', 'the DJP', 'licensed', 'indodax tokocrypto'],
  ['Ireland', 'euro', 'an instant SEPA transfer', 'Europe/Dublin', 'Revenue', 'eu'],
  ['Israel', 'shekel', 'a bank transfer', 'Asia/Jerusalem', 'the Tax Authority', 'world', 'kraken'],
  ['Italy', 'euro', 'an instant SEPA transfer', 'Europe/Rome', 'the Agenzia delle Entrate', 'eu'],
  ['Japan', 'yen', 'a domestic bank transfer', 'Asia/Tokyo', 'the National Tax Agency', 'licensed', 'bitbank bittrade'],
  ['Kazakhstan', 'tenge', 'a bank card', 'Asia/Almaty', 'the State Revenue Committee', 'licensed'],
  ['Kenya', 'shilling', 'M-Pesa', 'Africa/Nairobi', 'the KRA', 'world', 'binance'],
  ['Latvia', 'euro', 'an instant SEPA transfer', 'Europe/Riga', 'the VID', 'eu'],
  ['Lithuania', 'euro', 'an instant SEPA transfer', 'Europe/Vilnius', 'the VMI', 'eu'],
  ['Luxembourg', 'euro', 'an instant SEPA transfer', 'Europe/Luxembourg', 'the ACD', 'eu'],
  ['Malaysia', 'ringgit', 'DuitNow', 'Asia/Kuala_Lumpur', 'the LHDN', 'licensed', 'luno'],
  ['Malta', 'euro', 'an instant SEPA transfer', 'Europe/Malta', 'the Tax and Customs Administration', 'eu', 'cryptocom'],
  ['Mauritius', 'Mauritian rupee', 'a bank transfer', 'Indian/Mauritius', 'the MRA', 'world', 'binance', '1 July to 30 June'],
  ['Mexico', 'peso', 'SPEI', 'America/Mexico_City', 'the SAT', 'latin', 'bitso'],
  ['Moldova', 'leu', 'a bank transfer', 'Europe/Chisinau', 'the State Tax Service', 'europe'],
  ['Montenegro', 'euro', 'a bank transfer in euros', 'Europe/Podgorica', 'the Tax Administration', 'europe'],
  ['Netherlands', 'euro', 'iDEAL', 'Europe/Amsterdam', 'the Belastingdienst', 'eu', 'bitvavo'],
  ['New Zealand', 'New Zealand dollar', 'a bank transfer', 'Pacific/Auckland', 'Inland Revenue', 'world', 'kraken binance', '1 April to 31 March'],
  ['Nigeria', 'naira', 'an instant bank transfer', 'Africa/Lagos', 'your tax authority', 'licensed', 'luno'],
  ['Norway', 'krone', 'an instant bank transfer', 'Europe/Oslo', 'Skatteetaten', 'efta'],
  ['Panama', 'US dollar', 'a bank transfer', 'America/Panama', 'the DGI', 'latin'],
  ['Paraguay', 'guaraní', 'SIPAP', 'America/Asuncion', 'the DNIT', 'latin'],
  ['Peru', 'sol', 'an instant bank transfer', 'America/Lima', 'SUNAT', 'latin'],
  ['Philippines', 'peso', 'InstaPay', 'Asia/Manila', 'the BIR', 'licensed', 'coinsph'],
  ['Poland', 'zloty', 'Express Elixir', 'Europe/Warsaw', 'your urząd skarbowy', 'eu'],
  ['Portugal', 'euro', 'an instant SEPA transfer', 'Europe/Lisbon', 'the Autoridade Tributária', 'eu'],
  ['Romania', 'leu', 'an instant bank transfer', 'Europe/Bucharest', 'the ANAF', 'eu'],
  ['Serbia', 'dinar', 'an instant bank transfer', 'Europe/Belgrade', 'the Poreska uprava', 'europe'],
  ['Singapore', 'Singapore dollar', 'PayNow', 'Asia/Singapore', 'IRAS', 'licensed', 'coinbase okx'],
  ['Slovakia', 'euro', 'an instant SEPA transfer', 'Europe/Bratislava', 'the Finančná správa', 'eu'],
  ['Slovenia', 'euro', 'an instant SEPA transfer', 'Europe/Ljubljana', 'the FURS', 'eu'],
  ['South Africa', 'rand', 'an EFT', 'Africa/Johannesburg', 'SARS', 'licensed', 'luno binance', '1 March to the end of February'],
  ['South Korea', 'won', 'a transfer from a bank account in your own name', 'Asia/Seoul', 'the National Tax Service', 'licensed', 'upbit bithumb'],
  ['Spain', 'euro', 'an instant SEPA transfer', 'Europe/Madrid', 'the Agencia Tributaria', 'eu'],
  ['Sweden', 'krona', 'a bank transfer', 'Europe/Stockholm', 'Skatteverket', 'eu'],
  ['Switzerland', 'franc', 'a bank transfer in francs or euros', 'Europe/Zurich', 'your cantonal tax office', 'efta'],
  ['Taiwan', 'Taiwan dollar', 'a bank transfer', 'Asia/Taipei', 'the National Taxation Bureau', 'licensed', 'bitopro'],
  ['Thailand', 'baht', 'PromptPay', 'Asia/Bangkok', 'the Revenue Department', 'licensed'],
  ['Turkey', 'lira', 'FAST', 'Europe/Istanbul', 'the GİB', 'licensed', 'btcturk'],
  ['Ukraine', 'hryvnia', 'a bank card', 'Europe/Kyiv', 'the State Tax Service', 'europe', 'whitebit'],
  ['United Arab Emirates', 'dirham', 'a bank transfer', 'Asia/Dubai', 'the Federal Tax Authority', 'licensed', 'binance okx', 'none'],
  ['United Kingdom', 'pound', 'Faster Payments', 'Europe/London', 'HMRC', 'world', 'kraken coinbase bitstamp cryptocom', '6 April to 5 April'],
  ['United States', 'US dollar', 'an ACH transfer', 'America/New_York', 'the IRS', 'world', 'coinbase kraken gemini binanceus okxus cryptocom'],
  ['Uruguay', 'peso', 'a bank transfer', 'America/Montevideo', 'the DGI', 'latin'],
  ['Vietnam', 'dong', 'an instant bank transfer', 'Asia/Ho_Chi_Minh', 'your tax department', 'licensed'],
];

/** Exchanges that serve all countries of a region; where each one needs a permission, only those that have it are named. */
const REGIONS = {
  eu: 'kraken bitvavo bitstamp coinbase myokx cryptocom',
  efta: 'kraken bitstamp coinbase',
  europe: 'binance kraken',
  latin: 'binance kraken',
  world: '',
  licensed: '',
};

/**
 * Takes the complete list of supported exchanges, each with at least an alias and a name, and
 * returns one entry per row of the table, in the order of the table. The order matters for more
 * than display: a row's position decides which wording it gets, so a row put in the middle changes
 * the introductions of the countries after it.
 */
export function countries(exchanges) {
  // Splits a string of slugs at the spaces and drops empty pieces, so a missing part on either
  // side of a space does no harm. The Set removes duplicates but keeps the first occurrence, which
  // puts local exchanges in front. For the Netherlands, "bitvavo" followed by the eu list "kraken
  // bitvavo bitstamp …" becomes bitvavo, kraken, bitstamp and so on, with bitvavo once.
  const named = (aliases) =>
    [...new Set(aliases.split(' ').filter(Boolean))].map((slug) => {
      // A slug without a matching alias makes find return undefined, and taking the name from that
      // throws. A typing error in the tables therefore stops the whole run instead of quietly
      // leaving an exchange out.
      const { name } = exchanges.find(({ alias }) => alias === slug);
      return { slug, name };
    });
  // Columns are read by position. A row with a special tax year but no exchanges of its own must
  // hold an empty string in between, as Bahrain and Hong Kong do, or the tax year would be read as
  // slugs. Where the last column is left out, taxYear stays undefined, which later stands for the
  // calendar year.
  return COUNTRIES.map(([name, currency, payment, zone, taxOffice, region, local = '', taxYear], place) => {
    // Local slugs come first because the texts name only the first two or three exchanges. For a
    // licensed country without its own, such as Thailand, the string is a single space and the
    // result an empty list. A region that isn't a key of REGIONS would put the word "undefined"
    // into the string, and the lookup would throw.
    const available = named(`${local} ${REGIONS[region]}`);
    // All that the builders may need, in one object, so that they share one signature. Here "the"
    // is the name as it stands within a sentence: "the United Kingdom", but "Germany". A new
    // country that takes an article has to be added to the pattern. The exchanges are names only,
    // while "supported" counts the whole list passed in, for countries where none can be named.
    const country = {
      place,
      name,
      the: /^(Dominican|Netherlands|Philippines|United)/.test(name) ? `the ${name}` : name,
      currency,
      payment,
      taxOffice,
      taxYear,
      city: cityOf(zone),
      busy: busyHours(zone),
      exchanges: available.map((exchange) => exchange.name),
      supported: exchanges.length,
      licensed: region === 'licensed',
    };
    // The slug only changes case and spaces: "Bosnia and Herzegovina" becomes
    // "bosnia-and-herzegovina". Accents, apostrophes or dots in a new name would stay in it. The
    // exchanges keep their own slugs here, unlike in the record for the builders.
    return {
      slug: name.toLowerCase().replaceAll(' ', '-'),
      name,
      availableExchanges: available,
      bestBot: bestBot(country),
      bestExchanges: bestExchanges(country),
      cryptoTax: cryptoTax(country),
    };
  });
}

/** Time zones are named after cities, without accents. */
const CITIES = {
  Asuncion: 'Asunción',
  Bogota: 'Bogotá',
  Ho_Chi_Minh: 'Ho Chi Minh City',
  Sao_Paulo: 'São Paulo',
};

/**
 * Gives the name of the city for a sentence, from a time zone such as
 * "America/Argentina/Buenos_Aires".
 */
function cityOf(zone) {
  // Zones can have two parts or three, so the last one is taken rather than the second:
  // "Buenos_Aires", not "Argentina".
  const city = zone.split('/').at(-1);
  // The lookup comes before the underscores are replaced, so the keys of CITIES have to be written
  // as in the zone: "Ho_Chi_Minh", not "Ho Chi Minh". A city that isn't listed there only has its
  // underscores turned into spaces.
  return CITIES[city] ?? city.replaceAll('_', ' ');
}

/** Most is traded while both Europe and America are awake: from 13 to 17 o'clock, world time. */
function busyHours(timeZone) {
  // The day is fixed, so the texts come out the same on each run, whatever the date. Months count
  // from 0, which makes it 15 January: the hours follow the offsets of that day, with winter time
  // in Europe and summer time in Sydney. British format gives a 24-hour clock, on which the code
  // below relies when it reads the hour.
  const at = (hour) =>
    new Date(Date.UTC(2026, 0, 15, hour)).toLocaleTimeString('en-GB', {
      timeZone,
      hour: 'numeric',
      minute: '2-digit',
    });
  // Only the hour of the start counts, and minutes are dropped: 18:30 in Kolkata gives 18.
  const local = Number(at(13).split(':')[0]);
  // The night is tested first because it runs across midnight; after that, each limit only needs
  // its upper end. By the start of the busy hours, New York (8) gets morning, London (13)
  // afternoon, Dubai (17) evening, and Tokyo (22) and Sydney (0) night. These four words are also
  // the keys by which bestBot finds its sentence, so both places must change together.
  return {
    from: at(13),
    to: at(17),
    when: local >= 21 || local < 5 ? 'night' : local < 12 ? 'morning' : local < 17 ? 'afternoon' : 'evening',
  };
}

/** Whether the application can show amounts in what is paid with there. */
const isShown = ({ name, currency }) =>
  ['euro', 'US dollar'].includes(currency) ||
  environment.fiat_display_currency.some(
    ({ country }) => country === (name === 'Czechia' ? 'Czech Republic' : name),
  );

/**
 * Plurals that don't just add an s, looked up by the whole name of the currency, accents included:
 * Swedish "krona" and Icelandic "króna" are different keys. This table goes before the pattern in
 * plural. A currency found in neither stays as it is, as "zloty" does, so a new one that takes an
 * s has to be added to the pattern.
 */
const PLURALS = {
  real: 'reais',
  leu: 'lei',
  sol: 'soles',
  colón: 'colones',
  guaraní: 'guaraníes',
  quetzal: 'quetzales',
  krone: 'kroner',
  krona: 'kronor',
  króna: 'krónur',
};

/** "Pounds", but "yen": what one counts in. */
const plural = (currency) =>
  PLURALS[currency] ??
  currency.replace(
    /(euro|dollar|pound|franc|mark|peso|dinar|rupee|cedi|forint|shekel|shilling|dirham)$/,
    '$1s',
  );

/** Neighbours in the list begin with different words. */
const pick = ({ place }, ...texts) => texts[place % texts.length];

/**
 * Joins names for a sentence: three become "A, B and C", two "A and B", and one stays alone. Only
 * the last comma is replaced, so a name must not contain a comma itself.
 */
const list = (names) => names.join(', ').replace(/, ([^,]+)$/, ' and $1');

/**
 * Builds the guide to bots. The busy hours in local time supply the argument of the introduction,
 * and the exchanges and the currency decide two of the features.
 */
function bestBot(country) {
  const { the, currency, payment, city, busy, exchanges, supported } = country;
  // All four sentences are filled in, and the part of the day picks one. Each has to be complete
  // in itself, because the introductions below put it in the middle or at the end.
  const hours = {
    night: `In ${city} that is from ${busy.from} to ${busy.to}, when you would rather be in bed.`,
    morning: `In ${city} that is from ${busy.from} to ${busy.to}, when most people are at work.`,
    afternoon: `In ${city} that is from ${busy.from} to ${busy.to}, when most people have other things to do.`,
    evening: `In ${city} that is from ${busy.from} to ${busy.to}, when you would rather have your evening off.`,
  }[busy.when];
  // The wording of the introduction follows from the position in the table: Albania (0) gets the
  // first text, Argentina (1) the second, Armenia (2) the third, and Australia (3) the first
  // again. At most three exchanges are named, to keep the line short; with none, the number of
  // supported ones takes their place. A currency is only promised on screen if isShown finds it,
  // otherwise the line speaks of large currencies.
  return {
    title: `Best Crypto Trading Bot in ${the}`,
    metaDescription: `Looking for a crypto trading bot in ${the}? See what to check, and how to start with simulated money before you risk your own.`,
    intro: pick(
      country,
      `Most trading happens while both Europe and America are awake. ${hours} A bot is there every day.`,
      `The crypto market never closes, and it is busiest while Europe and America are both awake. ${hours} A bot trades by your rules in the meantime.`,
      `Good trades don’t wait until you have time. Most of them come up while Europe and America are both awake. ${hours}`,
    ),
    features: [
      exchanges.length
        ? `Works with ${list(exchanges.slice(0, 3))}`
        : `Works with ${supported} exchanges around the world`,
      `Trades through the ${busy.when}, and through all other hours as well`,
      'Needs no code: choose a template, or describe your idea',
      isShown(country)
        ? `Shows balances and profits in your currency, the ${currency}`
        : 'Shows balances and profits in dollars, euros or other large currencies',
      'Tests every strategy on past prices, fees included',
      'Trades in your own exchange account, so we never hold your money',
    ],
    faqItems: [
      {
        question: `What is the best crypto bot for beginners in ${the}?`,
        answer:
          'One that you can try without money, and whose rules you can read. Start with a template and let it trade with simulated money for two weeks.',
      },
      {
        question: `How do I get started from ${the}?`,
        answer: `Open an account at an exchange that accepts customers from ${the}, and ask how you can pay in: the quickest way is usually ${payment}. Then create an API key and connect it to Zentaro.`,
      },
      {
        question: `Are trading bots allowed in ${the}?`,
        answer: `Using software to place your own orders is common practice. Rules can change, though, so check what your exchange and the authorities in ${the} say before you start.`,
      },
      {
        question: 'Can a bot lose money?',
        answer: `Yes. Test it first, set a stop-loss, and only trade with what you can spare.`,
      },
    ],
  };
}

/**
 * Builds the guide to exchanges. The features name the first exchanges of the list, while the
 * introduction has cases of its own and is left to exchangesIntro.
 */
function bestExchanges(country) {
  const { the, currency, payment, exchanges } = country;
  // Either can be undefined. Without any exchange, the features fall back on "your exchange" and
  // "several exchanges". With a single one, as in Turkey, the first feature names it and the
  // second stays general.
  const [first, second] = exchanges;
  // The payment is stored with its article, which suits "is usually an ACH transfer" but not "by".
  // The answer on paying in therefore strips it: "by ACH transfer". Only an article at the very
  // start goes, so names such as "iDEAL" pass unchanged, as does the second article in "a transfer
  // from a bank account in your own name".
  return {
    title: `Best Crypto Exchanges in ${the}`,
    metaDescription: `Crypto exchanges for traders in ${the}, and what to check before you sign up: permission, fees, pairs in ${plural(currency)}, and how you pay in.`,
    intro: exchangesIntro(country),
    features: [
      `Connect ${first ?? 'your exchange'} with an API key in a few minutes`,
      `Run bots on ${second ? `${first} and ${second}` : 'several exchanges'} at the same time`,
      'See all accounts on one screen, added up in one currency',
      'Test strategies with the fees of your exchange',
      'Get a notice when a bot buys or sells',
      'Export the trades of your bots for your tax return',
    ],
    faqItems: [
      {
        question: `Which exchange is best in ${the}?`,
        answer:
          'It depends on what you trade. For the large coins, choose by fees and by how you pay in. For small ones, choose by volume.',
      },
      {
        question: `How do I pay in from ${the}?`,
        answer: `Usually by ${payment.replace(/^(a|an) /, '')}, if the exchange takes it. Send a small amount first. Cards are quicker at some exchanges, and nearly always more expensive.`,
      },
      {
        question: 'What should I check before I sign up?',
        answer: `Whether the exchange accepts customers from ${the}, which authority supervises it, what it charges for withdrawals, and whether it offers API keys without the right to withdraw.`,
      },
    ],
  };
}

/**
 * Chooses between three cases, from the most special to the general one, and the order of the
 * tests is part of the logic.
 */
function exchangesIntro(country) {
  const { the, payment, exchanges, licensed } = country;
  // Has to come before the test for a licence: the countries without a named exchange, such as
  // Bahrain and Vietnam, are licensed too, and would otherwise read about a shortened list that
  // isn't there. The text speaks of a permission, which fits because each row that ends up with no
  // exchange is in the licensed region. A new row in "world" needs at least one exchange of its
  // own for that to remain so.
  if (!exchanges.length) {
    return `In ${the}, an exchange needs the permission of the authorities. We name none here, because we can’t vouch for it: ask yours whether it has one before you pay in.`;
  }
  // Reached only when at least one exchange is named, as in Brazil or Japan.
  if (licensed) {
    return `In ${the}, an exchange needs the permission of the authorities, and that shortens the list. Ask yours whether it has one before you pay in.`;
  }
  // Here the payment keeps its article, since the sentences need it: "accepts a bank transfer".
  // There are three texts, as in the other two guides, so a country gets the one at the same place
  // in each: Austria, at position 4, has the second everywhere, because 4 divided by 3 leaves 1.
  return pick(
    country,
    `The best exchange for you has your coins, charges fair fees, and accepts ${payment}. Compare all three before you sign up in ${the}.`,
    `Before you compare fees, find out how your money gets there. In ${the}, the quickest way is usually ${payment}, and not every exchange takes it.`,
    `Exchanges change their offers, and sometimes leave a country. Before you sign up, ask whether yours still takes customers from ${the}, and whether it accepts ${payment}.`,
  );
}

/**
 * Builds the tax guide. Title and questions are put together here, and the part that depends on
 * whether private persons are taxed comes from taxed or untaxed.
 */
function cryptoTax(country) {
  const { the, currency } = country;
  const own = plural(currency);
  // The text says that the exported gains are in US dollars, so countries that use that currency,
  // such as Ecuador and Panama, need no advice on converting. The sentence brings its own leading
  // space, so that leaving it out doesn't leave two spaces in a row.
  const converted =
    currency === 'US dollar' ? '' : ` Convert them to ${own} at the rate of the day on which you traded.`;
  // Both functions must return the same three fields, a description, an introduction and
  // highlights, for the guide to have one shape throughout. Only the exact word "none" leads to
  // untaxed, as for Bahrain and the United Arab Emirates; an undefined tax year means the calendar
  // year and goes to taxed. The first answer makes the same distinction and has to agree with it.
  return {
    title: `Crypto Tax Guide for ${the}`,
    ...(country.taxYear === 'none' ? untaxed(country) : taxed(country)),
    faqItems: [
      {
        question: `Do I have to pay tax on crypto in ${the}?`,
        answer:
          country.taxYear === 'none'
            ? 'As a private person usually not, since your income isn’t taxed. If you trade as a business, or owe taxes in another country, ask a tax adviser.'
            : `That depends on your case: on how long you hold, how much you trade, and what the law says this year. Ask a tax adviser, or look at what ${country.taxOffice} publishes.`,
      },
      {
        question: 'Which records should I keep?',
        answer: `For each trade: date, pair, amount, price, fee, and the value in ${own}. Zentaro records the trades of your bots, and exports them as a file with the gains in US dollars.${converted} Trades that you make by hand aren’t in it.`,
      },
      {
        question: 'Do trades with simulated money count?',
        answer:
          'No. They never happened at an exchange. Choose “Real money” before you export your trades, or the file holds the simulated ones too.',
      },
      {
        question: `Can Zentaro file my tax return in ${the}?`,
        answer: 'No. It gives you a list of what your bots traded, which you or your adviser can work with.',
      },
    ],
  };
}

/**
 * Supplies the part of the tax guide for countries where private persons pay income tax.
 */
function taxed(country) {
  const { the, taxOffice, taxYear, currency } = country;
  // The tax year from the table is placed after "runs from", so it must be written to fit: "6
  // April to 5 April", or "1 March to the end of February". Undefined gives "is the calendar
  // year". The tax office carries its own article or "your", which works within a sentence but
  // needs a capital where it opens a highlight.
  return {
    metaDescription: `Crypto taxes in ${the}: which records to keep, whom to ask, and how to prepare when a bot has made hundreds of trades.`,
    intro: pick(
      country,
      `A bot can make hundreds of trades a year, and ${taxOffice} may ask about each of them. With complete records, that is an evening’s work. Without them, it is a nightmare.`,
      `Tax rules for crypto differ from country to country, and they change. This guide doesn’t tell you what you owe in ${the}. It tells you how to be ready.`,
      `Whatever the rate, the tax on your trades is worked out from your records. Here is what to keep in ${the}, and whom to ask.`,
    ),
    highlights: [
      `The tax year for private persons in ${the} ${taxYear ? `runs from ${taxYear}` : 'is the calendar year'}`,
      `${upper(taxOffice)} is responsible, and publishes the current rules`,
      `Note the value of each trade in ${plural(currency)} on the day it was made`,
      'Fees belong in your records: they usually lower your profit',
      'Swapping one coin for another can count as a sale',
      'Losses may be worth as much as gains, if you can prove them',
    ],
  };
}

/**
 * The counterpart of taxed, with the same fields. It doesn't vary by position, so the countries
 * that come here read alike except for their name and tax office.
 */
function untaxed({ the, taxOffice }) {
  // The promise is limited to private persons throughout. Businesses and people taxed elsewhere
  // are mentioned in the highlights as well, to match what cryptoTax answers for these countries.
  return {
    metaDescription: `Private persons pay no income tax on crypto in ${the}. See who may have to pay all the same, and which records are worth keeping.`,
    intro: `Private persons pay no income tax in ${the}, and that holds for what a bot earns, too. Records are worth keeping all the same: for a business, for your bank, or for the tax office of another country.`,
    highlights: [
      `Private persons pay no income tax in ${the}`,
      'If you trade as a business, you may have to pay',
      `${upper(taxOffice)} publishes the rules for businesses`,
      'Another country may tax you, for instance as its citizen',
      'Banks may ask where your money comes from: keep your records',
      'Tax laws change, so look again every year',
    ],
  };
}

/**
 * Raises only the first letter and leaves the rest, so that abbreviations survive: "the ATO"
 * becomes "The ATO", and "HMRC" stays as it is. An empty text comes back empty.
 */
const upper = (text) => text.charAt(0).toUpperCase() + text.slice(1);
