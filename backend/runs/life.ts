/*
 * Takes a run through its statuses up to a final record. After joining the line, a run waits in
 * live until it is admitted, is computed in one go, and then has its progress told step by step
 * from reports that already exist. Each of these writes goes through change, which throws Gone
 * once the run is no longer wanted; other errors end in fail. Either way the place in the line is
 * given back.
 */
import { isUnderWay, type BacktestResults, type HyperoptResults } from '../../src/records/run.ts';
import type { Backend, KeptService } from '../core/backend.ts';
import { computeAllApart, RunError } from '../world/engine/apart.ts';
import type { Job, Results } from '../world/engine/job.ts';
import type { Line, Place } from './line.ts';
import type { Run } from './requests.ts';

/** The pace at which progress is told. */
const PACE = { backtest: { steps: 10, pause: 900 }, hyperopt: { steps: 25, pause: 2000 } };

/** What a record says about its end. */
export function endOf({ startedAt }: Pick<Run, 'startedAt'>, now: string): Partial<Run> {
  // A run that ends before it was RUNNING has no duration, so took is left out.
  if (!startedAt) return { stoppedAt: now };
  // At least one second: a run of 400 ms would round to 0.
  const took = Math.max(1, Math.round((Date.parse(now) - Date.parse(startedAt)) / 1000));
  return { stoppedAt: now, took };
}

interface RunLifeOptions {
  kind: keyof typeof PACE;
  line: Line;
  jobFor(run: Run): Job;
  ended(run: Run): Promise<void>;
}

/** Was removed or cancelled: whoever works on it stops. */
class Gone extends Error {}

/** Leads runs from their submission to their end. */
export class RunLife {
  private readonly backend: Backend;
  private readonly service: KeptService<Run>;
  private readonly options: RunLifeOptions;

  constructor(backend: Backend, service: KeptService<Run>, options: RunLifeOptions) {
    this.backend = backend;
    this.service = service;
    this.options = options;
  }

  /** Also takes up a run that was under way when the server ended. */
  async begin({ _id: id, userId }: Run): Promise<void> {
    const { line, ended } = this.options;
    const place = line.join(userId);
    try {
      await ended(await this.live(id, place));
    } catch (error) {
      // After Gone there is nothing left to record: the run is removed, or its record already
      // tells its end.
      if (!(error instanceof Gone)) await this.fail(id, error as Error);
    } finally {
      // A place that stayed would count as computed for good and block one of the few slots.
      line.leave(place);
    }
  }

  private async live(id: string, place: Place): Promise<Run> {
    const { clock } = this.backend;
    const { kind, line, jobFor } = this.options;
    await clock.wait(1200);
    await this.change(id, { status: 'PENDING', progress: 0 });
    await clock.wait(1500);
    const queued = await this.change(id, { status: 'RUNNABLE' });
    // Asking has an effect: the first true marks the place as computed and counts as a turn, so
    // the loop must end there.
    do await clock.wait(1000);
    while (!line.admits(place));
    const run = await this.change(id, { status: 'STARTING', attempts: (queued.attempts ?? 0) + 1 });
    // The callback lets the computation find out that the run has been cancelled or removed
    // meanwhile.
    const [answer] = await computeAllApart([jobFor(run)], () => this.isWanted(id));
    if ('reason' in answer) throw new RunError(answer.reason);
    const reports = answer.results;
    await clock.wait(1500);
    // The reports exist by now, so took covers the telling and not the computing: 10 pauses of 900
    // for a backtest, 25 of 2000 for a hyperopt.
    const running = await this.change(id, { status: 'RUNNING', startedAt: clock.now() });

    const { steps, pause } = PACE[kind];
    let told: Results | undefined;
    for (let step = 1; step < steps; step++) {
      await clock.wait(pause);
      // With 100 epochs, step 5 of 25 shows the latest report up to epoch 20. A backtest shows no
      // results before its end.
      const best = 'epochs' in run ? bestSoFar(reports, (run.epochs * step) / steps) : undefined;
      // Results are sent just when another report takes over; otherwise the patch carries progress
      // alone.
      await this.change(id, { progress: (100 * step) / steps, ...(best !== told && { results: best }) });
      told = best;
    }
    await clock.wait(pause);
    return this.change(id, {
      status: 'SUCCEEDED',
      progress: 100,
      results: reports.at(-1),
      ...endOf(running, clock.now()),
    });
  }

  private async change(id: string, data: object): Promise<Run> {
    if (!this.isWanted(id)) throw new Gone();
    return (await this.service.patch(id, data)) as Run;
  }

  private isWanted(id: string): boolean {
    const run = this.service.one(id);
    return run !== undefined && isUnderWay(run);
  }

  /** Ends a run without a report. */
  async fail(id: string, reason: Error): Promise<void> {
    const { settings, clock } = this.backend;
    const readable = reason instanceof RunError;
    if (!readable) settings.log(`run ${id} failed: ${reason.stack ?? String(reason)}`);
    const error = readable ? reason.message : 'The engine could not compute this run';
    // Between the engine's answer and the record lies the clock, which stands still once the server ends.
    await clock.wait(0);
    // Read again after the wait, since the run may have ended or vanished in between, and an end
    // already recorded must not be overwritten.
    const run = this.service.one(id);
    if (!run || !isUnderWay(run)) return;
    const failed = { status: 'FAILED', results: { error }, ...endOf(run, clock.now()) } as const;
    await this.options.ended((await this.service.patch(id, failed)) as Run);
  }
}

function bestSoFar(
  reports: readonly (BacktestResults | HyperoptResults)[],
  epoch: number,
): Results | undefined {
  // Relies on reports in ascending order of epochs; undefined until the first one is reached.
  return reports.findLast((report) => 'current_epoch' in report && report.current_epoch! <= epoch);
}
