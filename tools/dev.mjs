// Back end and client, each of which takes up what is changed in its files.
import { readSettings, runProcess, startBackend } from './processes.mjs';

const env = await readSettings();
// What stands behind `--`, such as --inspect, is for the back end's Node.
const options = [
  '--watch-path=backend',
  '--watch-path=src/records',
  '--watch-preserve-output',
  ...process.argv.slice(2),
];
const { child } = await startBackend(env, console.log, options);
// Node runs the back end without looking at its types.
void runProcess('tsc', ['-p', 'tsconfig.node.json', '--watch', '--preserveWatchOutput']);
const code = await runProcess('ng', ['serve', '--port', env.PORT], env);
child.kill();
process.exit(code);
