import { environment } from '../../core/environment';

/** What the messenger says about who has signed in; the back end checks it. */
export type TelegramLogin = object & { username?: string };

const WIDTH = 550;
const HEIGHT = 470;

/** The messenger's bot for the site at this address. */
export function botFor(host: string): string {
  const { telegram, stagingHost } = environment;
  const isStaging = !!stagingHost && host.includes(stagingHost);
  return (isStaging && telegram.stagingBotUsername) || telegram.botUsername;
}

/**
 * Opens the messenger's sign-in in a window of its own. Resolves with nothing when that window is closed
 * without a sign-in, or was never allowed to open.
 */
export function askTelegram(bot: string): Promise<TelegramLogin | undefined> {
  const opener = window as { __onTelegramAuth?: (login: TelegramLogin) => void };
  return new Promise((resolve) => {
    const finish = (login?: TelegramLogin) => {
      clearInterval(polling);
      delete opener.__onTelegramAuth;
      resolve(login);
    };
    opener.__onTelegramAuth = finish;
    const page = new URL('assets/telegram-login.html', document.baseURI);
    page.searchParams.set('bot', bot);
    const left = screenX + (outerWidth - WIDTH) / 2;
    const top = screenY + (outerHeight - HEIGHT) / 2;
    const popup = open(page, 'TelegramLogin', `width=${WIDTH},height=${HEIGHT},left=${left},top=${top}`);
    const polling = setInterval(() => {
      if (!popup || popup.closed) finish();
    }, 500);
  });
}
