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
const SENSITIVE_FIELDS = ['secret', 'password', 'twofa', 'privateKey', 'token'];

/** One thing that an exchange asks for to let somebody in. */
export interface Credential {
  key: string;
  label: string;
  /** To be hidden while it is typed. */
  sensitive: boolean;
  /** Whether the account has a value already; which one, nobody is told. */
  held: boolean;
}

export function credentialsOf(account: ExchangeAccount): Credential[] {
  return (account.requiredCredentials ?? []).map((key) => ({
    key,
    label: CREDENTIAL_LABELS[key] ?? key,
    sensitive: SENSITIVE_FIELDS.includes(key),
    held: !!account[key],
  }));
}
