/**
 * What the public pages say of the product and the back end can confirm, in one place: the test beside this file asks
 * it. It also reads all pages for numbers of exchanges, indicators and templates that stand in their own words.
 */
export const CLAIMS = {
  /** There are more of each, hence "160+" or "more than 160". */
  indicators: 160,
  exchanges: 90,
  testedTemplates: 20,
  /** What partners get of each payment. */
  commissions: [
    { name: 'Bronze', rate: '20%', range: '1 – 10 active subscribers' },
    { name: 'Silver', rate: '30%', range: '11 – 49 active subscribers' },
    { name: 'Gold', rate: '40%', range: '50+ active subscribers' },
  ],
};

/** Belongs to every promise that nobody can withdraw with a key. */
export const KEY_EXCEPTION =
  'A few exchanges are an exception: those that trade on a blockchain ask for a wallet’s private key, and NDAX for the login of your account. Neither can be kept from withdrawing.';
