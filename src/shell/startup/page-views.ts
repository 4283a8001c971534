import { inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { filter } from 'rxjs';
import { withoutSecrets } from '../../core/analytics/clean-address';

declare global {
  interface Window {
    dataLayer?: unknown[];
  }
}

/** Reports each completed navigation to the page-view analytics. */
export function startPageViews(measurementId: string): void {
  const queue = (window.dataLayer ??= []);
  // The script reads whole argument lists from the queue.
  const send: (...command: unknown[]) => void = function () {
    // eslint-disable-next-line prefer-rest-params
    queue.push(arguments);
  };
  const whole = (address: string) => withoutSecrets(new URL(address, location.href).href);

  send('js', new Date());
  send('set', { page_location: whole(location.href), page_referrer: withoutSecrets(document.referrer) });
  send('config', measurementId, { send_page_view: false });
  inject(Router)
    .events.pipe(filter((event) => event instanceof NavigationEnd))
    .subscribe(({ urlAfterRedirects }) => {
      send('set', { page_location: whole(urlAfterRedirects) }); // for what the script reports by itself
      setTimeout(() => send('event', 'page_view', { page_title: document.title })); // once the page has its title
    });

  const script = document.createElement('script');
  script.src = `https://www.googletagmanager.com/gtag/js?id=${encodeURIComponent(measurementId)}`;
  script.async = true;
  document.head.append(script);
}
