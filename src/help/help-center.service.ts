/*
 * Loads the texts of the help centre over HTTP and sends support requests to the back end. The
 * getters all go through `load`, which requests one path and puts the answer into the stream of
 * its kind on its way to the caller. Route resolvers call the getters, and a page can then read
 * the same answer from the public streams.
 */
import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { ReplaySubject, tap, type Observable } from 'rxjs';
import { QueryService } from '../core/backend/query.service';
import type { FaqEntry, GuideEntry } from './help-center.endpoints';

export interface SupportRequest {
  name: string;
  email: string;
  subject: string;
  message: string;
}

/** The help centre's texts, and the way to a person who helps. */
@Service()
export class HelpCenterService {
  private readonly http = inject(HttpClient);
  private readonly queries = inject(QueryService);
  /**
   * Holds one answer and has no initial value: before the first load a subscriber waits, and does
   * not see an empty list.
   */
  private readonly faqs = new ReplaySubject<FaqEntry[]>(1);
  private readonly guides = new ReplaySubject<GuideEntry[]>(1);
  private readonly guide = new ReplaySubject<GuideEntry>(1);

  /** The answer that was loaded last: a page subscribes after it has loaded its own. */
  readonly faqs$ = this.faqs.asObservable();
  readonly guides$ = this.guides.asObservable();
  readonly guide$ = this.guide.asObservable();

  getAllFaqs(): Observable<FaqEntry[]> {
    return this.load('faqs', {}, this.faqs);
  }

  getFaqsByCategory(slug: string): Observable<FaqEntry[]> {
    return this.load('faqs', { slug }, this.faqs);
  }

  getAllGuides(limit = '4'): Observable<GuideEntry[]> {
    return this.load('guides', { limit }, this.guides);
  }

  /**
   * Shares its stream with `getAllGuides`, so the later answer of the two replaces the earlier
   * one.
   */
  getGuidesByCategory(slug: string): Observable<GuideEntry[]> {
    return this.load('guides', { slug }, this.guides);
  }

  getGuide(categorySlug: string, guideSlug: string): Observable<GuideEntry> {
    return this.load('guide', { categorySlug, guideSlug }, this.guide);
  }

  async submitSupportRequest(request: SupportRequest): Promise<void> {
    await this.queries.service('support').create(request);
  }

  /**
   * Nothing is sent until the caller subscribes, and each subscription sends its own request. An
   * error goes to the caller but not into `stream`, which therefore stays open for later loads.
   */
  private load<T>(path: string, params: Record<string, string>, stream: ReplaySubject<T>): Observable<T> {
    return this.http
      .get<T>(`api/apps/help-center/${path}`, { params })
      .pipe(tap((answer) => stream.next(answer)));
  }
}
