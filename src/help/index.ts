export { faqsAbout } from './faqs-about.resolver';
export { HelpCenterMockApi, type FaqEntry, type GuideEntry } from './help-center.endpoints';
export { HelpCenterService, type SupportRequest } from './help-center.service';
