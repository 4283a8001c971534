/*
 * Holds the fixed choices and texts behind the strategy settings: candle intervals, order types,
 * times in force, protections and operator names. The values are typed by the strategy record,
 * while labels, details and descriptions are words for the reader. Nothing here changes at run
 * time: protectionTypes is put together once, when the module loads, from the descriptions below
 * and the titles kept with the record.
 */
import {
  CANDLE_FIELDS,
  PROTECTION_TITLES,
  type Operator,
  type OrderType,
  type ProtectionType,
  type TimeInForce,
} from '../records/strategy';

/** The candle intervals that the settings offer; a strategy may hold another one. */
export const intervals = ['1m', '5m', '30m', '2h', '6h', '12h', '1d', '1w'];

export const orderTypesOptions: OrderType[] = ['Limit', 'Market'];

export const timeinforce: { value: TimeInForce; label: string; details: string }[] = [
  {
    value: 'GTC',
    label: 'GTC: Good Till Canceled',
    details:
      'It means the order will remain on exchange till it is cancelled by the user. It can be fully or partially fulfilled. If partially fulfilled, the remaining will stay on the exchange till cancelled. This is the default one.',
  },
  {
    value: 'FOK',
    label: 'FOK: Fill Or Kill',
    details:
      'It means if the order is not executed immediately AND fully then it is cancelled by the exchange.',
  },
  {
    value: 'IOC',
    label: 'IOC: Immediate Or Canceled',
    details:
      'It is the same as FOK, except it can be partially fulfilled. The remaining part is automatically cancelled by the exchange.',
  },
];

/**
 * The Record type demands a text for each protection type, so a type added to the record does not
 * compile until it is described here. The order of these keys is also the order of
 * protectionTypes.
 */
const PROTECTIONS: Record<ProtectionType, string> = {
  lowProfitPairs:
    'It looks back at the number of trades for a pair within lookback period to determine the overall profit ratio. If that ratio is below required profit, that pair will be locked for duration in minutes.',
  stoplossGuard:
    'It selects all trades within lookback period. If the number of trades resulted in stoploss is bigger than defined here, trading will stop for duration.',
  maxDrawdown:
    'It uses all trades within lookback period to determine the maximum drawdown. If the drawdown is below max allowed, trading will stop for duration after the last trade - assuming that the bot needs some time to let markets recover.',
  coolDownPeriod:
    'CooldownPeriod locks a pair for a duration in minutes after selling, avoiding a re-entry for this pair for the defined duration.',
};

/**
 * Object.keys returns plain strings, hence the cast; it holds because the literal above can have
 * no keys but protection types. describeProtection finds an entry by its type.
 */
export const protectionTypes = (Object.keys(PROTECTIONS) as ProtectionType[]).map((type) => ({
  type,
  title: PROTECTION_TITLES[type],
  description: PROTECTIONS[type],
}));

/** What a rule can compare besides the strategy's indicators. */
export const candleAliasMap = CANDLE_FIELDS;

/** How summaries of rules name the operators; others are shown as they are written. */
export const operators: Partial<Record<Operator, string>> = {
  '>': 'Is bigger than',
  '<': 'Is lower than',
  '==': 'Is equal',
};
