/*
 * Runs takeOver() with a real account's token after begin() has stored a state, and checks whether
 * the user is asked and whether the session changes hands.
 */
import { TestBed } from '@angular/core/testing';
import { ConfirmationService } from '../../kit/confirmation/confirmation.service';
import { leave, newAccount, provideApp } from '../../testing/app';
import { environment } from '../environment';
import { AuthService } from './auth.service';
import { GoogleSignIn } from './google-sign-in';

afterEach(() => {
  leave();
  // A state left in the tab's storage would otherwise reach the next case.
  sessionStorage.clear();
});

// Each row gives what comes back in place of the state that was sent, and how many questions must
// follow.
it.each([
  ['a link that somebody else has made', () => null, 1],
  ['a link with a made-up state', () => 'x', 1],
  ['the answer to the sign-in itself', (state: string) => state, 0],
])(
  'after a sign-in with Google has begun, takes over only its own answer unasked: %s',
  async (_, stateOf, questions) => {
    const ask = vi.fn(async () => false);
    provideApp({ provide: ConfirmationService, useValue: { ask } });
    // Fetched past AuthService, so nobody is signed in here when the token arrives.
    const answer = await fetch(`${environment.api.url}/authentication`, {
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      body: JSON.stringify({ strategy: 'local', ...(await newAccount()) }),
    });
    const { accessToken } = await answer.json();
    const google = TestBed.inject(GoogleSignIn);
    const state = new URL(google.begin()).searchParams.get('state')!;
    expect(await google.takeOver(accessToken, stateOf(state))).toBe(!questions);
    expect(ask).toHaveBeenCalledTimes(questions);
    expect(TestBed.inject(AuthService).accessToken).toBe(questions ? '' : accessToken);
  },
);
