/*
 * Takes questions about a strategy and answers each with one fixed text, sent in pieces. A
 * question is checked and stored first; its created event then schedules one record per word in
 * the stream collection. Those records carry the asker's id, the strategy and the scope, which tie
 * them to their question.
 */
import errors from '@feathersjs/errors';
import type { Backend } from '../core/backend.ts';
import type { Stored } from '../core/collection.ts';
import { refuse, textOf } from '../core/reading.ts';

interface Question extends Stored {
  strategyId: string;
  prompt: string;
  scope: string;
}

interface Piece extends Stored {
  strategyId: string;
  scope: string;
  stream: string;
}

const SCOPES = ['indicators', 'buywhen', 'sellwhen'];
const ANSWER =
  'There is no language model behind this back end. As a start: pick one indicator for the trend and one for the moment, and let a backtest judge the rules.';
const PAUSE = 120;
const LONGEST_QUESTION = 5000;

declare module '../core/records.ts' {
  interface Records {
    'strategies/ai': Question;
    'strategies/ai/stream': Piece;
    'strategies/generate': Stored;
  }
}

/** Questions about a strategy. The answer is always the same, and comes word by word as a real one would. */
export function strategyAssistant(backend: Backend): void {
  const questions = backend.collection('strategies/ai', {
    readers: 'owner',
    writes: { create: 'accounts' },
    // The lookup includes the account's id, so a question about somebody else's strategy ends as
    // not found. Only the three returned fields go on from here.
    accept: ({ strategyId, prompt, scope }, { account }) => {
      if (!backend.records('strategies').one(String(strategyId), account!._id))
        throw new errors.NotFound('There is no such strategy');
      if (!SCOPES.includes(String(scope))) refuse(`Ask about ${SCOPES.join(', ')}`);
      const question = textOf(prompt, { missing: 'Please ask a question', most: LONGEST_QUESTION });
      return { strategyId, prompt: question, scope };
    },
  });
  const stream = backend.collection('strategies/ai/stream', { readers: 'owner' });
  // Nothing is generated here; the path answers with an empty page.
  backend.collection('strategies/generate', { readers: 'owner' });

  questions.on('created', ({ userId, strategyId, scope }: Question) => {
    // Splitting behind each space keeps the space with its word, so the pieces joined in order
    // give the exact text.
    ANSWER.split(/(?<= )/).forEach((piece, place) => {
      // The delay grows with the place, 120 for the first piece and 240 for the second, which
      // keeps them in order.
      backend.clock.after(PAUSE * (place + 1), () => {
        void stream.create({ userId: userId!, strategyId, scope, stream: piece });
      });
    });
  });
}
