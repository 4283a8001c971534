import { provideHttpClient, withInterceptors } from '@angular/common/http';
import { Injector, type EnvironmentProviders, type Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { MatIconRegistry } from '@angular/material/icon';
import { FakeMatIconRegistry } from '@angular/material/icon/testing';
import { createApplication } from '@angular/platform-browser';
import { provideRouter } from '@angular/router';
import { provideTanStackQuery } from '@tanstack/angular-query-experimental';
import { firstValueFrom } from 'rxjs';
import { BackendService } from '../core/backend/backend.service';
import { QUERY_CLIENT } from '../core/backend/query-client';
import { environment } from '../core/environment';
import { AuthInterceptor } from '../core/session/auth.interceptor';
import { AuthService } from '../core/session/auth.service';
import type { User } from '../records/user';
import { KIT_CONFIG } from '../kit/config/config.service';
import { inAppEndpointsInterceptor } from '../kit/endpoints/endpoints';
import { AppConfig } from '../shell/app-config';

const PASSWORD = 'test-Passw0rd';
let count = 0;
const others: Injector[] = [];

/** What the application provides, on the real back end. */
function providers() {
  return [
    provideTanStackQuery(QUERY_CLIENT),
    provideRouter([]),
    provideHttpClient(withInterceptors([inAppEndpointsInterceptor, AuthInterceptor])),
    { provide: KIT_CONFIG, useValue: AppConfig },
    { provide: MatIconRegistry, useClass: FakeMatIconRegistry },
  ];
}

export function provideApp(...more: (Provider | EnvironmentProviders)[]): void {
  TestBed.configureTestingModule({ providers: [...providers(), ...more] });
}

/** Opens another window of the browser in which somebody has signed in. */
export async function openWindow(): Promise<Injector> {
  const { injector } = await createApplication({ providers: providers() });
  others.push(injector);
  await firstValueFrom(injector.get(AuthService).check());
  return injector;
}

/** Makes an account that nothing has happened to yet; accounts of this kind need no confirmation. */
export async function newAccount(): Promise<{ email: string; password: string }> {
  const email = `${Date.now()}-${process.pid}-${count++}@test.${environment.anonymousMailDomain}`;
  const data = { name: 'Tess Test', email, password: PASSWORD, agreements: true };
  const answer = await fetch(`${environment.api.url}/users`, {
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify(data),
  });
  if (!answer.ok) throw new Error(await answer.text());
  return { email, password: PASSWORD };
}

/** Signs the application of this test in, with an account of its own unless one is named. */
export async function signIn(account?: { email: string; password: string }): Promise<User> {
  await firstValueFrom(TestBed.inject(AuthService).signIn(account ?? (await newAccount())), {
    defaultValue: undefined,
  });
  const { data } = await TestBed.inject(BackendService).app.service('users').find<{ data: User[] }>();
  return data[0];
}

/** Ends what the test has begun: its connections and its session. */
export function leave(): void {
  for (const window of [TestBed.inject(Injector), ...others.splice(0)])
    window.get(BackendService).app.io.disconnect();
  localStorage.clear();
}
