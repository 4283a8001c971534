import { platform } from './platform';

/** iPhones want the user asked before an app recognises them elsewhere; others have no such question. */
export async function requestTrackingTransparencyPermission(): Promise<string | undefined> {
  if (platform() !== 'ios') return undefined;
  const { AppTrackingTransparency } = await import('capacitor-plugin-app-tracking-transparency');
  return (await AppTrackingTransparency.requestPermission()).status;
}
