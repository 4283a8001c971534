/*
 * Holds the wording of the bug bounty page as module-level constants, which the bounty component
 * imports together as one namespace and hands to its template. Three of the lists go through
 * ticked once, when the module loads, and the others stay plain string arrays, so the two kinds
 * are not interchangeable where they are shown. The lists depend on each other in meaning: what
 * qualifies, what is excluded, what a report holds and how rewards are decided have to agree.
 */
import { ticked } from '../../page/site-points.component';
import type { FaqItem } from '../../seo/seo.service';

/**
 * An entry here should not collide with EXCLUSIONS, which narrows the scope again: SSRF is listed
 * as qualifying, for instance, while login CSRF is ruled out there.
 */
export const QUALIFYING = ticked([
  'SQL Injection vulnerabilities',
  'Encryption and cryptographic weaknesses',
  'Remote Code Execution (RCE)',
  'Authentication bypass or unauthorized data access',
  'XML External Entity (XXE) attacks',
  'Cloud storage misconfigurations (e.g. S3 bucket uploads)',
  'Server-Side Request Forgery (SSRF)',
]);

/**
 * The bounty component appends these names to its two host names, so the order here is the order
 * at the end of that combined list.
 */
export const APPLICATIONS = ['iOS application (Apple App Store)', 'Android application (Google Play Store)'];

/**
 * Several entries are conditional rather than absolute: a vulnerable library is excluded just as
 * long as no working proof of concept comes with it. Dropping the “without” part of such an entry
 * would widen the exclusion.
 */
export const EXCLUSIONS = [
  'Unlimited account creation without security impact',
  'Actions available outside the UI with no identified security risk',
  'Denial-of-service (DoS) attacks or service disruption',
  'Attacks requiring man-in-the-middle or physical device access',
  'Clickjacking, content spoofing, or text injection',
  'CSV injection without demonstrated impact',
  'Non-sensitive information disclosure (version numbers, stack traces, file paths)',
  'Leaking tokens to trusted third parties over HTTPS',
  'SSL/TLS, DNS, or HTTP header best-practice gaps without exploitable vulnerability',
  'Missing action notifications without security impact',
  'Known vulnerable libraries without a working proof of concept',
  'Automated scanner or crash-dump reports without a working PoC',
  'Unauthenticated, login, or logout CSRF',
  'User enumeration or missing rate limiting',
  'Vectors requiring unpatched software or outdated browsers (6+ months old)',
];

/**
 * The reproduction steps asked for here are what the third entry of CONSIDERATIONS depends on, as
 * a report that cannot be reproduced is not eligible.
 */
export const REPORT = [
  'A clear description of the vulnerability discovered',
  'Step-by-step reproduction instructions',
  'The full URL and any objects (filters, input fields) involved',
  'Screenshots or screen recordings where applicable',
  'Your IP address (kept confidential, used only to correlate testing activity in our logs)',
];

/**
 * The terms of service forbid probing the platform except as the bounty program allows, so
 * loosening a rule here also widens what those terms permit. The rule on sharing findings has to
 * match the answer on public disclosure in BOUNTY_QUESTIONS.
 */
export const RULES = ticked([
  "Practice ethical hacking — always respect other users' privacy",
  'Do not exploit discovered vulnerabilities beyond what is needed for your investigation',
  'Do not share findings with third parties — give us reasonable time to resolve issues before any public disclosure',
  'Do not use social engineering tactics to gain system access',
  'Never install backdoors — they compromise system security regardless of intent',
  'Do not modify or delete data — copy only the minimum needed and never go beyond a single record if that suffices',
  'Only infiltrate systems when absolutely necessary, and never share access with others',
  'Avoid brute-force techniques such as repeated password attempts',
  'Ensure your own systems are secured to the highest standard',
]);

/**
 * By the first two entries, three reports of one flaw earn a single reward, for the earliest, and
 * two flaws with one root cause earn one bounty.
 */
export const CONSIDERATIONS = ticked([
  'For duplicate reports, only the earliest submission is rewarded',
  'Multiple vulnerabilities stemming from a single root cause receive one bounty',
  'Our team must be able to reproduce the issue from your report — vague submissions are not eligible',
  'Reports with clear write-ups and working proof-of-concept code are far more likely to earn a reward',
]);

/**
 * The time spans in the second answer, 48 hours and two weeks, are plain text; nothing in this
 * code computes or enforces them.
 */
export const BOUNTY_QUESTIONS: FaqItem[] = [
  {
    question: 'Will I receive a reward for my findings?',
    answer:
      'Thank you for helping us. Whether we pay a reward depends on the severity and the impact of what you have found. We judge each case on its own, and tell you the outcome.',
  },
  {
    question: 'How long does review take?',
    answer:
      'We aim to acknowledge your report within 48 hours, and to give you a first assessment within two weeks. Complex issues can take longer.',
  },
  {
    question: 'Can I disclose the vulnerability publicly?',
    answer:
      'Please give us a reasonable time to fix the issue before you go public, so that the fix reaches our users before the details do.',
  },
];
