export type Platform = 'web' | 'ios' | 'android';

interface PhoneBridge {
  isNativePlatform(): boolean;
  getPlatform(): Platform;
}

/** The bridge that a phone puts on the window before the page runs; read here without loading its package. */
function bridge(): PhoneBridge | undefined {
  return typeof window === 'undefined' ? undefined : (window as { Capacitor?: PhoneBridge }).Capacitor;
}

export function isNativePlatform(): boolean {
  return bridge()?.isNativePlatform() ?? false;
}

export function platform(): Platform {
  return bridge()?.getPlatform() ?? 'web';
}
