/*
 * Serves a page under /oauth/google on which a visitor picks a demo account, then sends the
 * browser back to the site with an access token. A POST signs in through the authentication
 * service, with a password as any sign-in there; other methods just list the accounts. An account
 * that still has the first password gets a bare button, another one a field to type its password
 * in. A refused sign-in falls through to the same list, with the error's message above it.
 */
import type { FeathersError } from '@feathersjs/errors';
import type { Backend } from '../core/backend.ts';
import { escapeMarkup } from '../core/markup.ts';
import { isPassword } from '../core/passwords.ts';
import type { Account, Data } from '../core/rights.ts';
import { FIRST_PASSWORD } from './seed.ts';

/**
 * A page that stands in for Google's, to choose one of the demo accounts from. It signs in as anybody does, by password;
 * the one that everybody knows needs not be typed.
 */
export function google(backend: Backend): void {
  const { app, settings } = backend;
  const users = backend.records('users');
  /** By what is kept of a password, as comparing takes its time. */
  const known = new Map<string, boolean>();

  async function isPublic({ password = '' }: Account): Promise<boolean> {
    // The key is the stored hash, so a changed password is compared afresh. Accounts seeded
    // together share one hash and need one comparison.
    if (!known.has(password)) known.set(password, await isPassword(FIRST_PASSWORD, password));
    return known.get(password)!;
  }

  async function signIn({ account, password }: Data, headers: Data): Promise<string> {
    const chosen = users.where({ demo: true }).find(({ _id }) => _id === account);
    // Only demo accounts can be chosen. For one with the public password whatever was typed is
    // ignored; for the others it has to be right.
    const proof = chosen && (await isPublic(chosen)) ? FIRST_PASSWORD : password;
    const request = { strategy: 'google', email: chosen?.email, password: proof };
    // The configured strategies are jwt and local, so google has to be allowed for this one call.
    // The headers go along because the sign-in is recorded with the address they tell.
    const call = { provider: 'rest', headers, authStrategies: ['google'] };
    return (await app.service('authentication').create(request, call)).accessToken;
  }

  app.use(async (context, next) => {
    const { path, method, query, headers, body } = context.request;
    if (!path.startsWith('/oauth/google')) return next();
    let refusal: FeathersError | undefined;
    if (method === 'POST') {
      try {
        // The state shows the browser that the token answers its own question.
        const answer = {
          access_token: await signIn({ ...(body as Data) }, headers),
          state: String(query['state'] ?? ''),
        };
        // A path that ends with /start gets the token in the fragment, which browsers don't send
        // to a server. Any other gets it in the query:
        // /google-oauth-callback?access_token=…&state=abc.
        const landing = path.endsWith('/start') ? '/home#' : '/google-oauth-callback?';
        return context.redirect(`${settings.site}${landing}${new URLSearchParams(answer)}`);
      } catch (error) {
        refusal = error as FeathersError;
      }
    }
    const choices = users
      .where({ demo: true })
      .map(async (account) => choiceOf(account, !(await isPublic(account))));
    context.type = 'html';
    context.status = refusal?.code ?? 200;
    context.body = pageOf(await Promise.all(choices), refusal?.message);
  });
}

function choiceOf({ _id, name, email }: Account, asksPassword: boolean): string {
  const who = `<b>${escapeMarkup(String(name))}</b><br>${escapeMarkup(email)}`;
  const password =
    '<input type="password" name="password" placeholder="Password" autocomplete="current-password" required>';
  const entry = asksPassword
    ? `<label>${who}${password}</label><button>Sign in</button>`
    : `<button>${who}</button>`;
  // Without an action the form posts to the page's own address, so the state and the ending of the
  // path are still there when the answer is built.
  return `<form method="post"><input type="hidden" name="account" value="${_id}">${entry}</form>`;
}

function pageOf(choices: string[], refusal = ''): string {
  // The refusal is escaped here, while the choices are markup already and go in as they are.
  return `<!doctype html><html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>Choose an account</title>
<style>
  :root { color-scheme: light dark; font: 16px/1.5 system-ui }
  body { max-width: 24rem; margin: 15vh auto; padding: 1rem }
  form { margin: .75rem 0; border: 1px solid #8886; border-radius: 8px; overflow: hidden }
  label, button, input { display: block; box-sizing: border-box; width: 100%; padding: .75rem 1rem; font: inherit }
  input { margin-top: .5rem }
  button { border: 0; color: inherit; background: none; text-align: left; cursor: pointer }
  button:hover { background: #8882 }
  label + button { border-top: 1px solid #8886; text-align: center }
</style>
<h1>Choose an account</h1><p>This page stands in for the sign-in with Google.</p>
${refusal && `<p role="alert">${escapeMarkup(refusal)}</p>`}${choices.join('')}</html>`;
}
