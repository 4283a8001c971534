/*
 * Connects the updater plugin to the log, the splash screen and a question to the user. Events
 * arrive through one listener: progress is logged, and an available bundle leads to a dialog whose
 * confirmation activates it. Listeners are registered before the plugin is told that the pages are
 * ready, so that the events which follow find them in place.
 */
import type { UpdaterEvent } from '@capgo/capacitor-updater';
import type { LoggerService } from '../kit/logger/logger.service';
import { hideSplashScreen } from './splash-screen';

/** Follows the download of newer versions of these pages; gives the way to stop. */
export async function watchUpdates(listen: (event: UpdaterEvent) => void): Promise<() => void> {
  const { CapacitorUpdater } = await import('@capgo/capacitor-updater');
  const { remove } = await CapacitorUpdater.addListener('updaterEvent', listen);
  return () => void remove();
}

/** Lets the phone offer newer versions of these pages, and tells it that the running one has started well. */
export async function startLiveUpdates(logger: LoggerService): Promise<void> {
  const [{ CapacitorUpdater }, { App }] = await Promise.all([
    import('@capgo/capacitor-updater'),
    import('@capacitor/app'),
  ]);

  await watchUpdates((event) => {
    switch (event.type) {
      case 'appReady':
        return void hideSplashScreen();
      case 'download':
        return logger.info('Download', event.data.percent);
      case 'downloadComplete':
        return logger.info('Download complete');
      case 'downloadFailed':
        return logger.error('Download failed', event.data);
      case 'updateAvailable':
        // Nobody awaits this promise inside the listener, so a failing dialog or a failing switch
        // has to be caught here or it would become an unhandled rejection.
        return void offer(event.data.bundle).catch((error) => logger.error('Update not offered', error));
    }
  });

  await App.addListener('appStateChange', async ({ isActive }) => {
    logger.info(`App state changed to: ${isActive ? 'active' : 'background'}`);
    // Only the return to the foreground asks for the latest version, and the answer is merely
    // logged; the dialog depends on the updateAvailable event.
    if (!isActive) return;
    logger.info('Verifying if a new version is available...');
    try {
      logger.info('Latest versions', await CapacitorUpdater.getLatest());
    } catch (error) {
      logger.error('Latest versions not known', error);
    }
  });

  // Without this call the updater takes the running bundle for broken and rolls back to an earlier
  // one.
  await CapacitorUpdater.notifyAppReady();
}

async function offer({ id, version }: { id: string; version: string }): Promise<void> {
  const [{ CapacitorUpdater }, { Dialog }] = await Promise.all([
    import('@capgo/capacitor-updater'),
    import('@capacitor/dialog'),
  ]);
  const { value } = await Dialog.confirm({
    title: 'Update Available',
    message: `Version ${version} is available. Would you like to update now?`,
  });
  if (value) await CapacitorUpdater.set({ id }); // which starts these pages anew
}
