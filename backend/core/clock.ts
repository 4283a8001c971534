/** What is to wait longer, Node would run at once. */
const LONGEST = 2 ** 31 - 1;

/** The one clock of everything simulated: real dates, but waiting runs `speed` times faster. */
export class Clock {
  private readonly timers = new Set<NodeJS.Timeout>();
  private readonly speed: number;
  /** Then nothing goes on by itself any more. */
  isStopped = false;

  constructor(speed: number) {
    this.speed = speed;
  }

  now(): string {
    return new Date().toISOString();
  }

  /** Runs the work once, after that many simulated milliseconds; never once the clock has stopped. */
  after(milliseconds: number, work: () => void): void {
    if (this.isStopped) return;
    const timer = setTimeout(() => {
      this.timers.delete(timer);
      work();
    }, this.real(milliseconds));
    this.timers.add(timer);
  }

  /** Runs the work again and again, until the clock stops. */
  every(milliseconds: number, work: () => void): void {
    this.timers.add(setInterval(work, this.real(milliseconds)));
  }

  wait(milliseconds: number): Promise<void> {
    return new Promise((resolve) => this.after(milliseconds, resolve));
  }

  stop(): void {
    this.isStopped = true;
    for (const timer of this.timers) clearTimeout(timer);
    this.timers.clear();
  }

  private real(milliseconds: number): number {
    return Math.min(milliseconds / this.speed, LONGEST);
  }
}
