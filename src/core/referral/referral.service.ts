import { HttpClient } from '@angular/common/http';
import { DOCUMENT, inject, Service } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { filter } from 'rxjs';
import { DAY } from '../../records/time';
import { environment } from '../environment';

const COOKIE = 'zt_ref';
const DEFAULT_DAYS = 30;

/** Remembers by whose link a visitor came, until the visitor signs up. */
@Service()
export class ReferralService {
  private readonly http = inject(HttpClient);
  private readonly document = inject(DOCUMENT);
  private readonly router = inject(Router);
  /** A code on its way to the back end, which a quick second navigation must not report again. */
  private reporting = '';

  init(): void {
    this.capture();
    this.router.events
      .pipe(filter((event) => event instanceof NavigationEnd))
      .subscribe(() => this.capture());
  }

  getStoredRef(): string | null {
    // Read as an address would be: whatever stands in the cookie, this never throws.
    const cookies = new URLSearchParams(this.document.cookie.replace(/\+/g, '%2B').replace(/; /g, '&'));
    return cookies.get(COOKIE) || null;
  }

  clearRef(): void {
    this.writeCookie('', 'Thu, 01 Jan 1970 00:00:00 GMT');
  }

  private capture(): void {
    const address = new URL(this.document.location.href);
    const referralCode = address.searchParams.get('ref');
    if (!referralCode || referralCode === this.getStoredRef()) return;
    if (referralCode !== this.reporting) this.report(referralCode, address.pathname);
    address.searchParams.delete('ref');
    // The entry keeps what the router has noted on it.
    history.replaceState(history.state, '', address.href);
  }

  private report(referralCode: string, landingPage: string): void {
    this.reporting = referralCode;
    const keep = (days = 0) => {
      this.reporting = '';
      const end = new Date(Date.now() + (days || DEFAULT_DAYS) * DAY);
      this.writeCookie(referralCode, end.toUTCString());
    };
    const { referrer } = this.document;
    const click = {
      referralCode,
      ...(referrer && { referrer }),
      landingPage,
      userAgent: navigator.userAgent,
    };
    this.http
      .post<{ cookieWindowDays?: number } | null>(`${environment.api.url}/affiliates/clicks`, click)
      .subscribe({ next: (answer) => keep(answer?.cookieWindowDays), error: () => keep() });
  }

  private writeCookie(value: string, expires: string): void {
    this.document.cookie = `${COOKIE}=${encodeURIComponent(value)}; expires=${expires}; path=/; SameSite=Lax`;
  }
}
