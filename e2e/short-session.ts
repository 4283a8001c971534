import type { AuthenticationService } from '@feathersjs/authentication';
import errors from '@feathersjs/errors';
import type { Page } from 'playwright-core';
import type { Context } from '../backend/core/backend.ts';
import type { System } from './testing.ts';

/**
 * Gives a browser a session of an hour, which pages take up with their next load. Once what comes back is called, it
 * has run out, as after a night. The page needs a `zone`.
 */
export async function giveShortSession(
  { backEnd }: System,
  page: Page,
  email: string,
): Promise<() => Promise<void>> {
  const { app, channels } = backEnd.backend;
  const { data } = await app.service('users').find({ query: { email } });
  const sessions = app.service('authentication') as unknown as AuthenticationService;
  const accessToken = await sessions.createAccessToken({}, { subject: data[0]._id, expiresIn: '1h' });
  await page.evaluate((token) => localStorage.setItem('accessToken', token), accessToken);
  const refuse = async ({ params, data }: Context, next: () => Promise<void>) => {
    const shown = params['authentication']?.accessToken ?? data?.accessToken;
    if (params.provider && shown === accessToken) throw new errors.NotAuthenticated('jwt expired');
    await next();
  };
  return async () => {
    app.hooks({ around: { all: [refuse] } });
    await page.clock.fastForward('02:00:00');
    channels.disconnect(data[0]._id, { token: accessToken });
  };
}
