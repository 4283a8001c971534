import type { Router } from '@angular/router';

/** Goes back to the hub once a notice has been seen, unless the user has gone elsewhere by then. */
export function leadToHub(router: Router): void {
  const { url } = router;
  setTimeout(() => {
    if (router.url === url && !router.currentNavigation()) void router.navigate(['/optimization']);
  }, 1000);
}
