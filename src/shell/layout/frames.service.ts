import { Service, signal, type Type } from '@angular/core';
import { EmptyLayoutComponent } from './empty/empty-layout.component';
import type { LayoutName } from './layout-name';

type Frame = Type<unknown>;

/** The frames that are loaded. All but the empty one come with the signed-in area, or when they are chosen. */
@Service()
export class Frames {
  private readonly loaded = signal<Partial<Record<LayoutName, Frame>>>({ empty: EmptyLayoutComponent });
  private loaders: Partial<Record<LayoutName, () => Promise<Frame>>> = {};

  get(name: LayoutName): Frame | undefined {
    return this.loaded()[name];
  }

  /** Adds what a part of the application brings along, and how to load the others. */
  add(ready: Partial<Record<LayoutName, Frame>>, loaders: typeof this.loaders): void {
    this.loaders = loaders;
    this.loaded.update((frames) => ({ ...frames, ...ready }));
  }

  async load(name: LayoutName): Promise<void> {
    const load = this.loaders[name];
    if (this.loaded()[name] || !load) return;
    const frame = await load();
    this.loaded.update((frames) => ({ ...frames, [name]: frame }));
  }
}
