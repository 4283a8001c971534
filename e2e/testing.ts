import type { Browser, BrowserContext, Page } from 'playwright-core';
import { afterAll, afterEach, beforeAll, expect } from 'vitest';
import { launchBrowser, signIn } from '../tools/browser.mjs';
import { freePort, startSite } from '../tools/processes.mjs';
import { startBackend } from '../backend/testing.ts';
import type { Context, Settings } from '../backend/core/backend.ts';

type BackEnd = Awaited<ReturnType<typeof startBackend>>;

/** The whole system for one test file: its back end runs in this process, so that tests can look into it. */
export interface System {
  backEnd: BackEnd;
  site: string;
  /**
   * A new visitor's page, or that of somebody signed in. What fails in the page fails the test. From then on answers
   * of the back end are `late` by so many milliseconds.
   */
  open(path: string, options?: { as?: string; width?: number; late?: number }): Promise<Page>;
  /** Ends the back end as if its process had died, and brings it back with what was kept. */
  stopBackEnd(): Promise<void>;
  startBackEnd(): Promise<void>;
}

/** Below the ports that outgoing connections take, and apart for each of the files that run side by side. */
let nextPort = 20_000 + 200 * Number(process.env['VITEST_POOL_ID'] ?? 0);

async function ownPort(): Promise<number> {
  for (;;) {
    const port = await freePort(nextPort++);
    if (port) return port;
  }
}

export function useSystem(settings: Partial<Settings> = {}): System {
  const system = {} as System;
  let browser: Browser;
  let port: number;
  let answerTime = 0;
  const contexts: BrowserContext[] = [];
  const faults: string[] = [];

  beforeAll(async () => {
    port = await ownPort();
    const sitePort = String(await ownPort());
    system.site = `http://localhost:${sitePort}`;
    system.startBackEnd = async () => {
      system.backEnd = await startBackend({ port, site: system.site, ...settings });
      system.backEnd.backend.app.hooks({ around: { all: [answerLate] } });
    };
    system.stopBackEnd = () => system.backEnd.stop();
    const env = { PORT: sitePort, BACKEND_PORT: String(port) };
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

  const answerLate = async ({ params }: Context, next: () => Promise<void>) => {
    await next();
    if (params.provider) await new Promise((resolve) => setTimeout(resolve, answerTime));
  };
  system.open = async (path, { as, width = 1440, late = 0 } = {}) => {
    answerTime = late;
    const context = await browser.newContext({ baseURL: system.site, viewport: { width, height: 900 } });
    context.setDefaultTimeout(60_000);
    context.on('weberror', (fault) => faults.push(`${fault.page()?.url()}: ${fault.error().stack}`));
    contexts.push(context);
    if (as) await signIn(context, as);
    const page = await context.newPage();
    await page.goto(path);
    return page;
  };
  return system;
}
