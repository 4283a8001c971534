import { isPlatformBrowser } from '@angular/common';
import { inject, PLATFORM_ID, Service } from '@angular/core';
import { NavigationEnd, type Router } from '@angular/router';
import { distinctUntilChanged, filter } from 'rxjs';
import { environment } from '../environment';
import type { User } from '../../records/user';
import { mailboxOf } from '../session/mailbox';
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

type Switch = 0 | 1;

/** What the script offers once it has loaded. */
interface Script {
  log?(address: string, title: string): void;
  goal?(name: string, revenue?: number): void;
}

/** What the script reads: most of it when it loads, the visitor and the page's switches each time. */
interface Settings {
  pageview_disable: Switch;
  history_disable: Switch;
  /** In minutes. */
  timeout: number;
  advanced: Switch;
  onsite_disable?: Switch;
  heatmap_disable?: Switch;
  visitor?: Record<string, string>;
}

declare global {
  interface Window {
    clicky?: Script;
    clicky_custom?: Settings;
  }
}

/** Where the deployment serves the script, on the client's own site. */
const SCRIPT = '/assets/analytics/clicky.js';
const PATIENCE = 10_000;
/** Pages of staff and of people who sign in are nobody's business. */
const EXCLUDED = ['/manage', '/sign-in', '/sign-up', '/forgot-password', '/reset-password'];

/** Tells the visitor analytics what is seen and reached, in deployments that have them. */
@Service()
export class ClickyService {
  private readonly users = inject(UserService);
  private readonly isOn = isPlatformBrowser(inject(PLATFORM_ID)) && !!environment.analyticsSiteId;
  private readonly ready = this.isOn ? load() : Promise.resolve();

  init(router: Router): void {
    if (!this.isOn) return;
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
    const off = EXCLUDED.some((path) => url.startsWith(path)) ? 1 : 0;
    this.call((script, settings) => {
      Object.assign(settings, { onsite_disable: off, heatmap_disable: off });
      script.log?.(withoutSecrets(url), document.title);
    });
  }

  private tellVisitor(user: User): void {
    const { _id, name, profile, country } = user;
    const email = mailboxOf(user);
    const identity = {
      username: name || email || _id,
      ...(email && { email }),
      id: _id,
      profile: profile || 'unknown',
    };
    this.call((_script, settings) => {
      const ref = settings.visitor?.['ref'];
      settings.visitor = { ...(ref && { ref }), ...identity, ...(country && { country }) };
    });
  }

  /** The script is not ours: whatever goes wrong in it stays there. */
  private call(use: (script: Script, settings: Settings) => void): void {
    if (!this.isOn) return;
    void this.ready.then(() => {
      // At the end of the turn, when the page has its title.
      setTimeout(() => {
        try {
          if (window.clicky) use(window.clicky, window.clicky_custom!);
        } catch {
          // Analytics must never disturb the application.
        }
      });
    });
  }
}

/** Loads the script and waits for it, but not for ever. */
async function load(): Promise<void> {
  const ref = new URLSearchParams(location.search).get('ref');
  window.clicky_custom = {
    pageview_disable: 1,
    history_disable: 1,
    timeout: 60,
    advanced: 1,
    ...(ref && { visitor: { ref } }),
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
