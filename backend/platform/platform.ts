import type { Backend } from '../core/backend.ts';
import type { Stored } from '../core/collection.ts';
import { releases } from './releases.ts';
import { support } from './support.ts';

interface Toggle extends Stored {
  name: string;
  enabled: boolean;
}

const NAVIGATION = ['extensions', 'academy', 'reports', 'copilot', 'agents', 'research'];

declare module '../core/records.ts' {
  interface Records {
    toggles: Toggle;
  }
}

/** What the operator of the service decides and tells: feature flags, the running revision, releases; and support. */
export function platform(backend: Backend): void {
  const toggles = backend.collection('toggles', {
    readers: 'accounts',
    writes: { create: 'staff', patch: 'staff', remove: 'staff' },
  });
  toggles.fill(() => NAVIGATION.map((entry) => ({ name: `nav-${entry}`, enabled: true })));

  backend.answer('version', 'visitors', () => ({ revision: '418' }));
  backend.answer('changelog', 'accounts', () => releases);
  support(backend);
}
