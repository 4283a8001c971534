export interface StoredPage {
  /** In bytes. */
  size: number;
  /** Whether others may be sent the same; errors, for one, may be over for the next one. */
  isShared: boolean;
}

interface Entry<Page> {
  page: Promise<Page>;
  size: number;
  /** In ms since 1970: from then on it may be outdated. */
  until: number;
}

/** Drawing keeps the processor busy, and in between others want their stored pages. */
const AT_ONCE = 2;
const LONGEST_LINE = 100;

/** The last pages that were drawn, each for all who ask for it within its lifetime, also while it is being drawn. */
export class PageStore<Page extends StoredPage> {
  /** The oldest first. */
  private readonly entries = new Map<string, Entry<Page>>();
  private size = 0;
  private drawing = 0;
  private readonly line: (() => void)[] = [];

  /** Keeps pages for so many ms, and as many as go into so many bytes. */
  constructor(
    private readonly lifetime: number,
    private readonly room: number,
    private readonly draw: (address: string) => Promise<Page>,
  ) {}

  async read(address: string): Promise<{ page: Page; until: number }> {
    const known = this.entries.get(address);
    if (known && known.until > Date.now()) return { page: await known.page, until: known.until };

    // What changes while the page is being drawn may be missing on it.
    const page = this.drawInTurn(address, !!known?.size);
    const entry = { page, size: 0, until: Date.now() + this.lifetime };
    this.drop(address);
    this.entries.set(address, entry);
    const isKept = () => this.entries.get(address) === entry;
    try {
      const { isShared, size } = await page;
      if (!isShared && isKept()) this.drop(address);
      else if (isKept()) {
        this.size += entry.size = size;
        for (const oldest of this.entries.keys()) {
          if (this.size <= this.room) break;
          this.drop(oldest);
        }
      }
      return { page: await page, until: entry.until };
    } catch (error) {
      if (isKept()) this.drop(address);
      throw error;
    }
  }

  /** Pages that are there come before addresses that somebody may have made up, and that alone are refused. */
  private async drawInTurn(address: string, isKnown: boolean): Promise<Page> {
    if (this.drawing < AT_ONCE) this.drawing++;
    else {
      if (!isKnown && this.line.length >= LONGEST_LINE)
        throw Object.assign(new Error('Too many pages wait to be drawn'), { status: 503 });
      await new Promise<void>((resolve) => this.line[isKnown ? 'unshift' : 'push'](resolve));
    }
    try {
      return await this.draw(address);
    } finally {
      const next = this.line.shift();
      if (next) next();
      else this.drawing--;
    }
  }

  private drop(address: string): void {
    this.size -= this.entries.get(address)?.size ?? 0;
    this.entries.delete(address);
  }
}
