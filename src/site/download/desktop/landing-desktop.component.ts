/*
 * Offers download links for the desktop app that work from the first render and are renewed in the
 * browser. The links are computed from one signal of file names, which starts with built-in names.
 * After the first render two update feeds are fetched independently, and whatever names they yield
 * are merged into that signal, from which links and tiles follow by themselves.
 */
import { HttpClient } from '@angular/common/http';
import { afterNextRender, Component, computed, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatTooltip } from '@angular/material/tooltip';
import { RouterLink } from '@angular/router';
import { environment } from '../../../core/environment';
import type { SiteCard } from '../../page/site-cards.component';
import { SITE_PARTS } from '../../page/site-parts';
import { describePage } from '../../seo/describe-page';
import { MarkComponent, type MarkName } from '../mark.component';
import { readLinuxManifest, readMacManifest, type Installers } from './release-manifest';

interface Tile {
  mark: MarkName;
  name: string;
  /**
   * Left out where there is no installer to link to, as for Windows.
   */
  url?: string;
}

/** The installers of the newest release, found through the update feed of the desktop app. */
@Component({
  selector: 'landing-desktop',
  imports: [MarkComponent, MatButton, MatTooltip, RouterLink, SITE_PARTS],
  templateUrl: './landing-desktop.component.html',
})
export class LandingDesktopComponent {
  private readonly http = inject(HttpClient);

  /**
   * Feeds and installers lie side by side under this base, which is joined with a slash and so
   * should not end in one.
   */
  private readonly _s3Base = environment.releaseStore;
  /** Names within the store; these until a feed has answered. */
  private readonly installers = signal<Required<Installers>>({
    macArm64: 'Zentaro-0.0.181-arm64.dmg',
    macX64: 'Zentaro-0.0.181.dmg',
    linux: 'Zentaro-0.0.181.AppImage',
  });

  protected readonly macArm64Url = computed(() => `${this._s3Base}/${this.installers().macArm64}`);
  protected readonly macX64Url = computed(() => `${this._s3Base}/${this.installers().macX64}`);
  protected readonly linuxUrl = computed(() => `${this._s3Base}/${this.installers().linux}`);
  /**
   * Computed rather than fixed, so that the tiles pick up new addresses when a feed answers.
   */
  protected readonly tiles = computed((): Tile[] => [
    { mark: 'apple', name: 'macOS (Apple Silicon)', url: this.macArm64Url() },
    { mark: 'apple', name: 'macOS (Intel)', url: this.macX64Url() },
    { mark: 'windows', name: 'Windows' },
    { mark: 'linux', name: 'Linux', url: this.linuxUrl() },
  ]);
  protected readonly features: SiteCard[] = [
    {
      icon: 'feather:cloud',
      title: 'Seamless Cloud Sync',
      text: 'Strategies, bots and settings stay in sync across the desktop, the browser and the phone apps.',
    },
    {
      icon: 'feather:activity',
      title: 'Real-Time Market Data',
      text: 'Live prices are drawn natively, without the throttling of browser tabs.',
    },
    {
      icon: 'feather:clock',
      title: '24/7 Automated Trading',
      text: 'Your bots run in the cloud while the desktop app keeps you informed.',
    },
  ];

  constructor() {
    const name = 'Download zentaro Desktop App — Windows, Mac & Linux';
    describePage({
      path: '/desktop',
      title: `${name} | zentaro`,
      description:
        'Download the zentaro desktop app for macOS, Windows, and Linux. Manage AI-powered crypto trading bots, track your portfolio, and run strategies — natively on your computer.',
      keywords:
        'zentaro desktop app, crypto trading desktop, crypto bot Windows Mac Linux, algorithmic trading app, Electron crypto app',
      tags: {
        'og:title': name,
        'og:description':
          'Run zentaro natively on your desktop. Full platform access on macOS, Windows, and Linux with native performance and system-level notifications.',
      },
    });
    // The callback runs only in the browser, so rendering on a server sends no requests and puts
    // out the built-in links. It has to be registered here, since it needs an injection context.
    afterNextRender(() => {
      this._fetchLatestMacLinks();
      this._fetchLatestLinuxLink();
    });
  }

  /**
   * One feed covers both chips, so a single answer can renew two links.
   */
  private _fetchLatestMacLinks(): void {
    this.follow('latest-mac.yml', readMacManifest);
  }

  private _fetchLatestLinuxLink(): void {
    this.follow('latest-linux.yml', readLinuxManifest);
  }

  /**
   * Asks for plain text, because the feed is YAML and the default JSON parsing would fail on it.
   * The request completes after one answer, so there is no subscription to end.
   */
  private follow(feed: string, read: (text: string) => Installers): void {
    this.http.get(`${this._s3Base}/${feed}`, { responseType: 'text' }).subscribe({
      // Merges over the known names, so the feeds may answer in any order. If the Mac feed lists
      // only an arm64 image, the Intel and Linux names stay; this relies on the readers leaving
      // out keys they did not find, since an undefined value would overwrite a name.
      next: (text) => this.installers.update((known) => ({ ...known, ...read(text) })),
      error: () => undefined, // the links that are known stay
    });
  }
}
