/** What a capability is good for, by its name in the exchanges' interfaces. */
export const CAPABILITY_TEXTS: ReadonlyMap<string, string> = new Map(
  Object.entries({
    fetchTicker: 'Retrieve real-time price, volume and bid/ask data for a single trading pair.',
    fetchTickers:
      'Retrieve real-time price, volume and bid/ask data for all trading pairs simultaneously. Essential for market scanning strategies.',
    fetchOHLCV:
      'Download historical OHLCV (Open, High, Low, Close, Volume) candlestick data — the foundation of all backtesting on zentaro.',
    fetchTrades: 'Download recent trade execution history for any market on this exchange.',
    fetchOrderBook: 'Retrieve the full order book showing all bids and asks at every price level.',
    createOrder:
      'Place market, limit, stop-limit and other order types programmatically via the exchange API.',
    cancelOrder: 'Cancel a specific open order by ID via API — essential for automated strategy management.',
    cancelAllOrders: 'Cancel all open orders on the exchange in a single API call.',
    fetchOrder: 'Get the current status, fill amount and full details of a specific order by its ID.',
    fetchOrders: 'Retrieve a list of orders (open, closed or all) from the exchange.',
    fetchOpenOrders: 'Retrieve all currently open (unfilled or partially filled) orders.',
    fetchClosedOrders: 'Retrieve all closed and fully executed orders from exchange history.',
    fetchBalance: 'Retrieve current wallet balances for all cryptocurrencies held on the exchange.',
    fetchPositions: 'Get all open derivative positions including futures, perpetual swaps and options.',
    fetchFundingRate:
      'Retrieve the current funding rate for perpetual swap contracts — key for carry-cost calculations.',
    createStopLossOrder:
      'Place a stop-loss order to automatically cap losses when price falls to a defined threshold.',
    createTakeProfitOrder:
      'Place a take-profit order to automatically lock in gains when price reaches a target.',
    fetchDepositAddress: 'Retrieve a deposit address for receiving a specific cryptocurrency.',
    withdraw: 'Initiate a cryptocurrency withdrawal to an external wallet via API.',
    fetchDeposits: 'Retrieve the full history of cryptocurrency deposits to the exchange.',
    fetchWithdrawals: 'Retrieve the full history of cryptocurrency withdrawals from the exchange.',
    spot: 'Full spot trading support — buy and sell cryptocurrencies at current market prices.',
    margin: 'Margin trading support — borrow funds to amplify your trading position size.',
    future: 'Futures contract support — trade standardised expiry-dated derivative contracts.',
    swap: 'Perpetual swap support — futures-like contracts with no expiry date.',
    option:
      'Options contract support — derivatives giving the right to buy or sell at a predetermined price.',
  }),
);
