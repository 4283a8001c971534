/*
 * Types for starting, building and probing the processes of the system, so that TypeScript callers
 * can use the plain JavaScript module beside it.
 */
import type { ChildProcess, StdioOptions } from 'node:child_process';

export interface Started {
  child: ChildProcess;
  /**
   * The match of `ready` in the line that ended the wait; after `startBackend` or `startSite`,
   * `found[1]` is the port as text.
   */
  found: RegExpExecArray;
}
type Log = (line: string) => void;

export const root: string;
export function startProcess(
  args: string[],
  options: { env?: Record<string, string>; ready: RegExp; log?: Log; command?: string },
): Promise<Started>;
export function runProcess(
  command: string,
  args: string[],
  env?: Record<string, string>,
  stdio?: StdioOptions,
): Promise<number>;
export function buildClient(): Promise<void>;
export function startBackend(env: Record<string, string>, log?: Log): Promise<Started>;
export function startSite(env: Record<string, string>, log?: Log): Promise<Started>;
export function freePort(wanted?: number): Promise<number | undefined>;
