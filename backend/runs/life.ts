import type { BacktestResults, HyperoptResults, RunStatus } from '../../src/records/run.ts';
import type { Backend, KeptService } from '../core/backend.ts';
import { computeApart, RunError } from '../world/engine/apart.ts';
import type { Job, Results } from '../world/engine/job.ts';
import type { Run } from './requests.ts';

const UNDER_WAY: ReadonlySet<RunStatus> = new Set([
  'SUBMITTED',
  'PENDING',
  'RUNNABLE',
  'STARTING',
  'RUNNING',
]);
/** How many runs of one kind are computed at a time; the others wait in line. */
const AT_ONCE = 2;
/** The pace at which progress is told. */
const PACE = { backtest: { steps: 10, pause: 900 }, hyperopt: { steps: 25, pause: 2000 } };

export function isUnderWay({ status }: Pick<Run, 'status'>): boolean {
  return UNDER_WAY.has(status);
}

/** What a record says about its end. */
export function endOf({ startedAt }: Pick<Run, 'startedAt'>, now: string): Partial<Run> {
  if (!startedAt) return { stoppedAt: now };
  const took = Math.max(1, Math.round((Date.parse(now) - Date.parse(startedAt)) / 1000));
  return { stoppedAt: now, took };
}

interface RunLifeOptions {
  kind: keyof typeof PACE;
  jobFor(run: Run): Job;
  ended(run: Run): Promise<void>;
}

/** Of a run that has not ended yet. */
interface Place {
  id: string;
  userId: string;
  isComputed: boolean;
}

/** Was removed or cancelled: whoever works on it stops. */
class Gone extends Error {}

/** Leads runs from their submission to their end. */
export class RunLife {
  private readonly backend: Backend;
  private readonly service: KeptService<Run>;
  private readonly options: RunLifeOptions;
  /** In the order of submission. */
  private readonly line: Place[] = [];

  constructor(backend: Backend, service: KeptService<Run>, options: RunLifeOptions) {
    this.backend = backend;
    this.service = service;
    this.options = options;
  }

  /** Also takes up a run that was under way when the server ended. */
  async begin({ _id: id, userId }: Run): Promise<void> {
    const place = { id, userId, isComputed: false };
    this.line.push(place);
    try {
      await this.options.ended(await this.live(place));
    } catch (error) {
      if (!(error instanceof Gone)) await this.fail(id, error as Error);
    } finally {
      this.line.splice(this.line.indexOf(place), 1);
    }
  }

  /** Next is a run of the account for which least is computed, so that nobody holds up the others. */
  private isNext(place: Place): boolean {
    const [computed = [], waiting = []] = [true, false].map((isComputed) =>
      this.line.filter((one) => one.isComputed === isComputed),
    );
    const share = ({ userId }: Place) => computed.filter((one) => one.userId === userId).length;
    return computed.length < AT_ONCE && waiting.sort((a, b) => share(a) - share(b))[0] === place;
  }

  private async live(place: Place): Promise<Run> {
    const { id } = place;
    const { clock } = this.backend;
    const { kind, jobFor } = this.options;
    await clock.wait(1200);
    await this.change(id, { status: 'PENDING', progress: 0 });
    await clock.wait(1500);
    const queued = await this.change(id, { status: 'RUNNABLE' });
    do await clock.wait(1000);
    while (!this.isNext(place));
    place.isComputed = true;
    const run = await this.change(id, { status: 'STARTING', attempts: (queued.attempts ?? 0) + 1 });
    const reports = await computeApart(jobFor(run));
    await clock.wait(1500);
    const running = await this.change(id, { status: 'RUNNING', startedAt: clock.now() });

    const { steps, pause } = PACE[kind];
    let told: Results | undefined;
    for (let step = 1; step < steps; step++) {
      await clock.wait(pause);
      const best = 'epochs' in run ? bestSoFar(reports, (run.epochs * step) / steps) : undefined;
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
    const run = this.service.one(id);
    if (!run || !isUnderWay(run)) throw new Gone();
    return (await this.service.patch(id, data)) as Run;
  }

  private async fail(id: string, reason: Error): Promise<void> {
    const { settings, clock } = this.backend;
    const readable = reason instanceof RunError;
    if (!readable) settings.log(`run ${id} failed: ${reason.stack ?? String(reason)}`);
    const error = readable ? reason.message : 'The engine could not compute this run';
    // Between the engine's answer and the record lies the clock, which stands still once the server ends.
    await clock.wait(0);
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
  return reports.findLast((report) => 'current_epoch' in report && report.current_epoch! <= epoch);
}
