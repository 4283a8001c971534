import { inject, InjectionToken, Service, signal } from '@angular/core';
import { toObservable } from '@angular/core/rxjs-interop';

export type Scheme = 'auto' | 'dark' | 'light';

export interface KitConfig {
  layout: string;
  scheme: Scheme;
  theme: string;
  /** Minimum widths of the breakpoints, by name. */
  screens: Record<string, string>;
  platform: string;
  notification: { style: string | string[]; position: 'top' | 'bottom' };
  insets: { top: number; bottom: number; right: number; left: number };
  themes: { id: string; name: string }[];
}

type DeepPartial<T> = { [K in keyof T]?: T[K] extends unknown[] ? T[K] : DeepPartial<T[K]> };

export const KIT_CONFIG = new InjectionToken<KitConfig>('KIT_CONFIG');

/** Layout, scheme and theme in force: one record that everybody follows. */
@Service()
export class ConfigService {
  private readonly record = signal(inject(KIT_CONFIG));

  readonly config = this.record.asReadonly();
  readonly config$ = toObservable(this.record);

  /** Merges deeply into a copy of the record and announces the copy. */
  set(changes: DeepPartial<KitConfig>): void {
    this.record.update((current) => merge(current, changes));
  }

  /** Keeps a layout in force for later pages without drawing the present one anew. */
  remember(layout: string): void {
    this.record().layout = layout;
  }
}

function merge<T extends object>(base: T, changes: DeepPartial<T>): T {
  const merged = { ...base } as Record<string, unknown>;
  for (const [key, value] of Object.entries(changes)) {
    const before = merged[key];
    merged[key] = isPlainObject(before) && isPlainObject(value) ? merge(before, value) : value;
  }
  return merged as T;
}

function isPlainObject(value: unknown): value is object {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}
