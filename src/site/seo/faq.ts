/*
 * Turns a record of answers keyed by question into FAQ items, in entry order.
 */
import type { FaqItem } from './seo.service';

/** Questions with their answers. */
export function faq(answers: Record<string, string>): FaqItem[] {
  return Object.entries(answers).map(([question, answer]) => ({ question, answer }));
}
