// All tests, some kinds of them, or those of some files:
//   npm test
//   npm test types lint format backend unit browser
//   npm test src/runs/runs.spec.ts e2e/session.test.ts
//   npm test FILE -- -t "part of the test's name"
//   MOMENT=2028-02-29T12:00Z npm test
import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { parseArgs } from 'node:util';
import { provideChromium } from './browser.mjs';
import { buildClient, root, runProcess, startBackend } from './processes.mjs';

const KINDS = ['types', 'lint', 'format', 'backend', 'unit', 'browser'];
/** Where the files of a kind are. */
const FOLDERS = { backend: 'backend/', unit: 'src/', browser: 'e2e/' };

const { values, positionals } = parseArgs({
  allowPositionals: true,
  options: { name: { type: 'string', short: 't' } },
});
const kinds = positionals.filter((wanted) => KINDS.includes(wanted));
const files = positionals
  .filter((wanted) => !KINDS.includes(wanted))
  .map((file) => file.replace(/^\.\//, ''));
for (const file of files) {
  if (existsSync(file) && Object.values(FOLDERS).some((folder) => file.startsWith(folder))) continue;
  console.error(`${file} is no test file and none of ${KINDS.join(', ')}.`);
  console.error('One test of a file: npm test FILE -- -t "part of its name"');
  process.exit(1);
}

/** When each kind of tests begins, so that none depends on the day on which somebody runs it. */
const MOMENT = Date.parse(process.env.MOMENT ?? '2026-12-16T12:10Z');
if (Number.isNaN(MOMENT)) throw new Error('MOMENT must be a time such as 2028-02-29T12:00Z.');

/** Where and when tests run, and with them all that they start. */
const surroundings = () => ({
  TZ: 'Pacific/Auckland', // no account of a test is there: what asks the device for the day finds another one
  NODE_OPTIONS: `--import=${pathToFileURL(join(root, 'tools/clock.mjs'))}?${MOMENT - Date.now()}`,
});

const filesOf = (kind) => files.filter((file) => FOLDERS[kind] && file.startsWith(FOLDERS[kind]));
const wanted = (kind) => !positionals.length || kinds.includes(kind) || filesOf(kind).length > 0;
const reports = mkdtempSync(join(tmpdir(), 'zentaro-tests-'));
const counts = { passed: 0, failed: 0 };
process.exitCode = 1; // tests that are broken off have not passed

/** A program without tests of its own counts as one. */
async function check(kind, ...commands) {
  if (!wanted(kind)) return;
  console.log(`── ${kind}`);
  for (const [command, ...args] of commands) {
    const code = await runProcess(command, args);
    counts[code ? 'failed' : 'passed'] += 1;
  }
}

/** Runs the tests of a kind; the report tells how many there were, and the console only what failed. */
async function tests(kind, command, args, env) {
  console.log(`── ${kind}`);
  const report = join(reports, `${kind}.json`);
  const code = await runProcess(command, args(report), env);
  try {
    const { numPassedTests, numFailedTests, success, testResults } = JSON.parse(readFileSync(report, 'utf8'));
    const results = testResults.flatMap(({ assertionResults }) => assertionResults);
    for (const { status, title } of results)
      if (status === 'skipped' && !values.name) console.log(`Skipped: ${title}`);
    counts.passed += numPassedTests;
    // A file that fails to load has no failed tests, and still must not pass.
    counts.failed += numFailedTests || (success && !code ? 0 : 1);
  } catch {
    counts.failed += 1;
  }
}

const vitest =
  (project, ...more) =>
  (report) => [
    'run',
    ...filesOf(project),
    ...more,
    ...(values.name ? ['--testNamePattern', values.name] : []),
    '--project',
    project,
    '--reporter=minimal',
    '--reporter=json',
    `--outputFile.json=${report}`,
  ];

/** Two of three files of the client's tests need no back end, and it takes longer to start than they take. */
const usesBackend = () =>
  !filesOf('unit').length ||
  filesOf('unit').some((file) => !file.endsWith('.ts') || readFileSync(file, 'utf8').includes('testing/app'));

async function backendForUnits(here) {
  if (!usesBackend()) return { url: 'http://127.0.0.1:1' };
  const { child, found } = await startBackend(
    { ...here, BACKEND_PORT: '0', DATA_DIR: ':memory:', SPEED: '50' },
    () => undefined,
  );
  const url = `http://127.0.0.1:${found[1]}`;
  if (files.length) return { child, url };
  // It computes the demo account's past when somebody first asks for it. Beside all tests that would take too long.
  const account = { strategy: 'local', email: 'demo@zentaro.local', password: 'demo-Passw0rd' };
  const headers = { 'content-type': 'application/json' };
  const session = await fetch(`${url}/authentication`, {
    method: 'POST',
    headers,
    body: JSON.stringify(account),
  });
  const { accessToken } = await session.json();
  await fetch(`${url}/strategies/backtest?$limit=1`, { headers: { authorization: `Bearer ${accessToken}` } });
  return { child, url };
}

await check(
  'types',
  ['tsc', '-p', 'tsconfig.node.json'],
  ['ngc', '-p', 'tsconfig.spec.json', '--noEmit'], // the client, with its templates
);
await check('lint', ['eslint', '.', '--max-warnings=0']);
await check('format', ['prettier', '--check', '--log-level=warn', '.']);
if (wanted('backend')) await tests('backend', 'vitest', vitest('backend'), surroundings());
if (wanted('unit')) {
  const here = surroundings();
  const { child, url } = await backendForUnits(here);
  await tests(
    'unit',
    'ng',
    (report) => [
      'test',
      ...filesOf('unit').map((file) => `--include=${file}`),
      ...(values.name ? [`--filter=${values.name}`] : []),
      '--progress=false',
      '--reporters=minimal',
      '--reporters=json',
      `--output-file=${report}`,
    ],
    {
      ...here,
      BACKEND_URL: url,
      NODE_OPTIONS: `${here.NODE_OPTIONS} --no-experimental-webstorage`, // the page's own storage, not Node's
    },
  );
  child?.kill();
}
if (wanted('browser')) {
  provideChromium();
  await buildClient();
  // Each file runs a whole system and a browser beside it.
  await tests('browser', 'vitest', vitest('browser', '--maxWorkers=50%'), surroundings());
}

rmSync(reports, { recursive: true });
console.log(`\n${counts.passed} passed, ${counts.failed} failed`);
// A name that no test has must not look like a success.
process.exit(counts.failed || !counts.passed ? 1 : 0);
