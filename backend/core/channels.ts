import type { App } from './backend.ts';
import type { Keeping, Stored } from './collection.ts';
import type { Account, Connection, GuardedParams, Rules } from './rights.ts';

/** Decides who hears what is announced: all visitors, all accounts, or the owner of a record and staff. */
export class Channels {
  private readonly app: App;
  private readonly accounts = new WeakMap<Connection, Account>();

  constructor(app: App) {
    this.app = app;
    app.on('connection', (connection: Connection) => this.join(connection));
    app.on('login', (result, { connection }) => {
      if (connection) this.join(connection, (result as { user: Account }).user);
    });
    app.on('logout', (_result, { connection }) => {
      if (connection) this.join(connection);
    });
  }

  /** Those who hear of a change of the record. */
  of<T extends Stored>({ readers, staff, sees, owner = 'userId' }: Rules<T> & Keeping<T>, record: T) {
    const owned = () => [`account/${String(record[owner])}`, ...(staff ? ['staff'] : [])];
    const heard = this.app.channel(...(readers === 'owner' ? owned() : [readers]));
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
    app.channel('visitors').join(connection);
    this.accounts.delete(connection);
    if (!account) return;
    this.accounts.set(connection, account);
    app.channel('accounts', `account/${account._id}`).join(connection);
    if (account.role === 'admin') app.channel('staff').join(connection);
  }
}
