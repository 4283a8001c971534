import type { NextFunction } from '@feathersjs/feathers';
import { blankValues, NO_TEMPLATE, type Strategy } from '../../src/records/strategy.ts';
import type { Backend, Context } from '../core/backend.ts';
import { randomId } from '../core/ids.ts';
import { refuse } from '../core/reading.ts';
import type { Records } from '../core/records.ts';
import { only, type Account, type Call, type Data } from '../core/rights.ts';
import { INDICATORS } from '../world/indicators.ts';
import { strategyAssistant } from './assistant.ts';
import type { StoredTemplate } from './catalogue.ts';
import { strategyHistory } from './history.ts';
import { embedded, liveSummary } from './live.ts';
import { readEdits } from './reading.ts';
import { seedHistory, seedStrategies } from './seed.ts';
import { strategyTemplates, takeOver } from './templates.ts';

export { strategyAction } from './actions.ts';
export { seedTemplates, trailingOf, valuesOf, when, type StrategyPlan } from './catalogue.ts';
export { changesBetween } from './changes.ts';
export { indicatorsIn, planText, rulesText, titleOf } from './rules.ts';

/** What is kept of a strategy; who trades with it is looked up for each answer. */
export type StoredStrategy = Omit<Strategy, 'traders' | 'connected'> & { userId: string };

declare module '../core/records.ts' {
  interface Records {
    strategies: StoredStrategy;
  }
}

/**
 * Trading recipes, what they start from, and how they have changed. The server's own code makes a complete
 * one with `create({ userId, name, templateId })`, or with rules of its own and `configured: true`.
 */
export function strategies(backend: Backend): void {
  // The public pages list them too, and nobody wants them page by page.
  backend.answer('strategies/indicators', 'visitors', () => INDICATORS);
  const templates = strategyTemplates(backend);

  const kept = backend.collection('strategies', {
    readers: 'owner',
    writes: { create: 'accounts', patch: 'accounts', remove: 'accounts' },
    inTurn: true,
    newId: randomId,
    whole: true,
    accept: acceptStrategy,
    present: useOf,
  });
  const history = strategyHistory(backend);
  kept.fill(() => seedStrategies([...backend.records('users').all()], [...templates.all()]).map(completed));
  history.revisions.fill(() => seedHistory([...kept.all()]));

  kept.hooks({
    before: { create: [(context: Context) => void (context.data = completed(context.data))] },
    around: { patch: [recordChanges] },
  });
  strategyAssistant(backend);

  /** An account's traders by their strategies: lists ask for thousands of these at once. */
  let known = {
    userId: '',
    version: 0,
    uses: new Map<string | undefined, { trader: Records['traders'] }[]>(),
  };

  function acceptStrategy(sent: Data, { account, method, current }: Call<StoredStrategy>): Data {
    // Every save of the form names the template again; only another one is a choice.
    const { templateId } = sent;
    const template =
      templateId && templateId !== current?.templateId ? offered(String(templateId), account) : undefined;
    if (method === 'patch' && !template) return readEdits(sent, current ?? blankValues());
    // Whoever chooses a template wants its values, not those of the form that was open before.
    return { ...readEdits(only('name')(sent), blankValues()), ...(template && takeOver(template)) };
  }

  function offered(templateId: string, account: Account | undefined): StoredTemplate {
    const template = templates.one(templateId);
    if (template?.public || (template && account?.role === 'admin')) return template;
    refuse('This template is not offered any more. Please choose another one.');
  }

  /** With all that a strategy has, whoever makes it. */
  function completed(data: Partial<StoredStrategy>): Partial<StoredStrategy> {
    const template = templates.one(data.templateId);
    return {
      name: 'New Strategy',
      templateId: data.configured ? NO_TEMPLATE : '',
      configured: false,
      ...blankValues(),
      ...(template && takeOver(template)),
      // Runs read the rules themselves: there is no generated program.
      file: { uri: '' },
      code: '',
      last: {},
      ...data,
    };
  }

  /** The server's own changes, such as new figures, are none of the strategy's. */
  async function recordChanges(context: Context, next: NextFunction): Promise<void> {
    if (!context.params.provider) return next();
    if (context.id === null) refuse('Strategies are changed one at a time');
    const before = kept.one(context.id as string);
    await next();
    const after: StoredStrategy = context.result;
    const template = before!.templateId === after.templateId ? undefined : templates.one(after.templateId);
    await history.record(before!, after, template?.name);
  }

  /** The user's traders that follow a strategy, or have done so. */
  function tradersWith({ _id, userId }: StoredStrategy): Records['traders'][] {
    const all = backend.records('traders');
    if (known.userId !== userId || known.version !== all.version) {
      const uses = [...all.all(userId)].flatMap((trader) => {
        const ids = [trader.strategyId, ...(trader.results ?? []).map(({ strategyId }) => strategyId)];
        return [...new Set(ids)].map((id) => ({ id, trader }));
      });
      known = { userId, version: all.version, uses: Map.groupBy(uses, ({ id }) => id) };
    }
    return (known.uses.get(_id) ?? []).map(({ trader }) => trader);
  }

  function useOf(strategy: StoredStrategy): Pick<Strategy, 'traders' | 'connected' | 'last'> {
    const own = tradersWith(strategy);
    const traders = own.filter(({ strategyId }) => strategyId === strategy._id);
    const live = liveSummary(strategy._id, own);
    return {
      connected: traders.some(({ running }) => running),
      traders: traders.map((trader) => ({
        ...embedded(trader, backend.records('exchanges').one(trader.exchangeId)),
        paused: !!backend.records('traders/pods').one(trader._id)?.paused,
      })),
      last: { ...strategy.last, ...(live && { trader: live }) },
    };
  }
}
