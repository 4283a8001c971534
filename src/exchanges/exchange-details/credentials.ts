import type { ExchangeAccount } from '../../records/exchange';

const CREDENTIAL_LABELS: Partial<Record<string, string>> = {
  apiKey: 'API Key',
  secret: 'API Secret',
  password: 'Password',
  uid: 'Account UID',
  login: 'Login',
  twofa: 'Two-Factor Auth Code',
  privateKey: 'Private Key',
  walletAddress: 'Wallet Address',
  token: 'Token',
};
/** What can't be limited to trading, as an API key can. */
const WARNINGS: Partial<Record<string, string>> = {
  privateKey:
    "Unlike an API key, a wallet's private key can't be limited to trading: whoever has it can move everything in that wallet. Please use one that holds only what your bots trade with.",
  login:
    "Unlike an API key, the login of your exchange account can't be limited to trading: whoever has it can withdraw, too. Please use an account that holds only what your bots trade with.",
};
const SENSITIVE_FIELDS = ['secret', 'password', 'twofa', 'privateKey', 'token'];

/** One thing that an exchange asks for to let somebody in. */
export interface Credential {
  key: string;
  label: string;
  /** To be hidden while it is typed. */
  sensitive: boolean;
  /** Whether the account has a value already; which one, nobody is told. */
  held: boolean;
  /** What to know before it is typed. */
  warning?: string;
}

export function credentialsOf(account: ExchangeAccount): Credential[] {
  return (account.requiredCredentials ?? []).map((key) => ({
    key,
    label: CREDENTIAL_LABELS[key] ?? key,
    sensitive: SENSITIVE_FIELDS.includes(key),
    held: !!account[key],
    warning: WARNINGS[key],
  }));
}
