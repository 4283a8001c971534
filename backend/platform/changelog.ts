import type { Backend } from '../core/backend.ts';
import { releases } from './releases.ts';

/** What changed from release to release, the newest first. */
export function changelog(backend: Backend): void {
  backend.answer('changelog', 'accounts', () => releases);
}
