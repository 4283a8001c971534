/*
 * Shows the versions of the app and the service in a button that leads to the changelog, and on a
 * phone also the progress of an app update. The service's revision comes from a query and the
 * newest release from the changelog's signal, so the text follows both as they load. Update events
 * arrive through a watcher that lives as long as the component.
 */
import { Component, computed, DestroyRef, inject, linkedSignal, signal } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { Router } from '@angular/router';
import { injectQuery } from '@tanstack/angular-query-experimental';
import type { UpdaterEvent } from '@capgo/capacitor-updater';
import { QueryService } from '../../../core/backend/query.service';
import { ChangelogService } from '../../../core/changelog/changelog.service';
import { environment } from '../../../core/environment';
import { isNativePlatform } from '../../../phone/platform';

/** At the foot of the menu: which version runs here and at the service, and the way to what is new. */
@Component({
  selector: 'version-footer',
  imports: [MatTooltip],
  template: `
    <button
      type="button"
      class="w-full cursor-pointer px-2 pt-3 pb-1 text-center text-xs text-secondary hover:text-strong"
      matTooltip="Click to view changelog"
      (click)="navigateToChangelog()"
    >
      <span class="block">v{{ version }} #{{ increment() }}</span>
      @if (latestChangelogVersion(); as latest) {
        <span class="block">{{ latest }}</span>
      }
      <span class="block min-h-4">{{ revision }}</span>
      @if (updating(); as progress) {
        <span class="block">{{ progress }}</span>
      }
    </button>
  `,
})
export class VersionFooterComponent {
  private readonly router = inject(Router);
  private readonly service = injectQuery(inject(QueryService).find<{ revision?: string }>('version'));

  protected readonly version = environment.version || '369';
  protected readonly revision = environment.revision;
  /**
   * The fallback stands while the query has no data, and also when the answer carries no revision.
   */
  protected readonly increment = computed(() => this.service.data()?.revision || '000111');
  /** Stays once it is known: a list that is loaded anew begins empty. */
  protected readonly latestChangelogVersion = linkedSignal<string | undefined, string>({
    // `releases` is initialised further down. That works because this function runs at the first
    // read, not while the fields are set up.
    source: () => this.releases()[0]?.version,
    // With "2.1.0" the result is "v2.1.0"; if the list then empties, `version` is undefined and
    // "v2.1.0" is kept.
    computation: (version, previous) => (version ? `v${version}` : (previous?.value ?? '')),
  });
  protected readonly updating = signal('');
  private readonly releases = inject(ChangelogService).changelog;

  constructor() {
    // `inject` needs the constructor's context, which is gone after the first `await`, so the
    // reference is taken here and passed on.
    if (isNativePlatform()) void this.followUpdates(inject(DestroyRef));
  }

  navigateToChangelog(): Promise<boolean> {
    return this.router.navigateByUrl('/changelog');
  }

  private async followUpdates(destroyRef: DestroyRef): Promise<void> {
    const { watchUpdates } = await import('../../../phone/live-updates');
    const stop = await watchUpdates((event) => this.show(event));
    // The component may have been destroyed during the two awaits. The watcher is then stopped at
    // once, as no later destruction would do it.
    if (destroyRef.destroyed) stop();
    else destroyRef.onDestroy(stop);
  }

  private show(event: UpdaterEvent): void {
    if (event.type === 'download') this.updating.set(`↓ ${event.data.percent}%`);
    if (event.type === 'downloadComplete') this.updating.set('↓ 100%');
    if (event.type === 'downloadFailed') {
      console.error('Download failed', event);
      this.updating.set('↓ ERR');
    }
  }
}
