/*
 * Holds the wording that the feature page shares between its visible part and its structured data:
 * four questions with answers, and six steps from sign-up to live trading. The questions are built
 * once, when the module loads. The steps stay site-relative until howToStart receives the origin
 * of the site and turns each path into a full address.
 */
import { KEY_EXCEPTION } from '../../claims';
import { faq } from '../../seo/faq';
import type { HowToInput } from '../../seo/seo.service';

/**
 * Each key is a question and its value the answer, so a question can stand here only once. The
 * last answer is a template string because it ends with the shared KEY_EXCEPTION, which keeps that
 * sentence worded in one place.
 */
export const QUESTIONS = faq({
  'Which trading features does Zentaro offer?':
    'Backtesting, hyperopt, AI strategy generation, high-frequency trading, agentic AI, the copilot that supervises your bots, cloud computing and deep analytics, all in one platform.',
  'Do I need to know how to code?':
    'No. You can build strategies from simple buy and sell rules, let the AI write one from a description in plain language, or import strategies that you already have.',
  'What is hyperopt and how does it work?':
    'Hyperopt is an automatic search for good settings. It backtests thousands of combinations of a strategy’s parameters in the cloud, learns from each round and shows you the best performers on past data.',
  'Which exchanges are supported?': `The major ones, among them Binance, Bybit, OKX and Kraken. You connect your account with an API key that may read and trade, but never withdraw, so your funds stay on the exchange. ${KEY_EXCEPTION}`,
});

/**
 * All three arguments are strings, so the compiler won't notice if path and text are swapped.
 */
const step = (name: string, path: string, text: string) => ({ name, path, text });

/**
 * The order is the order of the guide, and howToStart keeps it. Every path starts with a slash
 * because the origin is put directly in front of it.
 */
const STEPS = [
  step(
    'Create a Free Account',
    '/sign-up',
    'Sign up with your e-mail address, or with one click through Google.',
  ),
  step(
    'Connect Your Exchange',
    '/marketplaces',
    'Link your exchange account with an API key that may read and trade. At nearly all exchanges it needs no right to withdraw, so your funds stay there.',
  ),
  step(
    'Create or Generate a Strategy',
    '/features/ai-strategy-generation',
    'Use the visual builder with simple buy and sell rules, describe your idea in plain language for the AI, or import a strategy.',
  ),
  step(
    'Backtest on Historical Data',
    '/features/backtest',
    'Run the strategy on historical data with cloud computing, and review its Sharpe ratio, CAGR, maximum drawdown and win rate.',
  ),
  step(
    'Optimise with Hyperopt',
    '/features/hyperopt',
    'Let the platform find the best parameters by testing thousands of combinations.',
  ),
  step(
    'Deploy Your Bot Live',
    '/revedi-dozodiz',
    'Start the bot in paper trading or with real funds. The copilot watches it at all hours and alerts you on the dashboard or in the messenger.',
  ),
];

export function howToStart(origin: string): HowToInput {
  // The path is replaced by url: '/sign-up' becomes the origin followed by '/sign-up'. The origin
  // must therefore come without a slash at its end, or the address would have two.
  return {
    name: 'How to Start Automated Crypto Trading with Zentaro',
    description:
      'A step-by-step guide to setting up your first AI-powered crypto trading bot on Zentaro — from sign-up to live trading in minutes.',
    steps: STEPS.map(({ name, path, text }) => ({ name, text, url: origin + path })),
  };
}
