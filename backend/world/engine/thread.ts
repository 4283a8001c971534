import { parentPort, workerData } from 'node:worker_threads';
import type { Candles } from '../indicators/series.ts';
import type { Answer } from './apart.ts';
import { readCandles, type Reader } from './history.ts';
import { compute, goOn, type GoneOn, type Job, type Results, type Stretch } from './job.ts';

// The thread that `computeAllApart` starts.
const known = new Map<string, Candles>();

const readOnce: Reader = (...range) => {
  const key = range.join();
  const candles = known.get(key) ?? readCandles(...range);
  known.set(key, candles);
  return candles;
};

function answer(job: Job | Stretch): Answer<Results | GoneOn> {
  try {
    return { results: 'standing' in job ? [goOn(job, readOnce)] : [...compute(job, readOnce)] };
  } catch (error) {
    // Rules and indicators refuse with a RangeError what they can't work with.
    if (error instanceof RangeError) return { reason: error.message };
    // Whatever is wrong with one bot, the others go on trading.
    if ('standing' in job) return { reason: (error as Error).stack ?? String(error) };
    throw error;
  }
}

const { jobs, enough } = workerData as { jobs: (Job | Stretch)[]; enough: number };
const answers: Answer<Results | GoneOn>[] = [];
for (const job of jobs) {
  if (answers.length && performance.now() > enough) break; // counted from the start of this thread
  answers.push(answer(job));
}
parentPort!.postMessage(answers);
