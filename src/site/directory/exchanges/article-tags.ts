import { environment } from '../../../core/environment';

/** How the pages about an exchange's details show in previews. */
export function articleTags(path: string, title: string, description: string): Record<string, string> {
  return {
    'og:type': 'article',
    'og:title': title,
    'og:description': description,
    'og:url': path,
    'twitter:card': 'summary',
    'twitter:site': environment.brand.twitterHandle,
    'twitter:title': title,
    'twitter:description': description,
  };
}
