import { parentPort, workerData } from 'node:worker_threads';
import type { Answer } from './apart.ts';
import { compute, type Job } from './job.ts';

/** The thread that `computeApart` starts. */
function answer(): Answer {
  try {
    return { results: [...compute(workerData as Job)] };
  } catch (error) {
    // Rules and indicators refuse with a RangeError what they can't work with.
    if (error instanceof RangeError) return { reason: error.message };
    throw error;
  }
}

parentPort!.postMessage(answer());
