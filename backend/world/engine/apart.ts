import { Worker } from 'node:worker_threads';
import { MINUTE } from '../../../src/records/time.ts';
import type { GoneOn, Job, Results, Stretch } from './job.ts';

/** A reason that the owner of a run may read; any other failure is a fault of ours. */
export class RunError extends Error {}

/** The reports of a run, from the first to the best, or what a bot has traded; or why there is nothing. */
export type Answer<T = Results> = { results: T[] } | { reason: string };

/** Even a search over years of short candles takes less, on a busy machine too. */
const LIMITS = { milliseconds: 5 * MINUTE, megabytes: 1000 };

/** How often a thread's owner is asked whether it is still wanted, in milliseconds. */
const LOOK = 500;

/**
 * Computes runs, or stretches of several bots, in a thread of their own, so that the server goes on answering; they share
 * the candles that they have in common. The thread ends early once nobody wants its answer any more. After `enough`
 * milliseconds it begins no other one: then the last ones have no answer.
 */
export function computeAllApart<J extends Job | Stretch>(
  jobs: J[],
  isWanted = () => true,
  enough = Infinity,
): Promise<Answer<J extends Stretch ? GoneOn : Results>[]> {
  return new Promise((resolve, reject) => {
    const thread = new Worker(new URL('thread.ts', import.meta.url), {
      workerData: { jobs, enough },
      resourceLimits: { maxOldGenerationSizeMb: LIMITS.megabytes },
    });
    thread.unref();
    const tooLong = setTimeout(() => {
      reject(new RunError('This run took too long. Please choose a shorter time range or fewer trades.'));
      void thread.terminate();
    }, LIMITS.milliseconds).unref();
    const looking = setInterval(() => {
      if (isWanted()) return;
      reject(new RunError('This was stopped'));
      void thread.terminate();
    }, LOOK).unref();
    // While developing, Node tells over the same port which files the thread has read.
    thread.on('message', (answer) => Array.isArray(answer) && resolve(answer));
    thread.once('error', reject);
    thread.once('exit', () => {
      clearTimeout(tooLong);
      clearInterval(looking);
      reject(new Error('The thread ended without an answer'));
    });
  });
}
