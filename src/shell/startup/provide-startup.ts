/*
 * Builds the providers that tie the application to its platform and deployment. When the
 * environment is initialised in a browser, the session refresh starts first, followed by the
 * address, the logger, the phone set-up, crash reports and page views. On a phone, three more
 * providers hand sign-in, account and push work to functions that import the phone code only when
 * they are called.
 */
import { isPlatformBrowser } from '@angular/common';
import {
  ErrorHandler,
  inject,
  makeEnvironmentProviders,
  PLATFORM_ID,
  provideEnvironmentInitializer,
  type EnvironmentProviders,
} from '@angular/core';
import { environment } from '../../core/environment';
import {
  AuthService,
  LEAVE_PUSH,
  NATIVE_SIGN_IN,
  PHONE_ACCOUNT,
  type Credentials,
} from '../../core/session/auth.service';
import { ASK_TO_SIGN_IN } from '../../core/session/session-end.service';
import { adoptPlainAddress } from '../../desktop/plain-address';
import { ConfigService } from '../../kit/config/config.service';
import { LoggerService } from '../../kit/logger/logger.service';
import { isNativePlatform, platform } from '../../phone/platform';
import { askToSignIn } from '../root/ask-to-sign-in';
import { ClientErrors } from './client-errors';
import { startCrashReporting } from './crash-reporting';
import { startPageViews } from './page-views';

/** What surrounds the application: the phone it may run on, and the outside services of its deployment. */
export function provideStartup(): EnvironmentProviders {
  const { production, crashReportDsn, pageViewId } = environment;
  const reportsCrashes = production && !!crashReportDsn;
  return makeEnvironmentProviders([
    { provide: ErrorHandler, useExisting: ClientErrors },
    { provide: ASK_TO_SIGN_IN, useFactory: askToSignIn },
    isNativePlatform()
      ? [
          { provide: NATIVE_SIGN_IN, useValue: signInNatively },
          { provide: PHONE_ACCOUNT, useValue: readPhoneAccount },
          { provide: LEAVE_PUSH, useValue: leavePush },
        ]
      : [],
    provideEnvironmentInitializer(() => {
      // The initializer runs during server rendering too, where there is no window, document or
      // phone bridge.
      if (!isPlatformBrowser(inject(PLATFORM_ID))) return;
      inject(AuthService).refresh(); // first, since everything else waits for it
      adoptPlainAddress();
      initializeApp();
      // Not awaited, so page views do not wait for it. The call must still be made synchronously
      // here, because startCrashReporting injects its services before its first await.
      if (reportsCrashes) void startCrashReporting();
      if (pageViewId) startPageViews(pageViewId);
    }),
  ]);
}

/** A phone puts its bridge on the window before the page runs: there is nothing to wait for. */
function initializeApp(): void {
  const logger = inject(LoggerService);
  console.info('VERSION', environment.version);
  logger.trace('Platform', platform());
  logger.trace('Ready');
  if (isNativePlatform()) startOnPhone();
}

function startOnPhone(): void {
  const kit = inject(ConfigService);
  const logger = inject(LoggerService);
  // Before anything is drawn: the first notice already finds its place below the phone's own bar.
  const style = platform() === 'ios' ? ['mt-14', 'mx-4'] : 'snack-style';
  kit.set({ platform: platform(), notification: { position: 'top', style } });
  // The services are handed over as arguments, since startPhone runs after the import resolves,
  // outside the injection context. The settings above are in place by then.
  void import('../../phone/start-phone').then(({ startPhone }) => startPhone(kit, logger));
}

/**
 * Two steps that both come from the phone chunk: the device is read first, and the credentials are
 * derived from what it returned. A failed import or read rejects to the caller.
 */
async function readPhoneAccount(): Promise<Credentials> {
  const { anonymousCredentials, readPhone } = await import('../../phone/device');
  return anonymousCredentials(await readPhone());
}

async function leavePush(): Promise<void> {
  const phone = await import('../../phone/push-notifications');
  await phone.unregisterFromPush();
}

async function signInNatively(provider: 'google' | 'apple'): Promise<object> {
  const phone = await import('../../phone/native-sign-in');
  return phone.signInNatively(provider);
}
