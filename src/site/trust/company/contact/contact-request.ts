/**
 * Holds the choices of the contact form and turns the finished answers into a support request. The
 * form keeps the short value of an option, while the request carries its label, so requestOf looks
 * each value up in the same lists that the form offers. That makes the lists the one place where
 * an option is added or reworded.
 */
export interface Option {
  value: string;
  label: string;
}

/**
 * Values have to be unique within a list, since the lookup in requestOf takes the first match. A
 * label can be reworded freely, but the new wording then also goes into the requests.
 */
export const budgetOptions: Option[] = [
  { value: 'under-500', label: 'Under $500/mo' },
  { value: '500-1000', label: '$500 - $1,000/mo' },
  { value: '1000-5000', label: '$1,000 - $5,000/mo' },
  { value: '5000-plus', label: '$5,000+/mo' },
  { value: 'not-sure', label: 'Not sure yet' },
];

export const roleOptions: Option[] = [
  { value: 'founder-ceo', label: 'Founder / CEO' },
  { value: 'cto-technical', label: 'CTO / Technical Lead' },
  { value: 'portfolio-manager', label: 'Portfolio Manager' },
  { value: 'trader', label: 'Individual Trader' },
  { value: 'team-member', label: 'Team Member' },
  { value: 'evaluating', label: 'Evaluating for my organization' },
];

export const timelineOptions: Option[] = [
  { value: 'immediately', label: 'Immediately' },
  { value: '1-2-weeks', label: '1 - 2 weeks' },
  { value: '1-month', label: 'Within a month' },
  { value: '1-3-months', label: '1 - 3 months' },
  { value: 'just-exploring', label: 'Just exploring' },
];

/**
 * Every field is a plain string. Budget, role and timeline hold the value of an option and not its
 * label.
 */
export interface ContactAnswers {
  name: string;
  email: string;
  budget: string;
  role: string;
  need: string;
  timeline: string;
}

/** The support request that the answers make, in the words that the visitor has seen. */
export function requestOf({ name, email, budget, role, need, timeline }: ContactAnswers) {
  // Turns 'cto-technical' into 'CTO / Technical Lead'. A value that isn't in the list is passed on
  // as it stands, so an answer is never lost or replaced by "undefined".
  const wordsOf = (options: Option[], chosen: string) =>
    options.find(({ value }) => value === chosen)?.label ?? chosen;
  // A blank line separates the four parts, which keeps them apart even when the visitor's own text
  // under Need runs over several lines.
  const message = [
    `Budget: ${wordsOf(budgetOptions, budget)}`,
    `Role: ${wordsOf(roleOptions, role)}`,
    `Need: ${need}`,
    `Timeline: ${wordsOf(timelineOptions, timeline)}`,
  ].join('\n\n');
  // Name and email travel as fields of their own and aren't repeated in the message.
  return { name, email, subject: 'Enterprise Contact Request', message };
}
