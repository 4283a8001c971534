import type { User } from '../../records/user';
import type { Page } from '../backend/backend.service';
import { apiUrl } from '../environment';
import type { FeatureFlag } from '../feature-flags/feature-flag.service';
import { TOKEN_KEY } from './token';

/** What every signed-in page needs first. */
interface Answers {
  users: Promise<Page<User> | undefined>;
  toggles: Promise<Page<FeatureFlag> | undefined>;
}

declare global {
  interface Window {
    /** What the page's first script has asked for while the others were on their way, and with which token. */
    early?: { token: string; answers: Partial<Answers> };
  }
}

const PATIENCE = 10_000;

/** Answers that don't come, or are refusals, are nothing: the application then asks by itself. */
export function askEarly(): Answers {
  const token = localStorage.getItem(TOKEN_KEY)!;
  const ask = (path: string) =>
    fetch(`${apiUrl}/${path}`, {
      headers: { Authorization: `Bearer ${token}` },
      signal: AbortSignal.timeout(PATIENCE),
    })
      .then((answer) => (answer.ok ? answer.json() : undefined))
      .catch(() => undefined);
  const answers = { users: ask('users'), toggles: ask('toggles') };
  window.early = { token, answers: { ...answers } };
  return answers;
}

/** The early answer, for the first who needs it. */
export function takeEarly<Path extends keyof Answers>(path: Path): Answers[Path] | undefined {
  if (window.early?.token !== localStorage.getItem(TOKEN_KEY)) return undefined;
  const { answers } = window.early;
  const answer = answers[path];
  delete answers[path];
  return answer;
}
