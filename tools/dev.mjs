// Back end and client, each of which takes up what is changed in its files.
import { readSettings, runProcess, startBackend } from './processes.mjs';

const env = await readSettings();
const { child } = await startBackend(env, console.log, ['--watch', '--watch-preserve-output']);
const code = await runProcess('ng', ['serve', '--port', env.PORT], env);
child.kill();
process.exit(code);
