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

/** The last pages that were drawn, each for all who ask for it within its lifetime, also while it is being drawn. */
export class PageStore<Page extends StoredPage> {
  /** The oldest first. */
  private readonly entries = new Map<string, Entry<Page>>();
  private size = 0;

  /** Keeps pages for so many ms, and as many as go into so many bytes. */
  constructor(
    private readonly lifetime: number,
    private readonly room: number,
    private readonly draw: (address: string) => Promise<Page>,
  ) {}

  async read(address: string): Promise<{ page: Page; until: number }> {
    this.forget((entry) => entry.until <= Date.now());
    const known = this.entries.get(address);
    if (known) return { page: await known.page, until: known.until };

    // What changes while the page is being drawn may be missing on it.
    const entry = { page: this.draw(address), size: 0, until: Date.now() + this.lifetime };
    this.entries.set(address, entry);
    const isKept = () => this.entries.get(address) === entry;
    try {
      const page = await entry.page;
      if (!page.isShared && isKept()) this.entries.delete(address);
      else if (isKept()) {
        this.size += entry.size = page.size;
        this.forget(() => this.size > this.room);
      }
      return { page, until: entry.until };
    } catch (error) {
      if (isKept()) this.entries.delete(address);
      throw error;
    }
  }

  /** Drops pages from the oldest on, as long as that is called for. */
  private forget(isDue: (entry: Entry<Page>) => boolean): void {
    for (const [address, entry] of this.entries) {
      if (!isDue(entry)) return;
      this.entries.delete(address);
      this.size -= entry.size;
    }
  }
}
