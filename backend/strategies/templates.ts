import type { StrategyValues } from '../../src/records/strategy.ts';
import type { Backend, Context, KeptService } from '../core/backend.ts';
import { nameOf } from '../core/reading.ts';
import { only } from '../core/rights.ts';
import { seedTemplates, type StoredTemplate } from './catalogue.ts';
import type { StoredStrategy } from './strategies.ts';

const CONSOLE_PAGE = 100;

declare module '../core/records.ts' {
  interface Records {
    'strategies/templates': StoredTemplate;
  }
}

/** What strategies start from. Staff edits how templates are presented, and whether they are offered. */
export function strategyTemplates(backend: Backend): KeptService<StoredTemplate> {
  const templates = backend.collection('strategies/templates', {
    readers: 'accounts',
    writes: { patch: 'staff', remove: 'staff' },
    accept: (sent) => {
      if ('name' in sent) nameOf(sent['name'], 'A template');
      return only('name', 'description', 'type', 'public', 'source')(sent);
    },
    sees: ({ public: isOffered }, account) => Boolean(isOffered) || account?.role === 'admin',
    hidden: ['values'],
    present: ({ values }) => ({ values: shown(values) }),
  });
  templates.fill(seedTemplates);

  templates.hooks({
    before: {
      // Where staff choose a template themselves, they are offered what all others are.
      find: [
        async ({ params }: Context) => {
          const { provider, query } = params;
          if (provider && !(query?.$limit >= CONSOLE_PAGE)) params.query = { ...query, public: true };
        },
      ],
    },
  });
  return templates;
}

/** The rules stay here until somebody chooses the template. */
function shown({ interval, stoploss, timeinforce, indicators }: StrategyValues): object {
  const used = indicators.map(({ _id, alias, name }) => ({ _id, alias, name }));
  return { interval, stoploss, timeinforce, indicators: used };
}

/** What a strategy gets from its template. */
export function takeOver({ _id, values }: StoredTemplate): Partial<StoredStrategy> {
  return { ...values, templateId: _id, configured: true };
}
