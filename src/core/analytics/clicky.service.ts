import { isPlatformBrowser } from '@angular/common';
import { inject, PLATFORM_ID, Service } from '@angular/core';
import { NavigationEnd, type Router } from '@angular/router';
import { distinctUntilChanged, filter } from 'rxjs';
import { environment } from '../environment';
import type { User } from '../session/user';
import { UserService } from '../session/user.service';
import { withoutSecrets } from './clean-address';

export type Goal =
  | 'Signed in'
  | 'Signed up'
  | 'Skipped onboarding'
  | 'Completed onboarding'
  | 'Connected exchange'
  | 'Created bot'
  | 'Deleted bot'
  | 'Activated bot'
  | 'Stopped bot';

/** What the analytics script offers once it has loaded. */
interface Script {
  log?(address: string, title: string): void;
  goal?(name: string, revenue?: number): void;
  custom_data?(data: object): void;
}

interface Settings {
  autotrack: boolean;
  history_disable: 1;
  timeout: number;
  advanced: 1;
  visitor?: Record<string, string>;
  custom?: Record<string, string>;
}

declare global {
  interface Window {
    clicky?: Script;
    clicky_custom?: Settings;
    /** Switches of the page that is shown: no on-site analytics, no heat map. */
    clicky_onsite_disable?: 0 | 1;
    clicky_heatmap_disable?: 0 | 1;
  }
}

const SCRIPT = '/assets/analytics/clicky.js';
const PATIENCE = 10_000;
/** Pages of staff and of people who sign in are nobody's business. */
const EXCLUDED = ['/manage', '/sign-in', '/sign-up', '/forgot-password', '/reset-password'];

/** Tells the visitor analytics what is seen and reached; without its script nothing happens. */
@Service()
export class ClickyService {
  private readonly users = inject(UserService);
  private readonly isBrowser = isPlatformBrowser(inject(PLATFORM_ID));
  private readonly ready = this.load();

  init(router: Router): void {
    if (!this.isBrowser) return;
    router.events
      .pipe(filter((event) => event instanceof NavigationEnd))
      .subscribe(({ urlAfterRedirects }) => this.logPage(urlAfterRedirects));
    this.users.user$
      .pipe(
        filter(({ _id }) => !!_id),
        distinctUntilChanged((a, b) => a._id === b._id && a.email === b.email && a.profile === b.profile),
      )
      .subscribe((user) => this.tellVisitor(user));
  }

  goal(name: Goal, revenue?: number): void {
    this.call((script) => (revenue ? script.goal?.(name, revenue) : script.goal?.(name)));
  }

  private logPage(url: string): void {
    this.call((script) => {
      const off = EXCLUDED.some((path) => url.startsWith(path)) ? 1 : 0;
      window.clicky_onsite_disable = off;
      window.clicky_heatmap_disable = off;
      script.log?.(withoutSecrets(url), document.title);
    });
  }

  private tellVisitor({ _id, name, email, profile, country }: User): void {
    this.call((script) =>
      script.custom_data?.({
        username: name || email,
        email,
        id: _id,
        profile: profile || 'unknown',
        ...(country && { country }),
      }),
    );
  }

  /** The script is not ours: whatever goes wrong in it stays there. */
  private call(use: (script: Script) => void): void {
    void this.ready.then(() => {
      // At the end of the turn, when the page has its title.
      setTimeout(() => {
        try {
          if (window.clicky) use(window.clicky);
        } catch {
          // Analytics must never disturb the application.
        }
      });
    });
  }

  /** Loads the script when the deployment has one, and waits for it, but not for ever. */
  private async load(): Promise<void> {
    if (!this.isBrowser || !environment.analyticsSiteId) return;
    const ref = new URLSearchParams(location.search).get('ref');
    window.clicky_custom = {
      autotrack: false,
      history_disable: 1,
      timeout: 60,
      advanced: 1,
      ...(ref && { custom: { ref } }),
    };
    const script = document.createElement('script');
    script.src = SCRIPT;
    script.async = true;
    script.dataset['id'] = environment.analyticsSiteId;
    document.head.append(script);
    const start = Date.now();
    while (!window.clicky && Date.now() - start < PATIENCE) {
      await new Promise((resolve) => setTimeout(resolve, 100));
    }
  }
}
