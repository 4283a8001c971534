// All tests: node tools/test.mjs [types|lint|unit|backend|browser …] [-- what to run of them]
import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import { provideChromium } from './browser.mjs';
import { buildClient, runProcess, startBackend } from './processes.mjs';

const { positionals } = parseArgs({ allowPositionals: true });
const wanted = (name) => !positionals.length || positionals.includes(name);
const reports = mkdtempSync(join(tmpdir(), 'zentaro-tests-'));
const counts = { passed: 0, failed: 0 };

/** A step without tests of its own counts as one. */
async function check(name, command, args) {
  if (!wanted(name)) return;
  console.log(`\n── ${name}`);
  const code = await runProcess(command, args);
  counts[code ? 'failed' : 'passed'] += 1;
}

async function tests(name, command, args, env) {
  if (!wanted(name)) return;
  console.log(`\n── ${name}`);
  const report = join(reports, `${name}.json`);
  const code = await runProcess(command, args(report), env);
  try {
    const { numPassedTests, numFailedTests, success } = JSON.parse(readFileSync(report, 'utf8'));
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
    ...more,
    '--project',
    project,
    '--reporter=default',
    '--reporter=json',
    `--outputFile.json=${report}`,
  ];

await check('types', 'tsc', ['-p', 'tsconfig.node.json']);
await check('lint', 'eslint', ['.', '--max-warnings=0']);
await check('format', 'prettier', ['--check', '--log-level=warn', '.']);
await tests('backend', 'vitest', vitest('backend'));
if (wanted('unit')) {
  const { child, found } = await startBackend(
    { BACKEND_PORT: '0', DATA_DIR: ':memory:', SPEED: '50' },
    () => undefined,
  );
  await tests(
    'unit',
    'ng',
    (report) => ['test', '--reporters=default', '--reporters=json', `--output-file=${report}`],
    {
      BACKEND_URL: `http://127.0.0.1:${found[1]}`,
      NODE_OPTIONS: '--no-experimental-webstorage', // the page's own storage, not Node's
    },
  );
  child.kill();
}
if (wanted('browser')) {
  provideChromium();
  await buildClient();
}
// Each file runs a whole system and a browser beside it.
await tests('browser', 'vitest', vitest('browser', '--maxWorkers=50%'));

rmSync(reports, { recursive: true });
console.log(`\n${counts.passed} passed, ${counts.failed} failed`);
process.exit(counts.failed ? 1 : 0);
