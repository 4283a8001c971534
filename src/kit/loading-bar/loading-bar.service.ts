import type { HttpInterceptorFn } from '@angular/common/http';
import { computed, inject, Service, signal } from '@angular/core';
import { finalize } from 'rxjs';

@Service()
export class LoadingBarService {
  private readonly running = signal(0);

  readonly visible = computed(() => this.running() > 0);

  begin(): void {
    this.running.update((count) => count + 1);
  }

  end(): void {
    this.running.update((count) => count - 1);
  }
}

export const loadingBarInterceptor: HttpInterceptorFn = (request, next) => {
  const bar = inject(LoadingBarService);
  bar.begin();
  return next(request).pipe(finalize(() => bar.end()));
};
