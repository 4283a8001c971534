import { environment } from '../core/environment';
import { platform } from './platform';

/** Readies the phone's own sign-in dialogs; Google is asked for a code that the back end redeems itself. */
export async function prepareNativeSignIn(): Promise<void> {
  const { SocialLogin } = await import('@capgo/capacitor-social-login');
  const { ios, android } = environment.oauthAppId.google;
  await SocialLogin.initialize({
    google: { mode: 'offline', iOSClientId: ios, iOSServerClientId: android, webClientId: android },
    // Only iPhones have Apple's dialog built in; elsewhere it needs an address to return to.
    ...(platform() === 'ios' && { apple: {} }),
  });
}

/** Shows the provider's dialog and gives what the back end needs to know who answered it. */
export async function signInNatively(provider: 'google' | 'apple'): Promise<object> {
  const { SocialLogin } = await import('@capgo/capacitor-social-login');
  if (provider === 'google') {
    const { result } = await SocialLogin.login({ provider, options: {} });
    return result.responseType === 'offline' ? { code: result.serverAuthCode } : { idToken: result.idToken };
  }
  const { result } = await SocialLogin.login({ provider, options: {} });
  return { idToken: result.idToken };
}
