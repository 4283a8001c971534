import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { DatabaseSync, type StatementSync } from 'node:sqlite';

/**
 * One file that holds every record as JSON under its path and id. A write is on its way to the disk
 * when the call returns, so what was acknowledged survives a killed process.
 */
export class Store {
  private readonly database: DatabaseSync;
  private readonly saving: StatementSync;
  private readonly dropping: StatementSync;

  /** `:memory:` as folder keeps nothing. */
  constructor(folder: string) {
    if (folder !== ':memory:') mkdirSync(folder, { recursive: true, mode: 0o700 });
    this.database = new DatabaseSync(folder === ':memory:' ? folder : join(folder, 'zentaro.sqlite'));
    this.database.exec(`
      PRAGMA journal_mode = WAL;
      PRAGMA synchronous = NORMAL;
      CREATE TABLE IF NOT EXISTS records (
        path TEXT NOT NULL, id TEXT NOT NULL, data TEXT NOT NULL, PRIMARY KEY (path, id)
      ) WITHOUT ROWID;
    `);
    this.saving = this.database.prepare('INSERT OR REPLACE INTO records VALUES (?, ?, ?)');
    this.dropping = this.database.prepare('DELETE FROM records WHERE path = ? AND id = ?');
  }

  *load<T>(path: string): Iterable<T> {
    const rows = this.database.prepare('SELECT data FROM records WHERE path = ? ORDER BY id');
    for (const row of rows.iterate(path)) yield JSON.parse(row['data'] as string) as T;
  }

  save(path: string, id: string, record: object): void {
    this.saving.run(path, id, JSON.stringify(record));
  }

  drop(path: string, id: string): void {
    this.dropping.run(path, id);
  }

  /** Many writes at once: all of them are kept, or none. */
  together<T>(write: () => T): T {
    this.database.exec('BEGIN');
    try {
      const result = write();
      this.database.exec('COMMIT');
      return result;
    } catch (error) {
      this.database.exec('ROLLBACK');
      throw error;
    }
  }

  close(): void {
    this.database.close();
  }
}
