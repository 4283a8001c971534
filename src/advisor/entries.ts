import type { Advisor, AdvisorMessage, AdvisorPayload } from '../records/advisor';

interface StatusLook {
  icon: string;
  badge: string;
  ink: string;
  /** The edge of a job's card. */
  edge: string;
}

/** How a job's status is drawn; others have no colour. */
export const STATUS: Readonly<Record<string, StatusLook>> = {
  succeeded: {
    icon: 'check-circle',
    badge: 'bg-profit-soft text-profit',
    ink: 'text-profit',
    edge: 'border-s-profit',
  },
  running: {
    icon: 'arrow-path',
    badge: 'bg-info-soft text-info',
    ink: 'text-info',
    edge: 'border-s-info',
  },
  failed: { icon: 'x-circle', badge: 'bg-loss-soft text-loss', ink: 'text-loss', edge: 'border-s-loss' },
  canceled: { icon: 'stop-circle', badge: '', ink: 'text-secondary', edge: 'border-s-quiet' },
};

interface Mark {
  icon: string;
  ink: string;
}

/** With these, engines mark the lines of their logs. */
const MARKS: ReadonlyMap<string, Mark> = new Map([
  ['✅', { icon: 'check-circle', ink: 'text-profit' }],
  ['❌', { icon: 'x-circle', ink: 'text-loss' }],
  ['⚠️', { icon: 'exclamation-triangle', ink: 'text-warning' }],
  ['🔍', { icon: 'magnifying-glass', ink: 'text-info' }],
  ['📊', { icon: 'chart-bar', ink: 'text-violet' }],
]);
const MARK = new RegExp(`(${[...MARKS.keys()].join('|')})`, 'u');

/** A log in pieces: its texts, and its marks, which systems would draw in colours of their own. */
export function formatResearchLog(log: string): { text: string; mark?: Mark }[] {
  return log
    .split(MARK)
    .filter(Boolean)
    .map((text) => ({ text, mark: MARKS.get(text) }));
}

export function isRunning({ status }: Advisor): boolean {
  return status === 'running';
}

/** Engines count seconds; what is no time counts as now. */
export function isoTime(time?: AdvisorMessage['createdAt']): string {
  const date = new Date((typeof time === 'number' ? time * 1000 : time) || Date.now());
  return (Number.isNaN(date.getTime()) ? new Date() : date).toISOString();
}

export function outputOf(data: AdvisorMessage['data']): string {
  return (typeof data === 'string' ? data : data?.output) ?? '';
}

/** The reports of each job as one, at the time of the newest, with `between` from one to the next. */
export function consolidateResearchReports(
  messages: readonly AdvisorMessage[],
  between: string,
): AdvisorMessage[] {
  const byTime = (a: AdvisorMessage, b: AdvisorMessage) =>
    isoTime(a.createdAt).localeCompare(isoTime(b.createdAt));
  const others = messages.filter(({ type }) => type !== 'research_report');
  const reports = Map.groupBy(
    messages.filter(({ type }) => type === 'research_report'),
    ({ advisorId }) => advisorId,
  );
  const merged = [...reports].map(([advisorId, ofJob]): AdvisorMessage => {
    const inOrder = ofJob.sort(byTime);
    const newest = inOrder.at(-1)!;
    if (inOrder.length === 1) return newest;
    const output = inOrder
      .map(({ data, message }) => outputOf(data) || message)
      .filter((text) => text?.trim())
      .join(between);
    return { ...newest, _id: `consolidated_research_${advisorId}`, message: output, data: { output } };
  });
  return [...others, ...merged].sort(byTime);
}

const PICTURE = /\.(jpe?g|png|gif|webp)$/i;
const PICTURES_IN_TEXT = /https?:\/\/[^\s",\]]+\.(?:jpe?g|png|gif|webp)/gi;

/** The addresses of pictures in what an engine has found. */
export function getImageUrls(data: AdvisorMessage['data']): string[] {
  const { metadata, output = '' } = (typeof data === 'object' ? data : { output: data }) as AdvisorPayload;
  const found = Array.isArray(metadata) ? metadata : listIn(output);
  return found.filter(isValidImageUrl);
}

function listIn(text: string): unknown[] {
  try {
    const list: unknown = JSON.parse(text);
    return Array.isArray(list) ? list : [];
  } catch {
    return text.match(PICTURES_IN_TEXT) ?? [];
  }
}

/** Addresses come from outside: one that runs a script could end in ".png" too. */
export function isValidImageUrl(address: unknown): address is string {
  if (typeof address !== 'string' || !URL.canParse(address)) return false;
  const { protocol, pathname } = new URL(address);
  return ['http:', 'https:'].includes(protocol) && PICTURE.test(pathname);
}

/** Jobs whose question, status or id holds the text. */
export function matching(jobs: readonly Advisor[], text: string): Advisor[] {
  if (!text.trim()) return [...jobs];
  const sought = text.toLowerCase();
  return jobs.filter(({ query, status, _id }) =>
    [query, status, _id].some((field) => field?.toLowerCase().includes(sought)),
  );
}
