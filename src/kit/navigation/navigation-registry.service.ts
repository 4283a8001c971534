import { Service, signal, type Signal } from '@angular/core';

interface Navigation {
  toggle(): void;
  /** Whether it lies over the page now. */
  readonly overPage: Signal<boolean>;
}

/** The navigations on the screen by their names, for buttons elsewhere that open and close them. */
@Service()
export class NavigationRegistry {
  private readonly navigations = signal<ReadonlyMap<string, Navigation>>(new Map());

  get(name: string): Navigation | undefined {
    return this.navigations().get(name);
  }

  register(name: string, navigation: Navigation): void {
    this.navigations.update((known) => new Map(known).set(name, navigation));
  }

  /** A navigation that was replaced meanwhile leaves its successor alone. */
  withdraw(name: string, navigation: Navigation): void {
    if (this.get(name) !== navigation) return;
    this.navigations.update((known) => new Map([...known].filter(([one]) => one !== name)));
  }
}
