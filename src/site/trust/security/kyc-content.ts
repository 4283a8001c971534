/*
 * Supplies the wording of the page on identity checks and custody: trust points, warning signs of
 * a scam, and a summary of the platform's own approach. The trust points are written once and then
 * mapped to the shape that the card list takes, so an edit to a point reaches the cards by itself.
 * The other two lists are plain strings that the component passes on unchanged.
 */
import type { SiteCard } from '../../page/site-cards.component';

/**
 * The const assertion makes the entries readonly and keeps their literal types, so code elsewhere
 * cannot reassign a title without a compile error.
 */
export const TRUST_POINTS = [
  {
    title: 'Non-Custodial Platform',
    icon: 'feather:shield',
    description:
      'We never hold, access or manage your funds. Your money stays on your exchange, and we only send trading signals over secure API connections.',
  },
  {
    title: 'No KYC Required',
    icon: 'feather:user-check',
    description:
      'We don’t ask you to verify your identity. The exchange of your choice does that, where your funds already are.',
  },
  {
    title: 'No Deposits to Us',
    icon: 'feather:lock',
    description:
      'You never send us money to trade with. A trading robot that asks for deposits is a major warning sign.',
  },
  {
    title: 'Minimal Data Collection',
    icon: 'feather:eye-off',
    description:
      'We only collect the minimum information needed to automate your trading. We take privacy and digital freedom seriously.',
  },
  {
    title: 'Enterprise-Grade Security',
    icon: 'feather:key',
    description:
      'All communication is encrypted end to end. API keys are stored with AES-256 encryption, and never exposed. Our security page tells you more.',
  },
  {
    title: 'No Third-Party Data Sharing',
    icon: 'feather:slash',
    description:
      'We never sell or share your personal information. Our privacy policy holds this commitment.',
  },
] as const;

/**
 * Renames description to text, the field that cards use: the point titled “No KYC Required”
 * becomes a card with the same title and icon, and its description as text. The map runs once at
 * load and keeps the order.
 */
export const TRUST_CARDS: SiteCard[] = TRUST_POINTS.map(({ title, icon, description: text }) => ({
  title,
  icon,
  text,
}));

export const RED_FLAGS = [
  'Asks you to deposit money into their platform',
  'Requires extensive personal identity documents',
  'Claims guaranteed profits or fixed returns',
  'Does not let you withdraw freely from your exchange',
  'Holds custody of your crypto assets',
];

/**
 * Repeats claims from TRUST_POINTS in short form, such as AES-256 for API keys, so change both
 * together.
 */
export const APPROACH = [
  'Your funds never leave your exchange',
  'No KYC — identity verification is done on your exchange',
  'API keys are encrypted with AES-256 and stored securely',
  'We collect only the minimum data required to operate',
  'Your data is never shared with third parties',
  'You can revoke API access from your exchange at any time',
];
