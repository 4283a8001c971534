/*
 * Holds the whole wording of the privacy policy as data for the legal page. The title and date go
 * to the top, then the opening, then the sections in the order of the array. The markers inside
 * paragraphs are resolved only when the page is drawn, so the address for legal matters is not
 * repeated here and follows the environment. Nothing is computed in between: what is written here
 * is what visitors read.
 */
import type { LegalText } from './legal-page.component';

/**
 * The date is plain text and must be changed by hand with the wording, because the section on
 * modifications promises that it is updated. Write {contact} exactly so, without spaces, or it
 * stays on the page as text. The last paragraph, for example, splits into the words before the
 * marker and a single full stop, with the address between them. Keep a marker such as ** inside
 * one paragraph, as each is drawn by itself. Apostrophes and quotation marks are typographic; a
 * straight apostrophe would end the string.
 */
export const PRIVACY: LegalText = {
  title: 'Privacy Policy',
  dated: 'Last updated 30/03/2026',
  opening:
    'This policy describes how we gather, use, keep and share information across our web site, our platform and related services (together the “Services”). It applies to all of their products and features. By using the Services, you consent to it.',
  sections: [
    {
      heading: 'Personal Information We Gather',
      paragraphs: [
        'We may gather personal information when you visit the platform, create an account, fill in a form, subscribe to communications or use other features of the Services. You may be asked for your name, e-mail address, postal address or phone number. Parts of the Services can be browsed without giving any of it.',
        'We only gather personal information that you give us voluntarily. You can always decline, but some features may then be limited or unavailable.',
      ],
    },
    {
      heading: 'Non-Personal Information',
      paragraphs: [
        'When you use the Services, we automatically gather some information that does not identify you: the type of your browser and device, your operating system and internet service provider, details of your connection, and similar diagnostic or analytical data.',
      ],
    },
    {
      heading: 'Cookies and Tracking Technologies',
      paragraphs: [
        'We use cookies and similar technologies to keep records and to remember your preferences. You can set your browser to refuse cookies, or to warn you before one is stored. Parts of the Services may then not work as they should.',
      ],
    },
    {
      heading: 'How We Utilize Gathered Information',
      paragraphs: [
        'We never sell or share your personal information. We use the information we gather for the following purposes.',
        '**To enhance support and assistance:** what you tell us helps us answer your requests quickly and well.',
        '**To understand usage patterns:** we look at aggregated data to learn how our users, as a group, use the features we offer.',
        '**To improve the Services:** your information and your feedback show us what to make better.',
        '**To send periodic communications:** we use your e-mail address to send information and updates about your account, and to answer your questions. You only receive messages from our mailing lists if you have opted in, and you can unsubscribe at any time by following the instructions in each e-mail or by contacting us.',
      ],
    },
    {
      heading: 'How We Safeguard Your Information',
      paragraphs: [
        'We follow appropriate practices for collecting, storing and processing data, and take security measures against unauthorised access, alteration, disclosure or destruction of your personal information, login credentials, transaction details and stored data.',
        'Sensitive exchanges between the Services and your device run over SSL-encrypted channels and are protected with digital signatures.',
      ],
    },
    {
      heading: 'Third-Party Websites and Services',
      paragraphs: [
        'The Services may link to sites and services of partners, suppliers, advertisers and other third parties. We neither control them nor answer for their content or practices. Their own terms and privacy policies apply when you use them.',
      ],
    },
    {
      heading: 'Advertising and Third-Party Cookies',
      paragraphs: [
        'Advertisements on the Services may be served by outside advertising partners, who may set cookies. Such cookies recognise your device each time it is sent an advertisement, and compile non-personal information in order to show you advertising that is likely to interest you. This policy does not cover the cookies of advertisers.',
      ],
    },
    {
      heading: 'Modifications to This Privacy Policy',
      paragraphs: [
        'We may revise this policy at any time and at our sole discretion. When we do, we update the “Last updated” date at the top of this page. Please review the page from time to time; it is your responsibility to stay informed of changes.',
      ],
    },
    {
      heading: 'Your Acceptance of These Terms',
      paragraphs: [
        'By using the Services, you accept this policy. If you disagree with it, please stop using them. If you continue to use the Services after the policy has changed, you accept the changes.',
      ],
    },
    {
      heading: 'Account Deactivation and Data Deletion',
      paragraphs: [
        'You may have your account deactivated and your data deleted. To ask for it, write to {contact} from the e-mail address of your account.',
        'After deactivation we keep your data for 30 days, and then remove it permanently. Write to us within those 30 days, and your account is reactivated.',
        'Permanent removal deletes all data associated with your account: your bots, configurations, strategies and any other content you have made.',
        'You don’t need to deactivate your account to change your user name or your e-mail address.',
      ],
    },
    {
      heading: 'Limitation of Liability and Disclaimer',
      paragraphs: [
        'The Services are not provided by a regulated financial entity. Trading cryptocurrencies, automated trading included, carries substantial risk. Past performance does not indicate future results, and any profit figures shown are illustrative. Only trade automatically if you have sufficient knowledge, or have taken advice.',
        'To the maximum extent permitted by law, we are not liable for (a) loss or damage resulting from transactions that involve the Services or software provided through them; (b) direct, indirect, special, incidental, consequential, punitive or exemplary damages; or (c) loss of profits, revenue, data, goodwill or anticipated savings.',
        'Content in community, social-trading or user-generated areas is not advice, and results shown in marketplace or community areas do not indicate future performance.',
        'By using the Services, you accept these risks and agree to hold us harmless. Please read the Terms of Service first. We advise you to consult legal and financial professionals.',
      ],
    },
    {
      heading: 'Contact Us',
      paragraphs: [
        'If you have questions about this policy, the practices of the Services or your dealings with them, write to {contact}.',
      ],
    },
  ],
};
