// A Chromium for tests and pictures: the one on the machine, else Debian's.
import { execFileSync, spawnSync } from 'node:child_process';
import { chromium } from 'playwright-core';

/** The shell draws the same pages without a window's machinery, at half the cost. */
const NAMES = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
];

export function findChromium() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM;
  for (const name of NAMES) {
    const { status, stdout } = spawnSync('which', [name], { encoding: 'utf8' });
    if (status === 0) return stdout.trim();
  }
  return undefined;
}

/** Installs Debian's Chromium on a machine that has none. */
export function provideChromium() {
  if (findChromium()) return;
  console.log('Installing Chromium for the browser tests …');
  const sudo = process.getuid?.() === 0 ? [] : ['sudo'];
  for (const step of ['update', 'install -y --no-install-recommends chromium-headless-shell']) {
    const [program, ...args] = [...sudo, 'apt-get', '-qq', ...step.split(' ')];
    execFileSync(program, args, { stdio: ['ignore', 'ignore', 'inherit'] });
  }
}

export function launchBrowser() {
  return chromium.launch({
    executablePath: findChromium(),
    ignoreDefaultArgs: ['--hide-scrollbars'], // people have them, and they take room
    args: ['--disable-background-networking', '--disable-component-update', '--disable-quic'],
  });
}

/** Gives every page of a context the session of an account, as if it had signed in before. */
export async function signIn(context, email, password = process.env.DEMO_PASSWORD ?? 'demo-Passw0rd') {
  const answer = await context.request.post('/api/authentication', {
    data: { strategy: 'local', email, password },
  });
  if (!answer.ok()) throw new Error(`${email} can't sign in: ${await answer.text()}`);
  const { accessToken } = await answer.json();
  await context.addInitScript((token) => {
    if (location.origin === 'null') return; // the empty page that comes before the first one
    // Once for each tab, so that signing out in a test holds.
    if (!sessionStorage.getItem('signedIn')) localStorage.setItem('accessToken', token);
    sessionStorage.setItem('signedIn', 'yes');
  }, accessToken);
}
