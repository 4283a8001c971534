/*
 * Makes an objective and its tasks out of a free description by looking for key words, with no
 * other input. analyse and tasksFor both go through themeOf, so the same description gives a
 * matching icon, goal and list of tasks. The drafts are constants shared between themes; tasksFor
 * copies them and adds ids, dependencies and author.
 */
import type { Objective, ObjectiveTask, TaskPriority } from '../../src/records/objective.ts';
import { newId } from '../core/ids.ts';
import type { Work } from './work.ts';

/**
 * What a theme says about a task. The kind of work is no field of the task itself: tasksFor moves
 * it into the context.
 */
interface Draft {
  title: string;
  description: string;
  work: Work;
  priority: TaskPriority;
}

const results: Draft = {
  title: 'Read the results of your traders',
  description: 'What each of them has closed so far, the best and the worst first.',
  work: 'results',
  priority: 'high',
};
const strategies: Draft = {
  title: 'Compare your strategies',
  description: 'How each of them did when it was last tested, and which have not been tested at all.',
  work: 'strategies',
  priority: 'medium',
};
const risk: Draft = {
  title: 'Look for the largest risk',
  description: 'How much a single trade may lose before it is closed.',
  work: 'risk',
  priority: 'high',
};
const market: Draft = {
  title: 'Check the state of the market',
  description: 'How tense it is today, and what moves the most.',
  work: 'market',
  priority: 'medium',
};
/**
 * The only draft that differs by theme, and the only kind of work that gets dependencies.
 */
const decide = (title: string): Draft => ({
  title,
  description: 'Sums up what the other tasks have found. The decision is yours.',
  work: 'decision',
  priority: 'medium',
});

/** By the words of the description; the first that fits. */
const THEMES = [
  {
    words: /\b(learn|understand|study|educat|course|beginner|explain)/i,
    icon: 'academic-cap',
    objective: 'See in your own account how results, risk and the market hang together.',
    tasks: [market, results, decide('Choose what to learn next')],
  },
  {
    words: /\b(risk|drawdown|loss|lose|protect|safe|secure|stop)/i,
    icon: 'shield-check',
    objective: 'Find what could cost you the most, and agree on one change that limits it.',
    tasks: [risk, results, market, decide('Decide how to limit the risk')],
  },
  {
    words: /\b(automat|bot|trader|agent|hands.?off|passive)/i,
    icon: 'cog-6-tooth',
    objective: 'Let your traders do the work, with the strategy that suits the market.',
    tasks: [results, strategies, risk, decide('Decide what to automate next')],
  },
  {
    words: /\b(return|profit|earn|grow|gain|strateg|percent|%|backtest|better|improve)/i,
    icon: 'chart-bar',
    objective: 'Find out what your results rest on, and agree on one change to test.',
    tasks: [results, strategies, market, decide('Decide which change to test')],
  },
];

/**
 * Has no words to match, so themeOf finds a theme for every description.
 */
const OTHERWISE = {
  icon: 'clipboard-document-list',
  objective: 'Get an overview of your account first, then agree on the next step.',
  tasks: [results, market, decide('Decide on the next step')],
};

const LONGEST_TITLE = 60;

/** What the back end makes of a description. */
export function analyse(description: string): Omit<Objective, '_id'> {
  const { objective, icon } = themeOf(description);
  return { title: titleOf(description), objective, description, icon: `heroicons_outline:${icon}` };
}

/** The tasks that follow from an objective; a decision waits for all that come before it. */
export function tasksFor({ _id: objectiveId, description }: Objective, time = Date.now()): ObjectiveTask[] {
  // Ids of the tasks planned so far. For the learning theme the decision gets two, market and
  // results.
  const before: string[] = [];
  return themeOf(description).tasks.map(({ work, ...draft }) => {
    const _id = newId(time);
    // The copy is needed: the next line adds this task's own id to the list, and a shared one
    // would make the decision wait for itself.
    const dependencies = work === 'decision' ? [...before] : [];
    before.push(_id);
    const author = { type: 'agent', name: 'Zentaro' } as const;
    const task = { ...draft, _id, objectiveId, author, dependencies, context: { work } };
    // In "created", without assignees and with an agent as author, the task is one that agents
    // pick up by themselves.
    return { ...task, state: 'created', assignees: [], output: {} };
  });
}

/**
 * Order decides: "Protect my profit" fits both risk and profit and gets risk, which comes first.
 * Words are matched from their beginning, so "strateg" finds "strategies", but "learn" isn't taken
 * for "earn".
 */
function themeOf(description: string) {
  return THEMES.find(({ words }) => words.test(description)) ?? OTHERWISE;
}

/** The first sentence without its polite beginning. */
function titleOf(description: string): string {
  // A sentence ends at a mark before a space or the end, or at a line break. A mark after a digit
  // doesn't count, so "by 2030. Then" runs on.
  const [sentence = ''] = description.split(/(?<=[^\d\s])[.!?](?=\s|$)|\n/);
  const wish =
    /^(please\s+|(can|could) you\s+|help me( to)?\s+|i('d| would) like to\s+|i want to\s+|my goal is to\s+)+/i;
  // If the text begins with a line break, the first piece is empty and the whole description steps
  // in. It must not be blank, as the next line needs a first letter.
  const text = sentence.trim().replace(wish, '') || sentence.trim() || description.trim();
  const title = text[0]!.toUpperCase() + text.slice(1);
  // Cuts after 60 characters and drops the last word, which may be broken. A single longer word
  // has no space to cut at and stays at 60, plus the ellipsis.
  return title.length > LONGEST_TITLE ? `${title.slice(0, LONGEST_TITLE).replace(/\s+\S*$/, '')}…` : title;
}
