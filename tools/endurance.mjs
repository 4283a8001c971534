// Ten thousand messages as no honest client sends them, while somebody else works on:
// node --expose-gc tools/endurance.mjs
import { setTimeout as wait } from 'node:timers/promises';
import { isMainThread, parentPort, Worker, workerData } from 'node:worker_threads';
import { connect, DEMO, startBackend } from '../backend/testing.ts';
import { Fuzzer } from '../backend/core/fuzzer.ts';

/**
 * Keep this a multiple of 50: messages go out in full batches of that size, here 200 of them.
 */
const COUNT = 10_000;

if (isMainThread) {
  // The back end has this thread, and so its heap, for itself.
  const { backend, port, stop } = await startBackend({ speed: 1, logCalls: false });
  // gc exists only with --expose-gc. Collecting first leaves garbage out of the figure.
  const heap = () => (globalThis.gc(), process.memoryUsage().heapUsed / 1e6);
  const { paths, before } = { paths: Object.keys(backend.app.services), before: heap() };
  // Runs this same module again, where isMainThread is false and the other branch is taken.
  const worker = new Worker(new URL(import.meta.url), { workerData: { port, paths } });
  const figures = await new Promise((resolve, reject) =>
    worker.once('message', resolve).once('error', reject),
  );
  // Gives the back end time to let go of what it holds only briefly, so that what remains counts
  // as lasting growth.
  await wait(60_000);
  const { seconds, unanswered, calls, median, longest } = figures;
  console.log(`${COUNT} malformed messages in ${seconds.toFixed(0)} s, ${unanswered} of them not answered`);
  console.log(
    `${calls} good calls meanwhile: median ${median.toFixed(0)} ms, longest ${longest.toFixed(0)} ms`,
  );
  console.log(`heap before ${before.toFixed(0)} MB, a minute later ${heap().toFixed(0)} MB`);
  await stop();
  process.exit(0);
} else {
  parentPort.postMessage(await attack(workerData));
}

async function attack({ port, paths }) {
  const [worker, member, visitor] = await Promise.all([connect(port), connect(port), connect(port)]);
  await Promise.all([worker.signIn(DEMO), member.signIn(DEMO)]);
  const fuzzer = new Fuzzer('endurance', paths);
  let unanswered = 0;
  const send = async (index) => {
    // Takes turns: index 0 goes to the signed-in member, 1 to the visitor without a sign-in, 2
    // over plain HTTP.
    const over = [member, visitor, undefined][index % 3];
    if (over) {
      // A refusal with a code is an answer, too. Only errors without one count as unanswered.
      await over.call(...fuzzer.message()).catch((error) => (unanswered += error.code ? 0 : 1));
    } else {
      const [path, init] = fuzzer.request();
      const answer = await fetch(`http://127.0.0.1:${port}${path}`, init).catch(() => undefined);
      if (answer) await answer.arrayBuffer();
      else unanswered++;
    }
  };

  const waits = [];
  let attacking = true;
  // Not awaited here, so these calls run alongside the flood, one at a time with a pause of 10 ms.
  const working = (async () => {
    while (attacking) {
      const start = performance.now();
      await worker.call('find', 'strategies', { $limit: 20 });
      waits.push(performance.now() - start);
      await wait(10);
    }
  })();
  const start = performance.now();
  for (let done = 0; done < COUNT; done += 50) {
    await Promise.all(Array.from({ length: 50 }, (_, index) => send(done + index)));
  }
  const seconds = (performance.now() - start) / 1000;
  // Must come before the await, or the loop behind it would never end.
  attacking = false;
  await working;
  // Without the comparison, numbers would be sorted as text, 10 before 9. Of four waits, the
  // median is the third.
  waits.sort((a, b) => a - b);
  const median = waits[Math.floor(waits.length / 2)];
  return { seconds, unanswered, calls: waits.length, median, longest: waits.at(-1) };
}
