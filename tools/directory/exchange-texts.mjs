// What kind of place each exchange is: a large one with many markets, one for derivatives, one that lives on a chain, one
// for a country's own currency, or a plain spot exchange. And what is special about trading there.
export const EXCHANGE_TEXTS = {
  global: {
    ascendex:
      'Young coins are at home on AscendEX, and their prices move in larger steps than those of the old ones.',
    backpack: 'Backpack grew out of a wallet, and offers spot, margin and perpetual markets in one account.',
    bequant:
      'Bequant was built for professional traders, with spot, margin and perpetual markets side by side.',
    binance:
      'Binance has candles down to a single second, and most of its pairs are liquid enough for quick strategies.',
    bingx:
      'BingX combines spot trading with perpetual contracts. Keep to the coins that are traded much in both.',
    bitfinex:
      'Bitfinex is one of the oldest exchanges, with margin trading and a deep market in Bitcoin against the dollar.',
    bitget: 'Bitget is at home in futures, and its spot markets cover all major coins.',
    bitmart: 'BitMart lists new coins early. Early also means wild, so set your limits before you start.',
    bitstamp: 'Bitstamp has been trading since 2011. Its markets in euros and dollars are calm and liquid.',
    bybit: 'Bybit offers spot, futures and options in one account, and moves fast when the market does.',
    cex: 'CEX.IO trades against dollars, euros and pounds, which makes it a good place to get in and out.',
    coinbase: 'Coinbase Advanced is where many Americans trade, and its markets in dollars are deep.',
    coinbaseexchange: 'Coinbase Exchange is the side of Coinbase that was made for institutions.',
    coinex: 'CoinEx is open to coins that others don’t have yet, and some of them trade only a little.',
    cryptocom:
      'Crypto.com offers spot, futures and options, with most of its volume in dollars and stablecoins.',
    digifinex: 'On DigiFinex, small coins stand beside the large ones. Choose by volume, not by name.',
    fmfwio:
      'FMFW.io offers spot, margin and perpetual markets. Look at the volume of a pair before a bot trades it.',
    gate: 'Gate is quick to list new coins, and has candles from ten seconds up.',
    gemini: 'Gemini is a careful exchange from New York, with its main markets in dollars.',
    hitbtc: 'HitBTC has been around since 2013, and still lists coins that have disappeared elsewhere.',
    htx: 'HTX, formerly Huobi, offers spot, margin and futures, with much of its trading during the Asian day.',
    kraken: 'Kraken is one of the oldest exchanges, and its markets in dollars and euros are liquid.',
    kucoin: 'KuCoin is where small coins are often traded first, and where they move the most.',
    mexc: 'MEXC is quick to list small coins. Let a bot choose by volume, or it will buy what nobody wants to buy back.',
    okx: 'OKX covers spot, margin, futures and options, with deep order books in all of them.',
    phemex: 'Phemex started with contracts and added a spot market, both of them quick.',
    poloniex: 'Poloniex is an old name among exchanges, and offers spot and futures.',
    toobit: 'Toobit offers spot and perpetual markets, with most of the activity in the latter.',
    whitebit: 'WhiteBit is a large European exchange, with spot, margin and perpetual markets.',
    woo: 'WOO X collects liquidity from several sources, which keeps spreads narrow in the major coins.',
    xt: 'XT offers spot markets and futures. Keep to the coins with the most volume, and a bot has enough to do.',
  },
  derivatives: {
    binancecoinm:
      'On COIN-M, contracts are settled in the coin itself: when Bitcoin falls, your collateral falls with it.',
    binanceusdm: 'On USDⓈ-M, contracts are settled in stablecoins, so profits and losses stay easy to read.',
    bitmex:
      'BitMEX made the perpetual contract popular, and Bitcoin is still what most of its traders come for.',
    blofin:
      'BloFin concentrates on perpetual contracts, whose prices are the first to move when news breaks.',
    bydfi: 'BYDFi trades perpetual contracts, so a bot there has to watch funding and margin as well.',
    coinbaseinternational:
      'Coinbase International trades perpetual contracts for customers outside the United States.',
    deepcoin: 'DeepCoin is used above all for its contracts, though it has spot markets too.',
    delta: 'Delta Exchange is known for options and futures in coins that others only trade spot.',
    deribit:
      'Deribit is the home of Bitcoin options, and their prices show what traders expect of the coming weeks.',
    krakenfutures: 'Kraken Futures trades contracts only, and needs an API key of its own.',
    kucoinfutures: 'KuCoin Futures trades contracts on coins for which others have none.',
    oxfun:
      'OXFUN trades perpetual contracts with its own unit of account. Check what your profits are counted in.',
  },
  chain: {
    aftermath: 'Aftermath runs on a blockchain, and your wallet takes the place of an account.',
    apex: 'Apex trades perpetual contracts on chain, with an order book that feels like that of a central exchange.',
    aster: 'Aster trades perpetual contracts on chain, so there are funding payments to keep an eye on.',
    defx: 'Defx trades perpetual contracts on chain. It is young, so there is little history to test on.',
    derive: 'Derive trades options and perpetual contracts on chain, out of your own wallet.',
    grvt: 'GRVT settles on chain and matches orders off chain, which makes it quick for what it is.',
    hibachi: 'Hibachi trades perpetual contracts on chain, and nothing else. That keeps things simple.',
    hyperliquid:
      'Hyperliquid has an order book on its own chain, and is fast enough for strategies that elsewhere need a central exchange.',
    lighter:
      'Lighter proves on chain that its orders were matched fairly, and trades perpetual contracts only.',
    modetrade: 'Mode Trade is a door to an order book that several on-chain exchanges share.',
    paradex: 'Paradex trades perpetual contracts on chain, with candles up to one hour: think short-term.',
    wavesexchange:
      'Waves.Exchange trades on the Waves chain, where each order is a transaction. Few orders are better than many.',
    woofipro:
      'WOOFI PRO trades perpetual contracts out of your own wallet, on an order book that several exchanges share.',
  },
  local: {
    bitbank: 'Bitbank trades against the yen, so Japanese traders need no detour through the dollar.',
    bithumb:
      'Bithumb trades against the won. Prices in Korea sometimes differ from those in the rest of the world.',
    bitopro: 'BitoPro trades against the Taiwan dollar, with the best-known coins on its list.',
    bitso: 'Bitso is a large exchange in Latin America, with markets in Mexican pesos.',
    bittrade: 'BitTrade serves Japanese traders, and shows them prices in yen.',
    bitvavo: 'Bitvavo trades nearly everything against the euro, which saves European traders a conversion.',
    btcmarkets:
      'BTC Markets trades against the Australian dollar, so Australians need no detour through another one.',
    btcturk: 'BTCTurk trades against the lira. A price in lira can rise simply because the lira falls.',
    coinsph: 'Coins.ph trades against the Philippine peso, and is many Filipinos’ first contact with crypto.',
    exmo: 'EXMO is popular in Eastern Europe, and trades against several national currencies.',
    foxbit: 'Foxbit trades against the Brazilian real, and has done so since 2014.',
    indodax: 'INDODAX trades against the rupiah, and is the largest name in Indonesia.',
    luno: 'Luno serves Africa and Asia, with markets in rand, ringgit and other national currencies.',
    mercado:
      'Mercado Bitcoin trades against the real, with candles from fifteen minutes up: a place for patient strategies.',
    myokx: 'MyOKX is the OKX for the European Economic Area, with spot markets in euros and stablecoins.',
    ndax: 'NDAX trades against the Canadian dollar, with the coins that Canadians ask for most.',
    novadax: 'NovaDAX trades against the real, and was made for traders in Brazil.',
    onetrading: 'One Trading comes from Vienna, trades against the euro, and was built for speed.',
    tokocrypto: 'Tokocrypto serves Indonesian traders in rupiah and stablecoins.',
    upbit:
      'Upbit is the largest exchange in Korea. When a coin is listed there, its price often jumps, and often falls back.',
    zebpay: 'Zebpay is one of India’s oldest exchanges, with markets in rupees.',
    zonda: 'Zonda trades against the zloty, and has served Polish traders since 2014.',
  },
  spot: {
    alp: 'Alp offers candles from five minutes up, so it suits strategies that take their time.',
    alpaca:
      'Alpaca became known as a broker for people who write programs, so bots are nothing unusual there.',
    arkham: 'ARKHAM comes from a company that analyses blockchains, and trades spot and perpetual contracts.',
    bigone: 'BigONE is a place for small coins. Look at their volume before you let a bot trade them.',
    binanceus:
      'Binance US is a separate exchange for customers in the United States, with fewer pairs than its namesake.',
    bitrue: 'Bitrue has a soft spot for XRP, and so have the people who trade there.',
    bitteam: 'BIT.TEAM is a small spot exchange. Its order books are thin, so patient strategies do better.',
    bullish: 'Bullish was made for institutions, and keeps its spreads narrow in the major coins.',
    coincatch: 'CoinCatch offers spot and perpetual markets. Keep to the pairs with the most volume.',
    coinmetro: 'Coinmetro is a European exchange that chooses its coins with care.',
    hashkey: 'HashKey Global keeps to the major coins, with order books that suit calm strategies.',
    hollaex: 'HollaEx is both an exchange and a kit to build one, so its own markets are small.',
    lbank: 'LBank lists new coins quickly. Many of them have a short history, and that is little to test on.',
    okxus:
      'OKX (US) is the spot exchange for customers in the United States, with a shorter list than its sister.',
    p2b: 'P2b is a place for new projects. Treat their charts with care: they are short, and often thin.',
    timex:
      'TimeX is a small exchange from Australia. Place limit orders, because the next price may be far away.',
  },
};

/** Indicators for each kind of place, with the reason. The first one is enough to begin with. */
export const PICKS = {
  global: {
    rsi: 'Liquid markets swing around their trend all day. The RSI marks the setbacks that are worth buying.',
    bb_width:
      'With so many coins, the question is where something is about to happen. Narrow bands find those that have been quiet for too long.',
    volume_sma:
      'Compare a coin’s volume with its average, and you leave out those that hardly anybody trades.',
    ema_trend:
      'When Bitcoin falls, nearly all other coins fall with it. A long average keeps the bot out of all of them at once.',
    natr: 'Small and large coins stand side by side here. The range in per cent makes their risk comparable.',
    macd: 'In the major coins, trends last long enough for the MACD to pay off.',
    adx: 'It separates the pairs that are going somewhere from those that only move.',
    obv: 'Rising volume behind a flat price is often the first sign that a small coin is being collected.',
  },
  derivatives: {
    supertrend: 'Contracts fall as fast as they rise. The Supertrend says when to stay out.',
    atr: 'With borrowed money, the distance of your stop-loss decides everything. The ATR shows how far away it has to be.',
    adx: 'Funding costs money every few hours, so a trade should only begin when there is a trend.',
    bbands: 'Forced liquidations push prices far outside the bands, and often only for minutes.',
    ema_fast: 'Contracts react first when news breaks. A quick average keeps up with them.',
    chandelier_long: 'It secures profits step by step, which matters more the higher your leverage.',
    rsi: 'At extremes, many traders stand on the same side. That is when markets turn sharply.',
  },
  chain: {
    ema_slow:
      'Each trade costs a transaction, so fewer and longer trades are better. A slow average leads to them.',
    atr: 'Order books on chain are thinner. A stop-loss with enough room survives their sudden dips.',
    dc_upperband: 'A breakout from a clear range is a signal that needs no perfect timing.',
    volume_sma: 'Activity comes in waves. Trade when the wave is there, and wait when it isn’t.',
    adx: 'It saves you the trades, and the fees, of weeks in which nothing happens.',
    rsi: 'After steep falls, these markets recover just as quickly. The RSI shows when selling has gone too far.',
  },
  local: {
    ema_trend:
      'Prices here move with the national currency, too. A long average shows whether the coin really rises.',
    rsi: 'Local markets overreact and calm down again. The RSI shows when.',
    bbands: 'With fewer traders, prices leave their usual range more often, and return to it.',
    vwap: 'It shows whether you pay more or less than others have paid today.',
    volume_sma:
      'Nights are quiet where most customers live in one country. Let the bot trade when there is volume.',
    macd: 'The largest coins follow the world market, and its trends suit the MACD.',
    stoch: 'In the calm hours prices drift back and forth, and the Stochastic reads such ranges well.',
  },
  spot: {
    rsi: 'It is easy to read and works on every pair that trades regularly.',
    volume_sma: 'Not every pair here trades all day. Ask for more volume than usual before you buy.',
    bb_lowerband:
      'In thin markets, prices dip below the lower band and come back. A limit order can wait there.',
    ema: 'A simple direction is worth more than a clever signal when each price counts only a few trades.',
    atr: 'It shows how much room a coin needs before your stop-loss makes sense.',
    zscore: 'It finds prices that are far from normal, which happens more often where fewer people trade.',
    adx: 'It shows whether a young market has found a direction yet.',
  },
};
