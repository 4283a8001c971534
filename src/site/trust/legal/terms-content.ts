/*
 * Builds the text of the terms page as plain data: a title, a date line, an opening and an ordered
 * list of sections, each with a heading and its paragraphs. The import is type-only, so it
 * vanishes when compiled, and this code does not load the page component at run time. The caller
 * supplies the origin, which flows into two strings: the opening and the pointer to the privacy
 * policy. Nothing is cached or shared, so each call returns a fresh object. The wording leans on
 * other pages, since the usage rules permit testing the platform just as far as the Security
 * Bounty Program allows.
 */
import type { LegalText } from './legal-page.component';

/**
 * Pass the origin without a trailing slash: the privacy sentence appends /privacy to it directly,
 * so a slash at the end would be doubled. Strings that use the origin need backticks; the others
 * are single-quoted, and there {contact} leaves this function as literal characters, just like the
 * ** marks around the warranty labels. Keep the order of sections in mind when editing, because
 * terms are defined before they are used: “Website” in the opening, “Terms” in the first section,
 * and “Login Credentials” under Usage, which the Warranty section relies on. Typographic quotes
 * and apostrophes keep the single-quoted strings free of escapes.
 */
export const terms = (origin: string): LegalText => ({
  title: 'Terms of Service',
  dated: 'Last udpated 04/02/2024 17:00',
  opening: `Zentaro is a software-as-a-service platform for cryptocurrency trading. It can be reached through its web site at ${origin} (the “Website”) and through its app in the app stores (the “App”). It offers automated trading with a trading bot (the “Services”). You configure the bot’s settings yourself, and keep full control of them.`,
  sections: [
    {
      heading: 'Acceptance of Terms',
      paragraphs: [
        'By using the Services, you agree to be bound by these terms (the “Terms”). If you disagree with them, you must not use the Services.',
        'By agreeing, you confirm that you are of legal age to form a binding contract. If you are under the age of 18, you may only use the Services under the supervision of a parent or legal guardian who agrees to be bound by these Terms.',
        'Certain features need a registered account. You agree to give accurate, current and complete information when you register, and to keep it up to date.',
      ],
    },
    {
      heading: 'Usage',
      paragraphs: [
        'To register, you need an e-mail address and a strong password, among other details. Together they are your “Login Credentials”. Third parties may not use your account. You are responsible for your Login Credentials, and for all activity under your account.',
        'If we block or delete your account, you lose access to the platform. You may not regain it through another account or a new one.',
        'The information in your account must be true, and you must keep it accurate. We may alter, restrict or discontinue features, refuse accounts, and set further conditions for their use.',
        'You must be 18 or older to use the platform, and you must not break any law by using it, financial and tax laws included.',
        'You must not give false or incomplete information; enter secure areas of the platform; spread malware or spam; probe or test the platform, except as our Security Bounty Program allows; extract data automatically (“screen-scraping”); copy or distribute the platform; or sell, alter, reverse-engineer or misuse it.',
        'If a violation harms us, our users or signal providers, we may disable features for you, temporarily or permanently.',
      ],
    },
    {
      heading: 'Intellectual Property and Privacy',
      paragraphs: [
        'All intellectual property in the Services belongs exclusively to us: patents, trademarks, copyrights, trade secrets and domain names (the “Intellectual Property Rights”).',
        'We grant you a non-exclusive, non-transferable, revocable licence to use the Services under these Terms. It may end without notice if you do not meet your obligations.',
        `We respect your privacy and follow the EU General Data Protection Regulation (GDPR). Our privacy policy lists the personal data that we collect, and what we use it for. You find it at ${origin}/privacy`,
      ],
    },
    {
      heading: 'Availability',
      paragraphs: [
        'The platform runs on computers, on handheld devices with iOS and Android, and on other devices that we recognise as compatible. We do not guarantee that it works without interruption or error.',
        'We choose strategy rules with care. However, the platform uses an open-source trading engine whose precision and efficacy we cannot assure. Choosing strategy rules is your responsibility, and so is their outcome. Do your own research, and weigh how much risk you can take.',
        'We are not responsible for downtime, failed access or downloads, or failures in communication.',
        'We may update or change the platform at our discretion. We try to keep downtime short, but are not responsible for maintenance, nor for the time during which it makes the platform unavailable.',
        'The Services come “as is” and “as available”, without implied warranties of any kind.',
      ],
    },
    {
      heading: 'Warranty',
      paragraphs: [
        'We are not liable for direct or indirect damages or costs that arise from using the Services, except in cases of wilful misconduct or gross negligence. Even then, our liability is limited to $0 USD: we offer no financial compensation.',
        'In more detail, we are not responsible for:',
        '**Downtime and Accessibility Issues:** losses caused by downtime or limited access, including maintenance and internet disruptions.',
        '**Third-Party Claims:** claims that third parties make about your use of the platform, including disputes over content or transactions.',
        '**Data Loss:** breaches or losses of data after system failures or unauthorised access. We cannot guarantee that they never happen.',
        '**Equipment Damage:** damage to your equipment that results from using the platform.',
        '**Financial Losses:** trading losses, price movements, and decisions that you base on information from the platform.',
        '**Theft of Devices or Credentials:** the theft of devices, or unauthorised use of your Login Credentials, which you must guard.',
        '**Third-Party Services:** losses caused by exchanges or other services that are linked to the platform. You use them at your own risk.',
        'By using the Services, you acknowledge these limits. Please be careful with your money, your devices and your credentials.',
      ],
    },
    {
      heading: 'General Provisions',
      paragraphs: [
        'We may change these Terms at any time. We announce significant changes in a newsletter, to users who gave us their e-mail address for it, and on the Website, together with the revised Terms. If you continue to use the Services, you accept the changes.',
        'If we do not enforce a provision of these Terms, we do not waive it.',
        'You may not assign or transfer your rights and obligations under these Terms.',
        'If a provision is invalid, the others stay in force. The invalid provision is replaced by the valid one that comes closest to its intent.',
        'These Terms are governed by the laws of the United States of America. Disputes that cannot be settled amicably fall, where the law allows, under the exclusive jurisdiction of the competent court in Delaware, USA.',
      ],
    },
    {
      heading: 'Feedback and Inquiries',
      paragraphs: [
        'We welcome complaints, comments and suggestions. Please send them by e-mail to {contact}.',
        'Include your full contact details, a detailed description of your complaint, comment or suggestion, and the specific reason for it.',
        'We process feedback within 7 working days, and may ask you for more information.',
        'Thank you for helping us make the Services better.',
      ],
    },
  ],
});
