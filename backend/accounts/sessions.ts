import { createHmac, randomBytes } from 'node:crypto';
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
import type { AccessRecord } from '../../src/records/access.ts';
import { DAY } from '../../src/records/time.ts';
import type { Backend, Context } from '../core/backend.ts';
import { addressOf } from '../core/limits/concurrency-limit.ts';
import { Collection, type Stored } from '../core/collection.ts';
import { PasswordCheck } from '../core/passwords.ts';
import type { Account, Data, GuardedParams } from '../core/rights.ts';
import { byAddress, readAddress } from './addresses.ts';

/** A session that was ended before its token runs out. */
interface EndedSession extends Stored {
  /** Seconds since 1970. */
  exp: number;
}

const MOST_MARKS = 20;
/** So long a sign-in can be looked up. */
const MEMORY = 30 * DAY;
/** Programs can sign in many times each second. */
const MOST_LOGINS = 1000;

declare module '../core/records.ts' {
  interface Records {
    'users/access': AccessRecord;
  }
}

type Tell = (account: Account) => Promise<void>;

/** Signing in by password and by token. */
export function sessions(backend: Backend, sendConfirmation: Tell): void {
  const { app } = backend;
  const users = backend.records('users');
  const logins = backend.collection('users/access', {
    readers: 'owner',
    staff: true,
    parent: 'userId',
    sees: ({ createdAt }) => Date.now() - Date.parse(createdAt) < MEMORY,
  });

  app.set('authentication', {
    secret: backend.store.secret('tokens'),
    entity: 'user',
    service: 'users',
    entityId: '_id',
    authStrategies: ['jwt', 'local'],
    parseStrategies: ['key', 'jwt'],
    jwtOptions: { algorithm: 'HS256', audience: 'zentaro', issuer: 'zentaro', expiresIn: '30d' },
  });
  users.on('patched', (account: Account) => backend.channels.follow(account));

  const ended = new Collection<EndedSession>('users/ended-sessions', backend.store, {});
  const authentication = new Sessions(app);
  authentication.register('jwt', new TokenStrategy(ended));
  const passwords = new PasswordCheck();
  for (const way of ['local', 'google'])
    authentication.register(way, new PasswordStrategy(users, sendConfirmation, passwords));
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
        ({ result: { accessToken, browser }, result }: Context) =>
          void setDispatch(result, { accessToken, browser }),
      ],
      remove: [
        async ({ params, result }: Context) => {
          const { jti: _id, exp } = result.authentication.payload;
          await ended.remove(null, { query: { exp: { $lt: Date.now() / 1000 } } });
          await ended.create({ _id, exp });
          // Other tabs would go on hearing what the account does, and so would whoever has copied the token.
          const { accessToken: token, user } = result;
          backend.channels.disconnect(user._id, { token, kept: (params as GuardedParams).connection });
        },
      ],
      create: [
        async ({ data, params, result }: Context) => {
          if (data.strategy !== 'jwt') await recordLogin(result.user, data.strategy, params.headers);
        },
      ],
    },
  });

  async function recordLogin(user: Account, strategy: string, headers: Data = {}): Promise<void> {
    const oldest = new Date(Date.now() - MEMORY).toISOString();
    const kept = [...logins.all(user._id)];
    for (const [index, { _id, createdAt }] of kept.entries())
      if (createdAt < oldest || index <= kept.length - MOST_LOGINS) await logins.remove(_id);
    const seen = addressOf(headers);
    const ip = isIP(seen) ? seen : '127.0.0.1';
    await logins.create({ userId: user._id, strategy, ip });
  }
}

export class Sessions extends AuthenticationService {
  /** A token holds as long as the password with which it was asked for. */
  override async getPayload({ user }: AuthenticationResult): Promise<object> {
    return { passwordSetAt: (user as Account).passwordChanges?.at(-1) };
  }

  /**
   * What a browser keeps that knows the account's password, or has confirmed its address, for its next sign-in. Whoever
   * guesses at that password makes others wait who try one, but not such a browser. The mark opens nothing, and ends with
   * the password.
   */
  markBrowser({ password }: Account, id = randomBytes(12).toString('hex')): string {
    const proof = createHmac('sha256', this.configuration.secret).update(`browser ${id} ${password}`);
    return `${id}.${proof.digest('hex')}`;
  }

  /** The one of a browser's marks that is of this account. */
  markOf(account: Account, marks: unknown): string | undefined {
    const texts = [marks]
      .flat()
      .slice(0, MOST_MARKS)
      .filter((mark) => typeof mark === 'string');
    return texts.find((mark) => mark === this.markBrowser(account, idOf(mark)));
  }

  /** Lets the session that has changed the password go on, until it would have ended anyway. */
  async renew(user: Account, { authentication, connection }: GuardedParams): Promise<string> {
    const expiresIn = authentication!.payload!.exp - Math.floor(Date.now() / 1000);
    const payload = await this.getPayload({ user });
    const accessToken = await this.createAccessToken(payload, { subject: user._id, expiresIn });
    if (connection) await this.handleConnection('login', connection, { accessToken, user });
    return accessToken;
  }
}

class TokenStrategy extends JWTStrategy {
  private readonly ended: Collection<EndedSession>;

  constructor(ended: Collection<EndedSession>) {
    super();
    this.ended = ended;
  }

  override async authenticate(request: AuthenticationRequest, params: AuthenticationParams) {
    const result = await super.authenticate(request, params);
    const { passwordChanges } = (result as unknown as { user: Account }).user;
    const { jti, passwordSetAt } = result.authentication.payload;
    if (this.ended.one(jti)) throw new errors.NotAuthenticated('This session has ended');
    if (passwordSetAt !== passwordChanges?.at(-1))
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
  private readonly sendConfirmation: Tell;
  private readonly passwords: PasswordCheck;

  constructor(users: Collection<Account>, sendConfirmation: Tell, passwords: PasswordCheck) {
    super();
    this.users = users;
    this.sendConfirmation = sendConfirmation;
    this.passwords = passwords;
  }

  async authenticate({ email, password, browsers }: AuthenticationRequest): Promise<object> {
    const sessions = this.authentication as Sessions;
    const address = readAddress(email);
    const account = byAddress(this.users, address);
    const hash = account?.password;
    const mark = account && sessions.markOf(account, browsers);
    const isRight = await this.passwords.passes(mark ?? address, password, hash);
    const user = byAddress(this.users, address);
    // The password may have been changed while it was checked.
    if (!isRight || !user || user.password !== hash) {
      throw new errors.NotAuthenticated('Wrong email address or password');
    }
    if (user['blocked'])
      throw new errors.NotAuthenticated('This account is blocked. Please contact support.');
    if (!user['isVerified']) {
      await this.sendConfirmation(user);
      throw new errors.NotAuthenticated('Please confirm your email address first: we have sent you a link.');
    }
    if (mark && idOf(mark) === user.confirmedIn) await this.users.patch(user._id, { confirmedIn: undefined });
    return { authentication: { strategy: this.name }, user, browser: mark ?? sessions.markBrowser(user) };
  }
}

/** A browser's own part of its mark. */
export function idOf(mark: string): string {
  return mark.split('.')[0]!;
}
