// Back end and client, each of which takes up what is changed in its files.
import { runProcess, startBackend } from './processes.mjs';

const port = process.env.PORT ?? '4200';
const env = { PORT: port, BACKEND_PORT: process.env.BACKEND_PORT ?? '3030' };

const { child } = await startBackend(env, console.log, ['--watch', '--watch-preserve-output']);
const code = await runProcess('ng', ['serve', '--port', port], env);
child.kill();
process.exit(code);
