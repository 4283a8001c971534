import { HttpResponse, type HttpInterceptorFn, type HttpRequest } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { of } from 'rxjs';

type Handler = (request: HttpRequest<unknown>) => [status: number, body: unknown];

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
  const [status, body] = handler(request);
  // A copy: callers must never change the data that is served.
  return of(new HttpResponse({ status, url: request.url, body: structuredClone(body) }));
};
