import type { Browser, BrowserContext } from 'playwright-core';

export function findChromium(): string | undefined;
export function provideChromium(): void;
export function launchBrowser(): Promise<Browser>;
export function signIn(context: BrowserContext, email: string, password?: string): Promise<void>;
