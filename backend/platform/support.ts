import type { Backend } from '../core/backend.ts';
import type { Stored } from '../core/collection.ts';
import { refuse, textOf } from '../core/reading.ts';
import { RateLimit } from '../core/limits/rate-limit.ts';

interface SupportRequest extends Stored {
  name: string;
  email: string;
  subject: string;
  message: string;
}

const LONGEST_MESSAGE = 10_000;
const LONGEST_LINE = 500;
const MOST_OF_VISITORS = 200;

declare module '../core/records.ts' {
  interface Records {
    support: SupportRequest;
  }
}

/** Requests for help, from users and visitors alike; only staff reads them. */
export function support(backend: Backend): void {
  const ofVisitors = new RateLimit(MOST_OF_VISITORS);
  backend.collection('support', {
    readers: 'owner',
    staff: true,
    writes: { create: 'visitors' },
    accept: ({ name, email, subject, message }, { account }) => {
      for (const [field, value] of Object.entries({ name, email, subject, message })) {
        const most = field === 'message' ? LONGEST_MESSAGE : LONGEST_LINE;
        textOf(value, { missing: `Please fill in the ${field}`, most });
      }
      if (!/^[^\s@]+@[^\s@]+$/.test(String(email))) refuse('Please enter a valid email address');
      if (!account) ofVisitors.take();
      return { name, email, subject, message };
    },
  });
}
