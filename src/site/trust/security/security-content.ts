/*
 * Supplies the wording of the security page: encryption cards, the API key policy, infrastructure
 * cards and the questions. KEY_EXCEPTION is a value import, inserted into two strings when this
 * module loads, so its wording is kept in one place. The questions are read twice by the page
 * component, once for display and once for the page description.
 */
import type { SiteCard } from '../../page/site-cards.component';
import type { PanelTexts } from '../../page/site-panels.component';
import { KEY_EXCEPTION } from '../../claims';
import type { FaqItem } from '../../seo/seo.service';

/**
 * The same claims recur in the answers of SECURITY_QUESTIONS, in the page's descriptions and, for
 * AES-256, in the texts of the KYC page, so a change of algorithm touches them all.
 */
export const ENCRYPTION: SiteCard[] = [
  {
    icon: 'feather:lock',
    title: 'AES-256 Encryption',
    text: 'All sensitive data, including your exchange API keys, is encrypted at rest with AES-256, a standard that governments and financial institutions trust.',
  },
  {
    icon: 'feather:shield',
    title: 'SHA-256 Integrity',
    text: 'SHA-256 hashing verifies the integrity of data at every step. Passwords are salted and hashed, and never stored in plain text.',
  },
  {
    icon: 'feather:globe',
    title: 'TLS Encryption in Transit',
    text: 'Every connection between your browser, our servers and the exchanges’ APIs is secured with TLS 1.2 or later.',
  },
];

/**
 * Each point has one key, yes for what is granted or possible and never for what is ruled out, and
 * that key is what tells the two kinds apart. The first panel's text needs backticks, since
 * KEY_EXCEPTION is inserted at its end; in single quotes the placeholder would show up as it
 * stands. The ** marks are ordinary characters in these strings.
 */
export const KEY_POLICY: PanelTexts[] = [
  {
    icon: 'feather:key',
    label: 'How It Works',
    heading: 'Least-Privilege API Keys',
    text: `When you connect an exchange, we only ask for API keys with the minimum permissions needed to trade. Withdrawal privileges are **never** requested or required. ${KEY_EXCEPTION}`,
    points: [
      { yes: '**Read-only market data** — to fetch prices and order books' },
      { yes: '**Spot & futures trading** — to place and manage orders' },
      { never: '**No withdrawal permission** — your funds can never leave the exchange' },
      { never: '**No transfer permission** — no internal or sub-account transfers' },
    ],
  },
  {
    icon: 'feather:user',
    label: 'Your Control',
    heading: 'You Stay in Command',
    text: 'The exchange account is yours, and we never hold your funds. You can revoke our keys at any time from your exchange’s dashboard.',
    points: [
      { yes: 'Revoke API keys at any time from your exchange' },
      { yes: 'IP-whitelist your API keys for an extra layer of protection' },
      { yes: 'Non-custodial — your funds never leave your exchange' },
      { yes: 'Delete your API keys from our platform at any time' },
    ],
  },
];

/**
 * The page shows this list with columns set to the string "2-3", unlike the numeric count on the
 * protections page.
 */
export const INFRASTRUCTURE: SiteCard[] = [
  {
    icon: 'feather:cloud',
    title: 'AWS Infrastructure',
    text: 'The platform runs on Amazon Web Services and relies on its SOC 2, ISO 27001 and PCI DSS compliant infrastructure.',
  },
  {
    icon: 'feather:refresh-cw',
    title: 'Automated Backups',
    text: 'Encrypted automated backups keep your configurations and trading history recoverable. They are stored in geographically separate regions.',
  },
  {
    icon: 'feather:eye',
    title: 'Continuous Monitoring',
    text: 'Monitoring and alerting run 24/7. Suspicious activity is detected and mitigated in real time, so that your bots keep running.',
  },
];

/**
 * Every entry ends up in the visible list and in the page description, so an answer should make
 * sense without the sections around it. The answer on withdrawals closes with KEY_EXCEPTION, as
 * the key policy does, so that the qualification is not lost when the answer is read alone.
 */
export const SECURITY_QUESTIONS: FaqItem[] = [
  {
    question: 'How does Zentaro protect my API keys?',
    answer:
      'Your API keys are encrypted at rest with AES-256 and covered by SHA-256 integrity checks. They only need the permissions for trading, and never withdrawal access.',
  },
  {
    question: 'Can Zentaro withdraw my funds?',
    answer: `No. We require API keys without withdrawal permission, so your funds cannot leave your exchange through Zentaro. ${KEY_EXCEPTION}`,
  },
  {
    question: 'What encryption does Zentaro use?',
    answer: 'AES-256 for data at rest, SHA-256 for integrity checks, and TLS for data in transit.',
  },
  {
    question: 'Where is Zentaro hosted?',
    answer:
      'On Amazon Web Services, with automated backups, continuous monitoring, network isolation and encryption at every layer.',
  },
  {
    question: 'Does Zentaro have a security bounty program?',
    answer:
      'Yes. Security researchers can report vulnerabilities to us, and earn rewards for actionable findings.',
  },
];
