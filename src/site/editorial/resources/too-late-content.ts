/*
 * Holds the texts and figures of the article on whether it is too late to invest, as constants
 * without any logic. ARTICLE carries the page's frame, such as title, lead and closing, while the
 * others fill the sections between: panels, points, a table of graded properties and a list of
 * growth rates. The rates are whole per cents, so 7 stands for a factor of 1.07 a year:
 * compounded, that doubles money in about ten years, while 70 does so in about sixteen months.
 * Nothing here changes at run time, and the type annotations let the compiler check the shape of
 * the annotated constants.
 */
import type { PanelTexts } from '../../page/site-panels.component';
import type { SitePoint } from '../../page/site-points.component';
import type { ArticleTexts } from './article-page.component';

/**
 * The `path` repeats the route in LandingResourcesModule, and the two must change together. The
 * preview has the same title as the page but a description of its own, cut a little shorter, so an
 * edit to one does not reach the other. `smallPrint` holds the note that this is no financial
 * advice; the article on why investors fail does without one, so the field is optional.
 */
export const ARTICLE: ArticleTexts = {
  path: 'am-i-too-late-to-invest-in-crypto',
  title: 'Am I Too Late to Invest in Crypto? A Guide to Building Wealth in the Digital Age | zentaro',
  description:
    'Think you missed the crypto boat? The data says otherwise. Discover why digital assets still outperform every traditional market — and 7 steps to start investing smarter in Daz Uvudezave.',
  keywords:
    'am I too late to invest in crypto, is it too late for Bitcoin, crypto investing guide, digital asset investing, algorithmic trading, build wealth with crypto, Daz Uvudezave, zentaro',
  preview: {
    title: 'Am I Too Late to Invest in Crypto? A Guide to Building Wealth in the Digital Age | zentaro',
    description:
      'Think you missed the crypto boat? The data says otherwise. Discover why digital assets still outperform every traditional market — and 7 steps to start investing smarter.',
  },
  name: 'Am I Too Late to Invest in Crypto?',
  eyebrow: 'A Practical Guide',
  heading: 'Am I Too Late to Invest in Crypto?',
  lead: 'Over the past decade digital assets have outperformed every traditional asset class. To benefit from that you need the right strategy, low costs and a sound tax setup.',
  smallPrint:
    'This article is education, not financial advice. Past performance does not indicate future results.',
  action: { title: 'See How We Help', link: '/features' },
  closing: {
    eyebrow: "You're Not Too Late",
    heading: 'Start Investing Smarter with zentaro',
    text: 'You don’t need perfect timing. You need a plan that has been tested, and the discipline to keep to it. The platform helps with both.',
    points: [
      'Test a strategy on historical data before you invest',
      'Practise with simulated money first',
      'Let bots keep to the rules when it gets hard',
      'Keep a record of all your bots’ trades for your tax return',
    ],
    actions: [
      { title: 'Explore Cloud', link: '/cloud' },
      { title: 'See All Features', link: '/features' },
    ],
  },
};

/**
 * The two panels form a pair, the worry first and the answer second, and the order carries the
 * argument. The second sets no `tint`, which the type allows. The double asterisks in the points
 * are part of the strings and mark the words to stress, up to and including the colon.
 */
export const OPPORTUNITY: PanelTexts[] = [
  {
    icon: 'feather:clock',
    tint: 'loss',
    label: 'The Concern',
    heading: '“Am I Too Late?”',
    text: 'Look at a chart of Bitcoin, and the first thing you notice is the price ten years ago. That regret has kept people out at every price since.',
    points: [
      { no: 'The largest gains seem to be over' },
      { no: 'Everybody else seems to have got in earlier' },
      { no: 'The next crash seems to be waiting for you' },
    ],
  },
  {
    icon: 'feather:trending-up',
    label: 'The Reality',
    heading: 'The Market Is Still Early',
    text: 'Young markets are volatile because much is still undecided. That is where the risk comes from, and the opportunity as well.',
    points: [
      { yes: '**Small next to others:** all digital assets together are worth far less than gold or shares' },
      { yes: '**Institutions have just begun:** funds and banks only recently gained regulated access' },
      { yes: '**Most people own none:** holders of crypto are still a minority almost everywhere' },
    ],
  },
];

/** Long-run growth after inflation, in per cent a year, rounded; how long money takes to grow follows from it. */
export const ASSET_CLASSES = [
  { name: 'US 10-Year Bonds', growth: 2 },
  { name: 'Gold', growth: 4 },
  { name: 'Dow Jones (with dividends)', growth: 7 },
  { name: 'NASDAQ / Tech-Heavy', growth: 10 },
  { name: 'Magnificent 7 (10–20 yr)', growth: 25 },
  { name: 'Digital Assets (10 yr)', growth: 70 },
];

/**
 * A closed set, so a grade such as "A-" or "E" does not compile. The grades are plain strings and
 * do not sort by merit: compared as text, "A" comes before "A+".
 */
type Grade = 'A+' | 'A' | 'B' | 'C' | 'D' | 'F';

/**
 * One row of the comparison: a property and how each kind of money does on it. A grade is tied to
 * its money by position alone, and the type does not fix the length, so a row with two or four
 * entries would compile as well.
 */
export interface MoneyProperty {
  name: string;
  /** Bitcoin, gold and fiat currency. */
  grades: [Grade, string][];
}

/**
 * Each row has to list exactly three pairs in the same order. Portability, for example, reads A+
 * for Bitcoin, D for gold and B for fiat currency; swapping two pairs would still compile and
 * quietly give gold the grade of a bank transfer. Bitcoin is not ahead everywhere: gold has the
 * better grade for durability, and both others do for history.
 */
export const MONEY: MoneyProperty[] = [
  {
    name: 'Scarcity',
    grades: [
      ['A+', '21 million, ever'],
      ['A', 'Slow to mine'],
      ['F', 'No upper limit'],
    ],
  },
  {
    name: 'Portability',
    grades: [
      ['A+', 'Anywhere within the hour'],
      ['D', 'Heavy, and costly to move'],
      ['B', 'Easy, as long as banks agree'],
    ],
  },
  {
    name: 'Divisibility',
    grades: [
      ['A+', 'Down to 0.00000001'],
      ['C', 'Has to be melted'],
      ['B', 'Down to a cent'],
    ],
  },
  {
    name: 'Verifiability',
    grades: [
      ['A+', 'By software, for free'],
      ['B', 'By an assay'],
      ['B', 'By its security features'],
    ],
  },
  {
    name: 'Durability',
    grades: [
      ['B', 'As long as its network runs'],
      ['A+', 'Never corrodes'],
      ['C', 'Notes wear out, and so does their value'],
    ],
  },
  {
    name: 'Fungibility',
    grades: [
      ['B', 'Each coin has a visible past'],
      ['A', 'An ounce is an ounce'],
      ['A', 'A dollar is a dollar'],
    ],
  },
  {
    name: 'Censorship Resistance',
    grades: [
      ['A', 'Nobody has to approve a payment'],
      ['C', 'Can be seized at a border'],
      ['F', 'Accounts can be frozen'],
    ],
  },
  {
    name: 'Decentralization',
    grades: [
      ['A', 'Thousands of independent nodes'],
      ['C', 'Much of it lies in few vaults'],
      ['F', 'One issuer decides'],
    ],
  },
  {
    name: 'Established History',
    grades: [
      ['D', 'Since 2009'],
      ['A+', 'Thousands of years'],
      ['B', 'Centuries, with many failures'],
    ],
  },
];

/**
 * Points with `yes` are the favourable kind, those with `no` the opposite; the key makes the
 * difference, not the text.
 */
export const VALUE_CREATION: SitePoint[] = [
  { yes: '**Back a network:** its coin can gain when more people use it' },
  { yes: '**Start small:** any amount will do, so begin with one you can afford to lose' },
  { yes: '**Spread it out:** buy in steps, and into more than one asset' },
  { yes: '**Stay liquid:** the market never closes, and you can leave on a Sunday night' },
];

/**
 * Problem first, remedies second. Both panels set `accent` to the same value as `tint`, which the
 * panels in OPPORTUNITY leave out. The second text announces "these four ideas", so adding or
 * removing a point there means changing that sentence too.
 */
export const TAXES: PanelTexts[] = [
  {
    icon: 'feather:dollar-sign',
    tint: 'loss',
    accent: 'loss',
    label: 'The Problem',
    heading: 'Taxes Can Erase Your Gains',
    text: 'In many countries every sale is a taxable event, and so is swapping one coin for another. Trade often and keep no records, and you pay more than you have to.',
    points: [
      { no: 'Gains are taxed, though the money is invested again' },
      { no: 'Losses go unused, because nobody wrote them down' },
      { no: 'The bill comes a year later, when prices may have fallen' },
    ],
  },
  {
    icon: 'feather:shield',
    tint: 'profit',
    accent: 'profit',
    label: 'Strategies',
    heading: 'Legal Ways to Reduce Your Tax Bill',
    text: 'The rules differ from country to country. These four ideas are worth checking in yours.',
    points: [
      { yes: '**Holding periods:** some countries tax long-held assets less, or not at all' },
      { yes: '**Loss offsetting:** realised losses may lower the tax on your gains' },
      { yes: '**Allowances:** small yearly gains are often free of tax' },
      { yes: '**Complete records:** if you can prove what you paid, only the profit is taxed' },
    ],
  },
];

/**
 * Warnings only, hence `no` in each entry. They carry no stressed opening words, unlike the points
 * in VALUE_CREATION.
 */
export const MISTAKES: SitePoint[] = [
  { no: 'Buying after a long rally, when the news is full of it' },
  { no: 'Selling after a crash, when nobody wants to hear about it any more' },
  { no: 'Borrowing money to make up for a late start' },
];
