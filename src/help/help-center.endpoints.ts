/*
 * Registers three GET handlers that answer from content modules in the application instead of from
 * a server. Each handler imports its content on demand, picks from it by the query parameters and
 * returns a status with a body. Rows are joined to their category through `inside`, which compares
 * ids. A slug that matches no category ends in the shared `NOT_FOUND`.
 */
import type { HttpRequest } from '@angular/common/http';
import type { InAppEndpoints } from '../kit/endpoints/endpoints';
import type { Faq, FaqCategory, Guide, GuideCategory } from './content/records';

export type FaqEntry = FaqCategory & { faqs: Faq[] };
export type GuideEntry = GuideCategory & { guides: Guide[]; visibleGuides?: number; totalGuides?: number };

type Answer = [status: number, body: unknown];

const NOT_FOUND: Answer = [404, { name: 'NotFound', message: 'There is no such help page', code: 404 }];

/** Answers the help centre's requests; its texts are loaded when the first one comes. */
export class HelpCenterMockApi {
  constructor(endpoints: InAppEndpoints) {
    endpoints.on('GET', 'api/apps/help-center/faqs', (request) => this.answerFaqs(request));
    endpoints.on('GET', 'api/apps/help-center/guides', (request) => this.answerGuides(request));
    endpoints.on('GET', 'api/apps/help-center/guide', (request) => this.answerGuide(request));
  }

  private async answerFaqs({ params }: HttpRequest<unknown>): Promise<Answer> {
    const { faqCategories, faqs } = await import('./content/faqs');
    const slug = params.get('slug');
    // A missing or empty slug keeps every category, so one filter serves both the whole list and a
    // single category.
    const wanted = faqCategories.filter((category) => !slug || category.slug === slug);
    if (!wanted.length) return NOT_FOUND;
    // Spread and `filter` make a new category object and a new `faqs` array for each answer, so a
    // caller who empties that array leaves the loaded content as it is. The questions themselves
    // are not copied here.
    return [200, wanted.map((category) => ({ ...category, faqs: faqs.filter(inside(category)) }))];
  }

  private async answerGuides({ params }: HttpRequest<unknown>): Promise<Answer> {
    const { guideCategories, guides } = await import('./content/guides');
    const slug = params.get('slug');
    if (slug) {
      const category = guideCategories.find((one) => one.slug === slug);
      return category ? [200, [{ ...category, guides: guides.filter(inside(category)) }]] : NOT_FOUND;
    }
    // The 5 applies only when the request names no limit; the help service sends one with its
    // request for all guides.
    const visibleGuides = parseInt(params.get('limit') ?? '5', 10);
    const overview = guideCategories.map((category) => {
      const own = guides.filter(inside(category));
      // `totalGuides` is counted before the cut: a category of 6 guides with a limit of 4 answers
      // with 4 guides and a total of 6.
      return { ...category, visibleGuides, totalGuides: own.length, guides: own.slice(0, visibleGuides) };
    });
    return [200, overview];
  }

  private async answerGuide({ params }: HttpRequest<unknown>): Promise<Answer> {
    const { guideCategories, guides } = await import('./content/guides');
    const category = guideCategories.find(({ slug }) => slug === params.get('categorySlug'));
    const guide = guides.find(({ slug }) => slug === params.get('guideSlug'));
    return category && guide ? [200, { ...category, guides: [guide] }] : NOT_FOUND;
  }
}

function inside({ id }: { id: string }): (row: { categoryId: string }) => boolean {
  return ({ categoryId }) => categoryId === id;
}
