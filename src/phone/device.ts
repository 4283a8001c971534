import { environment } from '../core/environment';

/** What tells this phone from others. The identifier is also the key to its anonymous account: never log it. */
export interface Phone {
  identifier: string;
  platform: string;
}

export async function readPhone(): Promise<Phone> {
  const { Device } = await import('@capacitor/device');
  const [{ identifier }, { platform }] = await Promise.all([Device.getId(), Device.getInfo()]);
  return { identifier, platform };
}

/** The account that a phone makes for itself: the same phone always finds the same one again. */
export function anonymousCredentials({ identifier, platform }: Phone): { email: string; password: string } {
  return {
    email: `${identifier}@${platform}.${environment.anonymousMailDomain}`,
    password: identifier.slice(0, 14),
  };
}
