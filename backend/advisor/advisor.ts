/*
 * Takes questions from accounts, works on each in the background and keeps what is said on the way
 * as messages of that question. Creating a job starts work, which has studyFor prepare all steps
 * at once, then stores them one by one with a pause before each, and finally writes the status and
 * figures to the job. A job can be removed at any moment, so its record is looked up again before
 * it is written to.
 */
import errors from '@feathersjs/errors';
import type { Advisor, AdvisorFigures, AdvisorMessage } from '../../src/records/advisor.ts';
import { zoneOfAccount } from '../accounts/accounts.ts';
import type { Backend, Context } from '../core/backend.ts';
import type { Stored } from '../core/collection.ts';
import { textOf } from '../core/reading.ts';
import type { Data } from '../core/rights.ts';
import { tradersOf } from '../traders/traders.ts';
import { studyFor } from './study.ts';

type StoredAdvisor = Advisor & Stored & { userId: string };
type StoredMessage = AdvisorMessage & Stored & { userId: string; createdAt: string };

declare module '../core/records.ts' {
  interface Records {
    advisor: StoredAdvisor;
    'advisor/messages': StoredMessage;
  }
}

const LONGEST_QUESTION = 5000;
const PAUSE = 5000;
/** Of one account; each is worked on at once. */
const MOST_UNDER_WAY = 10;

/** Questions about the market and the account. There is no language model behind the answers, but the figures hold. */
export function advisor(backend: Backend): void {
  const jobs = backend.collection('advisor', {
    readers: 'owner',
    writes: { create: 'accounts', remove: 'accounts' },
    whole: true,
    newestFirst: true,
    // Only the query is taken over from what the client sends, and the status is set here. The
    // limit is checked against the account's own running jobs, so a tenth is still accepted and an
    // eleventh is not.
    accept: ({ query }: Data, { account }) => {
      const underWay = [...jobs.all(account!._id)].filter(({ status }) => status === 'running');
      if (underWay.length >= MOST_UNDER_WAY)
        throw new errors.TooManyRequests(
          `${MOST_UNDER_WAY} of your questions are still being worked on. Please wait for an answer.`,
        );
      const question = textOf(query, { missing: 'Please ask something', most: LONGEST_QUESTION });
      return { query: question.trim(), status: 'running' };
    },
    present: ({ createdAt }) => ({ created_at: createdAt }),
  });
  const messages = backend.collection('advisor/messages', {
    readers: 'owner',
    belongsTo: { path: 'advisor', by: 'advisorId' },
  });
  let latest = 0;

  // The work isn't awaited: the client gets its running job at once, and the messages follow.
  jobs.hooks({
    after: { create: [async ({ result }: Context) => void work(result as StoredAdvisor)] },
  });
  // What a restart of the server has broken off begins anew.
  for (const job of jobs.where({ status: 'running' })) {
    // Starting anew first removes the messages of the broken-off run, or the steps would be listed
    // twice.
    backend.interrupted.takeUp(job._id, {
      goOn: () => void forget(job).then(() => work(job)),
      giveUp: (message) => void breakOff(job, message),
    });
  }

  async function work(job: StoredAdvisor): Promise<void> {
    try {
      const study = studyFor(
        job.query,
        tradersOf(backend, job.userId),
        backend.settings.site,
        zoneOfAccount(backend, job.userId),
      );
      for (const step of study.steps) {
        await backend.clock.wait(PAUSE);
        // The owner may have removed the question during the pause; going on would store messages
        // that belong to nothing.
        if (!jobs.one(job._id)) return;
        await say(job, step);
      }
      // Counted from the creation of the job, so after a restart the time of the interruption is
      // included.
      const duration_seconds = (Date.now() - Date.parse(job.createdAt!)) / 1000;
      await finish(job, 'succeeded', { ...study.figures, duration_seconds });
    } catch (error) {
      backend.settings.log(`The advisor could not answer ${job._id}: ${String(error)}`);
      await breakOff(job, 'The research was broken off by a fault of the service. Please ask again.');
    }
  }

  // Says the reason as a message and also keeps it in the results, where it takes the place of the
  // figures.
  async function breakOff(job: StoredAdvisor, message: string): Promise<void> {
    if (jobs.one(job._id)) await say(job, { type: 'research_log', message, data: { output: message } });
    await finish(job, 'failed', { message });
  }

  async function finish({ _id }: StoredAdvisor, status: string, results: AdvisorFigures): Promise<void> {
    if (jobs.one(_id)) await jobs.patch(_id, { status, results });
  }

  async function say(
    { _id: advisorId, userId }: StoredAdvisor,
    step: Pick<AdvisorMessage, 'type' | 'message' | 'data'>,
  ): Promise<void> {
    // Shared by all jobs and strictly rising: if the last message has 1000 and the clock still
    // shows 1000, the next one gets 1001. Two steps within a millisecond thus keep their order.
    latest = Math.max(latest + 1, Date.now()); // lists are sorted by time
    await messages.create({ userId, advisorId, ...step, createdAt: new Date(latest).toISOString() });
  }

  async function forget({ _id, userId }: StoredAdvisor): Promise<void> {
    await messages.remove(null, { query: { advisorId: _id }, scope: userId });
  }
}
