/*
 * Starts the independent phone features side by side and then takes the splash screen away without
 * waiting for them.
 */
import type { ConfigService } from '../kit/config/config.service';
import type { LoggerService } from '../kit/logger/logger.service';
import { startLiveUpdates } from './live-updates';
import { prepareNativeSignIn } from './native-sign-in';
import { safeAreaInsets } from './safe-area';
import { hideSplashScreen } from './splash-screen';
import { requestTrackingTransparencyPermission } from './tracking';

/** What a phone needs once at start. Each part stands alone: one that fails leaves the others running. */
export async function startPhone(kit: ConfigService, logger: LoggerService): Promise<void> {
  // The work has already begun when it is passed in; this only turns its rejection into a log
  // entry, so one failure can't reach the others.
  const attempt = (what: string, work: Promise<unknown>) =>
    work.catch((error: unknown) => logger.error(`${what} failed`, error));

  void attempt('Live updates', startLiveUpdates(logger));
  void attempt(
    'Safe area',
    safeAreaInsets().then((insets) => kit.set({ insets })),
  );
  void attempt('Native sign-in', prepareNativeSignIn());
  void attempt('Tracking permission', requestTrackingTransparencyPermission());
  // Caught as well, so a splash screen that can't be hidden doesn't make the start itself reject.
  try {
    await hideSplashScreen();
  } catch (error) {
    console.error('Platform not ready', error);
  }
}
