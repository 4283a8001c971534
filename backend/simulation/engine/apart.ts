import { Worker } from 'node:worker_threads';
import type { Job, Results } from './job.ts';

/** A reason that the owner of a run may read; any other failure is a fault of ours. */
export class RunError extends Error {}

export type Answer = { results: Results[] } | { reason: string };

/**
 * Computes a run in a thread of its own, so that the server goes on answering: its report, or those of a
 * search from the first to the best.
 */
export function computeApart(job: Job): Promise<Results[]> {
  return new Promise((resolve, reject) => {
    const thread = new Worker(new URL('thread.ts', import.meta.url), { workerData: job });
    thread.unref();
    thread.once('error', reject);
    thread.once('exit', () => reject(new Error('The thread ended without an answer')));
    thread.once('message', (answer: Answer) => {
      if ('results' in answer) resolve(answer.results);
      else reject(new RunError(answer.reason));
    });
  });
}
