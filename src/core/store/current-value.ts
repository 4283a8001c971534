import { BehaviorSubject } from 'rxjs';

/** A stream with a current value: null before the first answer. */
export class CurrentValue<T> {
  private readonly subject = new BehaviorSubject<T | null>(null);
  private asked = 0;
  private shown = 0;

  readonly value$ = this.subject.asObservable();

  get value(): T | null {
    return this.subject.value;
  }

  /**
   * To be called when something is asked for: gives the function that publishes the answer. An answer
   * that comes after that to a later question is dropped, since the screen has moved on.
   */
  expect(): (answer: T | null) => void {
    const question = ++this.asked;
    return (answer) => {
      if (question <= this.shown) return;
      this.shown = question;
      this.subject.next(answer);
    };
  }

  /** Repeats on what is shown a change that the back end has made. */
  change(change: (value: T) => T): void {
    if (this.value !== null) this.subject.next(change(this.value));
  }
}
