import {
  HttpErrorResponse,
  HttpResponse,
  type HttpInterceptorFn,
  type HttpRequest,
} from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { defer, map } from 'rxjs';

type Answer = [status: number, body: unknown];
/** May answer later, so that long data is loaded only when it is asked for. */
type Handler = (request: HttpRequest<unknown>) => Answer | Promise<Answer>;

/** Fixed paths that the client answers from its own data, before a request would leave it. */
@Service()
export class InAppEndpoints {
  private readonly handlers = new Map<string, Handler>();

  on(method: 'GET' | 'POST' | 'PATCH' | 'DELETE', path: string, handler: Handler): void {
    this.handlers.set(`${method} ${path}`, handler);
  }

  find({ method, url }: HttpRequest<unknown>): Handler | undefined {
    return this.handlers.get(`${method} ${url}`);
  }
}

export const inAppEndpointsInterceptor: HttpInterceptorFn = (request, next) => {
  const handler = inject(InAppEndpoints).find(request);
  if (!handler) return next(request);
  return defer(async () => handler(request)).pipe(
    // A copy: callers must never change the data that is served.
    map(([status, body]) => {
      if (status >= 400) throw new HttpErrorResponse({ status, url: request.url, error: body });
      return new HttpResponse({ status, url: request.url, body: structuredClone(body) });
    }),
  );
};
