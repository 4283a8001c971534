import { once } from 'node:events';
import { createServer } from 'node:net';
import type { Browser, BrowserContext, Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, expect } from 'vitest';
import { launchBrowser, signIn } from '../tools/browser.mjs';
import { shiftClock } from '../tools/clock.mjs';
import { freePort, startSite } from '../tools/processes.mjs';
import { PATIENCE, startBackend, type Server } from '../backend/testing.ts';
import type { Context, Settings } from '../backend/core/backend.ts';

/** The whole system for one test file: its back end runs in this process, so that tests can look into it. */
export interface System {
  backEnd: Server;
  site: string;
  /**
   * A new visitor's page, or that of somebody signed in. What fails in the page fails the test. From then on answers
   * of the back end are `late` by so many milliseconds. It is the time of the back end there. Where a `zone` is
   * named, the test can have it pass faster. What stands `between` the two is there before the page is.
   */
  open(
    path: string,
    options?: {
      as?: string;
      width?: number;
      late?: number;
      zone?: string;
      touch?: boolean;
      userAgent?: string;
      between?: (context: BrowserContext) => Promise<void>;
    },
  ): Promise<Page>;
  /** Ends the back end as if its process had died, and brings it back with what was kept. */
  stopBackEnd(): Promise<void>;
  startBackEnd(): Promise<void>;
}

/**
 * Two ports below those that outgoing connections take. Whoever holds the one before them has them to itself, as long
 * as its process lives: many test files start side by side, also from other work trees.
 */
export async function ownPorts(): Promise<[number, number]> {
  for (let port = 20_000; ; port += 3) {
    const lock = createServer().unref().listen(port, '127.0.0.1');
    const held = await once(lock, 'listening').catch(() => undefined);
    // A run that was killed may have left its site behind.
    if (held && (await freePort(port + 1)) && (await freePort(port + 2))) return [port + 1, port + 2];
    lock.close();
  }
}

/** Writes to an agent, and sends it with that key as soon as the page lets it go. */
export async function say(page: Page, label: string, text: string, key = 'Enter'): Promise<void> {
  const box = page.getByRole('textbox', { name: label, exact: true });
  await box.fill(text);
  await page
    .locator('talk-composer', { has: box })
    .getByRole('button', { name: 'Send', disabled: false })
    .waitFor();
  await box.press(key);
}

/** The browser itself lives today, and would throw away what has ended by then. */
function countCookiesFromNow(): void {
  const { get, set } = Object.getOwnPropertyDescriptor(Document.prototype, 'cookie')!;
  const secondsUntil = (date: string) => Math.round((Date.parse(date) - Date.now()) / 1000);
  const setFromNow = function (this: Document, cookie: string) {
    set!.call(
      this,
      cookie.replace(/expires=([^;]+)/, (_all, date: string) => `max-age=${secondsUntil(date)}`),
    );
  };
  Object.defineProperty(Document.prototype, 'cookie', { get, set: setFromNow });
}

export function useSystem(settings: Partial<Settings> = {}): System {
  const system = {} as System;
  let browser: Browser;
  let answerTime = 0;
  const contexts: BrowserContext[] = [];
  const faults: string[] = [];

  beforeAll(async () => {
    const [port, sitePort] = await ownPorts();
    system.site = `http://localhost:${sitePort}`;
    system.startBackEnd = async () => {
      system.backEnd = await startBackend({ port, site: system.site, pastDays: 180, ...settings });
      system.backEnd.backend.app.hooks({ around: { all: [answerLate] } });
    };
    system.stopBackEnd = () => system.backEnd.stop();
    const env = { PORT: String(sitePort), BACKEND_PORT: String(port) };
    const started = await Promise.all([
      launchBrowser(),
      startSite(env, () => undefined),
      system.startBackEnd(),
    ]);
    browser = started[0];
  });
  // A page that stays open goes on working, and the next one gets slower and slower.
  afterEach(async () => {
    await Promise.all(contexts.splice(0).map((context) => context.close()));
    expect(faults.splice(0)).toEqual([]);
  });
  afterAll(async () => {
    await browser?.close();
    await system.backEnd?.stop().catch(() => undefined);
  });

  /** The runs of a demo account are computed when it signs in: on a busy machine, pages would give up waiting. */
  const pastOf = async (email: string) => {
    const { backend } = system.backEnd;
    const [account] = backend.records('users').where({ email, demo: true });
    if (account && !backend.clock.isStopped)
      await expect
        .poll(() => [...backend.records('strategies/backtest').all(account._id)].length)
        .not.toBe(0);
  };

  const answerLate = async ({ params }: Context, next: () => Promise<void>) => {
    await next();
    if (params.provider) await new Promise((resolve) => setTimeout(resolve, answerTime));
  };
  system.open = async (path, { as, width = 1440, late = 0, zone, touch, userAgent, between } = {}) => {
    answerTime = late;
    const context = await browser.newContext({
      baseURL: system.site,
      viewport: { width, height: 900 },
      hasTouch: touch,
      userAgent,
      // A click on what is still unfolding goes beside it: the browser scrolls there, and the page slips back.
      reducedMotion: 'reduce',
      ...(zone && { timezoneId: zone }),
    });
    await context.addInitScript(shiftClock, Date.now() - performance.timeOrigin - performance.now());
    await context.addInitScript(countCookiesFromNow);
    if (zone) await context.clock.install({ time: Date.now() });
    context.setDefaultTimeout(PATIENCE);
    context.on('weberror', (fault) => faults.push(`${fault.page()?.url()}: ${fault.error().stack}`));
    contexts.push(context);
    if (as) await signIn(context, as);
    if (as) await pastOf(as);
    await between?.(context);
    const page = await context.newPage();
    await page.goto(path);
    return page;
  };
  return system;
}
