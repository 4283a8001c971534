import type { ActivatedRoute } from '@angular/router';

/** Where to go from the settings: what the address asks for when it is a page of this application, else the start. */
export function nextPage({ snapshot }: ActivatedRoute): string {
  const wish = snapshot.queryParamMap.get('redirectURL') ?? '';
  return /^\/(?![/\\])/.test(wish) ? wish : '/signed-in-redirect';
}
