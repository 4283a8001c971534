import { isIP } from 'node:net';
import {
  AuthenticationBaseStrategy,
  AuthenticationService,
  JWTStrategy,
  type AuthenticationParams,
  type AuthenticationRequest,
  type AuthenticationResult,
} from '@feathersjs/authentication';
import errors from '@feathersjs/errors';
import { setDispatch } from '@feathersjs/schema';
import type { Backend, Context } from '../core/backend.ts';
import { addressOf } from '../core/calls.ts';
import type { Collection, Stored } from '../core/collection.ts';
import { escapeMarkup } from '../core/markup.ts';
import { PasswordCheck } from '../core/passwords.ts';
import type { Account, Data, GuardedParams } from '../core/rights.ts';
import { byAddress } from './users.ts';

interface Login extends Stored {
  strategy: string;
  ip: string;
}

const DAY = 24 * 60 * 60 * 1000;

declare module '../core/records.ts' {
  interface Records {
    'users/access': Login;
  }
}

/** Signing in by password, by token, and through a page that stands in for Google's. */
export function sessions(backend: Backend): void {
  const { app, settings } = backend;
  const users = backend.records('users');
  const logins = backend.collection('users/access', { readers: 'owner', staff: true, parent: 'userId' });

  app.set('authentication', {
    secret: backend.secret('tokens'),
    entity: 'user',
    service: 'users',
    entityId: '_id',
    authStrategies: ['jwt', 'local'],
    parseStrategies: ['key', 'jwt'],
    jwtOptions: { algorithm: 'HS256', audience: 'zentaro', issuer: 'zentaro', expiresIn: '30d' },
  });
  users.on('patched', (account: Account) => backend.audience.follow(account));

  const authentication = new Sessions(app);
  authentication.register('jwt', new TokenStrategy());
  authentication.register('local', new PasswordStrategy(users));
  app.use('authentication', authentication);
  app.service('authentication').hooks({
    before: {
      remove: [
        ({ params }: Context) => {
          if (!params['authentication']) throw new errors.NotAuthenticated('Nobody is signed in here');
        },
      ],
      create: [
        ({ data, params }: Context) => {
          // Without "Remember me" the session ends with the day.
          if (data.strategy === 'local' && data.rememberMe === false)
            params['jwtOptions'] = { expiresIn: '12h' };
        },
      ],
    },
    after: {
      all: [
        // The account itself is read at `users`, which knows what to leave out.
        ({ result }: Context) => void setDispatch(result, { accessToken: result.accessToken }),
      ],
      create: [
        async ({ data, params, result }: Context) => {
          if (data.strategy !== 'jwt') await recordLogin(result.user, data.strategy, params.headers);
        },
      ],
    },
  });

  async function recordLogin(user: Account, strategy: string, headers: Data = {}): Promise<void> {
    const oldest = new Date(Date.now() - 30 * DAY).toISOString();
    await logins.remove(null, { scope: user._id, query: { createdAt: { $lt: oldest } } });
    const seen = addressOf(headers);
    const ip = isIP(seen) ? seen : '127.0.0.1';
    await logins.create({ userId: user._id, strategy, ip });
  }

  // ---- Google: a page to choose one of the demo accounts from ----

  app.use(async (context, next) => {
    const { path, query } = context.request;
    if (!path.startsWith('/oauth/google')) return next();
    const landing = path.endsWith('/start') ? '/home#access_token=' : '/google-oauth-callback?access_token=';
    const account = [...users.all()].find(({ _id, demo }) => demo && _id === query['account']);
    if (!account) {
      context.type = 'html';
      context.body = accountChooser([...users.all()].filter(({ demo }) => demo));
      return;
    }
    await recordLogin(account, 'google', context.request.headers);
    const token = await authentication.createTokenFor(account);
    context.redirect(`${settings.site}${landing}${token}`);
  });
}

export class Sessions extends AuthenticationService {
  /** A token holds as long as the password with which it was asked for. */
  override async getPayload({ user }: AuthenticationResult): Promise<object> {
    return { passwordSetAt: (user as Account).passwordChanges?.at(-1) };
  }

  async createTokenFor(user: Account, options: object = {}): Promise<string> {
    return this.createAccessToken(await this.getPayload({ user }), { subject: user._id, ...options });
  }

  /** Lets the session that has changed the password go on, until it would have ended anyway. */
  async renew(user: Account, { authentication, connection }: GuardedParams): Promise<string> {
    const expiresIn = authentication!.payload!.exp - Math.floor(Date.now() / 1000);
    const accessToken = await this.createTokenFor(user, { expiresIn });
    if (connection) await this.handleConnection('login', connection, { accessToken, user });
    return accessToken;
  }
}

class TokenStrategy extends JWTStrategy {
  override async authenticate(request: AuthenticationRequest, params: AuthenticationParams) {
    const result = await super.authenticate(request, params);
    const { passwordChanges } = (result as unknown as { user: Account }).user;
    if (result.authentication.payload.passwordSetAt !== passwordChanges?.at(-1))
      throw new errors.NotAuthenticated('The password has changed. Please sign in again.');
    return result;
  }

  override async getEntity(id: string): Promise<Account> {
    const account = (this.entityService as unknown as Collection<Account>).one(id);
    if (!account || account['blocked'])
      throw new errors.NotAuthenticated('This account is not open any more');
    return account;
  }
}

class PasswordStrategy extends AuthenticationBaseStrategy {
  private readonly users: Collection<Account>;
  private readonly passwords = new PasswordCheck();

  constructor(users: Collection<Account>) {
    super();
    this.users = users;
  }

  async authenticate({ email, password }: AuthenticationRequest): Promise<object> {
    const address = typeof email === 'string' ? email.trim().toLowerCase() : '';
    const hash = byAddress(this.users, address)?.password;
    const isRight = await this.passwords.passes(address, password, hash);
    const user = byAddress(this.users, address);
    // The password may have been changed while it was checked.
    if (!isRight || !user || user.password !== hash) {
      throw new errors.NotAuthenticated('Wrong email address or password');
    }
    if (user['blocked'])
      throw new errors.NotAuthenticated('This account is blocked. Please contact support.');
    if (!user['isVerified']) {
      throw new errors.NotAuthenticated('Please confirm your email address first: we have sent you a link.');
    }
    return { authentication: { strategy: this.name }, user };
  }
}

function accountChooser(accounts: Account[]): string {
  const links = accounts.map(
    ({ _id, name, email }) =>
      `<a href="?account=${_id}"><b>${escapeMarkup(String(name))}</b><br>${escapeMarkup(String(email))}</a>`,
  );
  return `<!doctype html><html lang="en"><meta charset="utf-8"><meta name="viewport" content="width=device-width">
<title>Choose an account</title>
<style>
  :root { color-scheme: light dark; font: 16px/1.5 system-ui }
  body { max-width: 24rem; margin: 15vh auto; padding: 1rem }
  a { display: block; margin: .75rem 0; padding: .75rem 1rem; border: 1px solid #8886; border-radius: 8px;
    color: inherit; text-decoration: none }
  a:hover { background: #8882 }
</style>
<h1>Choose an account</h1><p>This page stands in for the sign-in with Google.</p>${links.join('')}</html>`;
}
