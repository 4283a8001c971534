/*
 * Prepares the list of releases and the details of the running version for display. Releases and
 * loading state are the store's own signals, so a refresh reaches the page through them, and the
 * newest release and the counts are worked out from that list.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { ChangelogService } from '../core/changelog/changelog.service';
import { appVersion, environment } from '../core/environment';
import { MarkdownLinePipe } from '../kit/markdown/markdown-line.pipe';
import { MarkupDirective } from '../kit/markup/markup.directive';
import { PageHeaderComponent } from '../kit/page-header/page-header.component';
import { releaseColour, sectionColour, timeSince } from './releases';

/** What has changed from release to release, and which one runs here. */
@Component({
  selector: 'changelog',
  imports: [
    MarkdownLinePipe,
    MarkupDirective,
    MatButton,
    MatProgressSpinner,
    NgTemplateOutlet,
    PageHeaderComponent,
  ],
  templateUrl: './changelog.component.html',
  host: { class: 'block' },
})
export class ChangelogComponent {
  private readonly store = inject(ChangelogService);

  protected readonly releases = this.store.formattedChangelog;
  protected readonly loading = this.store.loading;
  /**
   * Relies on the store listing the newest release first; undefined while the list is empty.
   */
  protected readonly latest = computed(() => this.releases().at(0));
  protected readonly showMobileVersionInfo = signal(false);
  protected readonly packageVersion = `v${appVersion}`;
  protected readonly revision = environment.revision;
  protected readonly releaseTypes = [
    { type: 'major', label: 'Major', dot: 'text-loss' },
    { type: 'minor', label: 'Minor', dot: 'text-info' },
    { type: 'patch', label: 'Patch', dot: 'text-profit' },
  ];
  /**
   * Held as members because a template can reach only what its component has.
   */
  protected readonly getReleaseTypeClass = releaseColour;
  protected readonly getSectionTypeClass = sectionColour;

  protected getTimeSinceLastRelease(): string {
    return timeSince(this.latest()?.releaseDate);
  }

  /**
   * Matches the type exactly: for major, patch, patch, the count of "patch" is 2 and that of
   * "minor" 0.
   */
  protected getReleaseTypeCount(type: string): number {
    return this.releases().filter(({ releaseType }) => releaseType === type).length;
  }

  /**
   * The result of the call is dropped; the page learns of changes only through the store's
   * signals.
   */
  protected refreshChangelog(): void {
    void this.store.refreshChangelog();
  }

  protected toggleMobileVersionInfo(): void {
    this.showMobileVersionInfo.update((shown) => !shown);
  }
}
