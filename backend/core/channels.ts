import errors from '@feathersjs/errors';
import type { App } from './backend.ts';
import type { Keeping, Stored } from './collection.ts';
import { networkOf } from './limits/concurrency-limit.ts';
import type { Account, Connection, Data, GuardedParams, Rules } from './rights.ts';

/** How many sockets an account may have: what it changes is packed anew for each. */
const MOST_OF_ACCOUNT = 100;
/** How many there are in all before it matters where those come from with which nobody has signed in. */
const MANY = 3000;

/** Decides who hears what is announced: all accounts, or the owner of a record and staff. */
export class Channels {
  private readonly app: App;
  private readonly accounts = new WeakMap<Connection, Account>();
  /** All open sockets, and where they come from. */
  private readonly open = new Map<Connection, string>();

  constructor(app: App) {
    this.app = app;
    app.on('connection', (connection: Connection) =>
      this.open.set(connection, networkOf(connection['headers'] as Data)),
    );
    app.on('disconnect', (connection: Connection) => this.open.delete(connection));
    app.on('login', (result, { connection }) => {
      if (!connection || !this.open.has(connection)) return; // it may have closed meanwhile
      const { user } = result as { user: Account };
      const own = this.connectionsOf(user._id);
      if (own.length >= MOST_OF_ACCOUNT && !own.includes(connection))
        throw new errors.TooManyRequests(
          'This account is open in too many windows. Please close some of them.',
        );
      this.join(connection, user);
    });
    app.on('logout', (_result, { connection }) => {
      if (connection) this.join(connection);
    });
  }

  /** Whether another socket may open: where there are thousands, whoever holds many without signing in gets no more. */
  admits(headers: Data): boolean {
    if (this.open.size < MANY) return true;
    const network = networkOf(headers);
    const own = [...this.open].filter(([one, from]) => from === network && !this.accounts.has(one));
    return own.length < MANY / 10;
  }

  /** Those who hear of a change of the record. */
  of<T extends Stored>({ readers, staff, sees, owner = 'userId' }: Rules<T> & Keeping<T>, record: T) {
    const owned = () => [`account/${String(record[owner])}`, ...(staff ? ['staff'] : [])];
    const all = readers === 'visitors' ? 'accounts' : readers; // pages of visitors are read anew when they are opened
    const heard = this.app.channel(...(readers === 'owner' ? owned() : [all]));
    return sees ? heard.filter((connection) => sees(record, this.accounts.get(connection))) : heard;
  }

  /** Lets the open sockets of an account hear what it may hear by now; those of a blocked one are closed. */
  follow(account: Account): void {
    if (account['blocked']) this.disconnect(account._id);
    for (const connection of this.connectionsOf(account._id)) this.join(connection, account);
  }

  /** Closes the sockets of an account, or those of one session alone, but for the one that shall go on. */
  disconnect(accountId: string, { kept, token }: { kept?: Connection; token?: string } = {}): void {
    for (const connection of this.connectionsOf(accountId)) {
      const { authentication } = connection as GuardedParams;
      if (connection === kept || (token && authentication?.accessToken !== token)) continue;
      this.join(connection);
      // The one that has brought this about still waits for its answer.
      setImmediate(() => this.app.emit('disconnect', connection));
    }
  }

  private connectionsOf(accountId: string): Connection[] {
    return [...this.app.channel(`account/${accountId}`).connections];
  }

  private join(connection: Connection, account?: Account): void {
    const { app } = this;
    if (app.channels.length) app.channel(app.channels).leave(connection);
    this.accounts.delete(connection);
    if (!account) return;
    this.accounts.set(connection, account);
    app.channel('accounts', `account/${account._id}`).join(connection);
    if (account.role === 'admin') app.channel('staff').join(connection);
  }
}
