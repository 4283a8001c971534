import { randomBytes } from 'node:crypto';
import {
  chmodSync,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  statfsSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import { dirname, join, resolve } from 'node:path';
import { DatabaseSync, type StatementSync } from 'node:sqlite';

/** The data can't be read or kept, for a reason that lies outside of the program: a damaged file, or a full disk. */
export class DataError extends Error {}

/** What SQLite calls a file that somebody else has locked. */
const BUSY = 5;
/** In bytes: what SQLite needs to begin. */
const LEAST_ROOM = 100_000;
/** Ends the name of each file that holds a secret. */
const KEY = '.key';

/**
 * One file that holds every record as JSON under its path and id. A write is on its way to the disk
 * when the call returns, so what was acknowledged survives a killed process.
 *
 * A backup is a copy of the whole folder, made while nothing runs, and takes the whole folder's place again: the data
 * file can't be read beside the `-wal` of another one.
 */
export class Store {
  private readonly file: string;
  private readonly lock: DatabaseSync | undefined;
  private readonly database: DatabaseSync;
  private readonly saving: StatementSync;
  private readonly dropping: StatementSync;
  private readonly undoing: (() => void)[] = [];

  /** `:memory:` as folder keeps nothing. */
  constructor(folder: string) {
    this.file = folder === ':memory:' ? folder : resolve(folder, 'zentaro.sqlite');
    if (folder !== ':memory:') this.lock = this.attempt(() => lock(dirname(this.file)));
    this.database = this.attempt(() => open(this.file));
    this.saving = this.database.prepare('INSERT OR REPLACE INTO records VALUES (?, ?, ?)');
    this.dropping = this.database.prepare('DELETE FROM records WHERE path = ? AND id = ?');
  }

  /** A random text that stays the same as long as the data does. */
  secret(name: string): string {
    const secret = randomBytes(32).toString('hex');
    if (this.file === ':memory:') return secret;
    const file = join(dirname(this.file), name + KEY);
    return this.attempt(() => {
      const known = existsSync(file) && readFileSync(file, 'utf8');
      if (known) return known;
      // Whole or not there at all, also where the disk is full.
      writeFileSync(`${file}.new`, secret, { mode: 0o600, flush: true });
      renameSync(`${file}.new`, file);
      return secret;
    });
  }

  *load<T>(path: string): Iterable<T> {
    try {
      const rows = this.database.prepare('SELECT id, data FROM records WHERE path = ? ORDER BY id');
      for (const row of rows.iterate(path)) yield parse(path, row) as T;
    } catch (error) {
      this.fail(error as Error);
    }
  }

  save(path: string, id: string, record: object): void {
    const text = JSON.stringify(record);
    this.attempt(() => this.saving.run(path, id, text));
  }

  drop(path: string, id: string): void {
    this.attempt(() => this.dropping.run(path, id));
  }

  /** Many writes at once: all of them are kept, or none. */
  together<T>(write: () => T): T {
    if (this.database.isTransaction) return write(); // part of something larger
    this.database.exec('BEGIN');
    try {
      const result = write();
      this.attempt(() => this.database.exec('COMMIT'));
      this.undoing.length = 0;
      return result;
    } catch (error) {
      for (const undo of this.undoing.splice(0).reverse()) undo();
      if (this.database.isTransaction) this.database.exec('ROLLBACK'); // a full disk has ended it already
      throw error;
    }
  }

  /** Takes back what has followed from a write, should that be lost with the others that belong to it. */
  onceLost(undo: () => void): void {
    if (this.database.isTransaction) this.undoing.push(undo);
  }

  close(): void {
    this.database.close();
    this.lock?.close();
  }

  private attempt<T>(use: () => T): T {
    try {
      return use();
    } catch (error) {
      return this.fail(error as Error);
    }
  }

  private fail({ message }: Error): never {
    throw new DataError(`The data file ${this.file} can't be used: ${message}${this.hintOn(message)}`);
  }

  private hintOn(message: string): string {
    const log = `${this.file}-wal`;
    if (message.includes('malformed') && sizeOf(log))
      return `. If it is a backup that was copied back, move ${log} away, which belongs to the file before it`;
    if (!message.includes('I/O error')) return '';
    const { bavail, bsize } = statfsSync(dirname(this.file));
    return bavail * bsize < LEAST_ROOM ? '. Its disk is full' : '';
  }
}

/**
 * Two servers on the same records would undo each other's changes. The system itself gives the lock back when its process
 * ends, however that happens.
 */
function lock(folder: string): DatabaseSync {
  mkdirSync(folder, { recursive: true, mode: 0o700 });
  const holder = join(folder, 'in-use.pid');
  // One that is about to end has a moment for it.
  const held = new DatabaseSync(join(folder, 'in-use.lock'), { timeout: 3000 });
  try {
    held.exec('PRAGMA journal_mode = MEMORY; BEGIN EXCLUSIVE');
  } catch (error) {
    held.close();
    if ((error as { errcode?: number }).errcode !== BUSY) throw error;
    const other = `another back end (process ${readFileSync(holder, 'utf8')}) is using it`;
    throw new Error(`${other}. End that one, or choose another folder: DATA_DIR=…`, { cause: error });
  }
  writeFileSync(holder, String(process.pid));
  return held;
}

function sizeOf(file: string): number | undefined {
  return statSync(file, { throwIfNoEntry: false })?.size;
}

/** An empty file would count as a new service, and nobody would hear that all records are lost. */
function refuseEmptied(file: string): void {
  const folder = dirname(file);
  const isOld = readdirSync(folder).some((name) => name.endsWith(KEY) && sizeOf(join(folder, name)));
  if (isOld && sizeOf(file) === 0)
    throw new Error(
      'it is empty, though it has held records. Copy a backup back, or delete it to begin anew',
    );
}

function open(file: string): DatabaseSync {
  if (file !== ':memory:') refuseEmptied(file);
  const database = new DatabaseSync(file);
  if (file !== ':memory:') chmodSync(file, 0o600); // what SQLite puts beside it follows
  // Trades are a little too long for the usual pages of 4 KB: each would take one more. Files keep the size that they have.
  database.exec(`
    PRAGMA page_size = 8192;
    PRAGMA journal_mode = WAL;
    PRAGMA synchronous = NORMAL;
    CREATE TABLE IF NOT EXISTS records (
      path TEXT NOT NULL, id TEXT NOT NULL, data TEXT NOT NULL, PRIMARY KEY (path, id)
    ) WITHOUT ROWID;
  `);
  return database;
}

/** A message of the parser's own would hold a part of the record. */
function parse(path: string, { id, data }: Record<string, unknown>): unknown {
  try {
    return JSON.parse(data as string);
  } catch {
    throw new Error(`the record ${String(id)} of ${path} is damaged`);
  }
}
