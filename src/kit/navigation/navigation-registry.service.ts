import { Service } from '@angular/core';

interface Navigation {
  toggle(): void;
}

/** The navigations on the screen by their names, for buttons elsewhere that open and close them. */
@Service()
export class NavigationRegistry {
  private readonly navigations = new Map<string, Navigation>();

  get(name: string): Navigation | undefined {
    return this.navigations.get(name);
  }

  register(name: string, navigation: Navigation): void {
    this.navigations.set(name, navigation);
  }

  /** A navigation that was replaced meanwhile leaves its successor alone. */
  withdraw(name: string, navigation: Navigation): void {
    if (this.get(name) === navigation) this.navigations.delete(name);
  }
}
