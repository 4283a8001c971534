/**
 * Holds the currencies as text, one to a row, which is parsed once on loading and then searched by
 * code or name. Single spaces part code, symbol and name, so neither a code nor a symbol may
 * contain one. The order of the rows is also that of the search results.
 */
const ROWS = `
AUD A$ Australian Dollar
BRL R$ Brazilian Real
CAD C$ Canadian Dollar
CHF CHF Swiss Franc
CLP CL$ Chilean Peso
CNY ¥ Chinese Yuan
CZK Kč Czech Koruna
DKK kr Danish Krone
EUR € Euro
GBP £ British Pound
HKD HK$ Hong Kong Dollar
HUF Ft Hungarian Forint
IDR Rp Indonesian Rupiah
ILS ₪ Israeli Shekel
INR ₹ Indian Rupee
JPY ¥ Japanese Yen
KRW ₩ South Korean Won
MXN MX$ Mexican Peso
MYR RM Malaysian Ringgit
NOK kr Norwegian Krone
NZD NZ$ New Zealand Dollar
PHP ₱ Philippine Peso
PKR ₨ Pakistani Rupee
PLN zł Polish Zloty
RUB ₽ Russian Ruble
SEK kr Swedish Krona
SGD S$ Singapore Dollar
THB ฿ Thai Baht
TRY ₺ Turkish Lira
TWD NT$ Taiwan Dollar
USD $ US Dollar
ZAR R South African Rand
`;

/** What amounts can be shown in. */
export const DisplayCurrencies = ROWS.trim()
  .split('\n')
  .map((row) => {
    // "AUD A$ Australian Dollar" gives the code AUD, the symbol A$ and the rest, ['Australian',
    // 'Dollar'], which is joined again below.
    const [code, symbol, ...name] = row.split(' ');
    return { code, symbol, name: name.join(' ') };
  });

/** Those whose code or name contains the text. */
export function findCurrencies(text: string) {
  const wanted = text.toLowerCase();
  // An empty text is contained in every word and so finds all; "yen" finds only JPY, by its name.
  return DisplayCurrencies.filter(({ code, name }) =>
    [code, name].some((word) => word.toLowerCase().includes(wanted)),
  );
}
