import { Service } from '@angular/core';
import type { StrategyDraft } from './strategy-draft';

/** The drafts of all strategies that were opened: whoever goes elsewhere and comes back finds what they had typed. */
@Service()
export class StrategyDrafts {
  private readonly drafts = new Map<string, StrategyDraft>();

  find(id: string): StrategyDraft | undefined {
    return this.drafts.get(id);
  }

  keep(id: string, draft: StrategyDraft): void {
    this.drafts.set(id, draft);
  }

  forget(id: string): void {
    this.drafts.delete(id);
  }
}
