import { parentPort, workerData } from 'node:worker_threads';
import type { Answer } from './apart.ts';
import { readHistory, type History, type HistoryRequest } from './history.ts';
import { compute, type Job } from './job.ts';

// The thread that `computeAllApart` starts.
const histories = new Map<string, History>();

function readOnce(request: HistoryRequest): History {
  const key = JSON.stringify(request);
  const history = histories.get(key) ?? readHistory(request);
  histories.set(key, history);
  return history;
}

function answer(job: Job): Answer {
  try {
    return { results: [...compute(job, readOnce)] };
  } catch (error) {
    // Rules and indicators refuse with a RangeError what they can't work with.
    if (error instanceof RangeError) return { reason: error.message };
    throw error;
  }
}

parentPort!.postMessage((workerData as Job[]).map(answer));
