import { HttpClient } from '@angular/common/http';
import { DOCUMENT, inject, Service } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { filter } from 'rxjs';
import { environment } from '../environment';

const COOKIE = 'zt_ref';
const DEFAULT_DAYS = 30;
const DAY = 86_400_000;

/** Remembers by whose link a visitor came, until the visitor signs up. */
@Service()
export class ReferralService {
  private readonly http = inject(HttpClient);
  private readonly document = inject(DOCUMENT);
  private readonly router = inject(Router);
  /** A code that is being reported, so that a quick second navigation doesn't report it again. */
  private reported = '';

  init(): void {
    this.capture();
    this.router.events
      .pipe(filter((event) => event instanceof NavigationEnd))
      .subscribe(() => this.capture());
  }

  getStoredRef(): string | null {
    const entry = this.document.cookie.split('; ').find((cookie) => cookie.startsWith(`${COOKIE}=`));
    const value = entry?.slice(COOKIE.length + 1);
    return value ? decodeURIComponent(value) : null;
  }

  clearRef(): void {
    this.writeCookie('', 'Thu, 01 Jan 1970 00:00:00 GMT');
    this.reported = '';
  }

  private capture(): void {
    const { location, referrer } = this.document;
    const params = new URLSearchParams(location.search);
    const referralCode = params.get('ref');
    if (!referralCode || referralCode === this.getStoredRef() || referralCode === this.reported) return;
    this.reported = referralCode;

    const keep = (days = 0) =>
      this.writeCookie(referralCode, new Date(Date.now() + (days || DEFAULT_DAYS) * DAY).toUTCString());
    this.http
      .post<{ cookieWindowDays?: number }>(`${environment.api.url}/affiliates/clicks`, {
        referralCode,
        ...(referrer && { referrer }),
        landingPage: location.pathname,
        userAgent: navigator.userAgent,
      })
      .subscribe({ next: (answer) => keep(answer?.cookieWindowDays), error: () => keep() });

    params.delete('ref');
    const query = params.size ? `?${params}` : '';
    // The router's own state stays with the entry.
    history.replaceState(history.state, '', location.pathname + query + location.hash);
  }

  private writeCookie(value: string, expires: string): void {
    this.document.cookie = `${COOKIE}=${encodeURIComponent(value)}; expires=${expires}; path=/; SameSite=Lax`;
  }
}
