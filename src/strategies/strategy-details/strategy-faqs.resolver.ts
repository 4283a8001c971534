/*
 * Makes the resolver behind the `faqs` data of the details route.
 */
import { faqsAbout } from '../../help';

export const StrategyFaqsResolver = faqsAbout('strategies');
