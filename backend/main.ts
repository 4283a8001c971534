import { setTimeout as wait } from 'node:timers/promises';
import { inspect } from 'node:util';
import { Backend } from './core/backend.ts';
import { DataError } from './core/store.ts';
import { openAreas } from './areas.ts';

const { env } = process;
const port = Number(env['BACKEND_PORT'] ?? 3030);

/** Whoever runs the service can mend what keeps it from its data, and needs no place in the code for that. */
async function open(): Promise<Backend> {
  try {
    const backend = new Backend({
      port,
      folder: env['DATA_DIR'] ?? '.data',
      speed: Number(env['SPEED'] ?? 1),
      site: new URL(env['SITE'] ?? `http://localhost:${env['PORT'] ?? 4200}`).origin,
      origins: env['ORIGINS']?.split(',') ?? [],
      demoPassword: env['DEMO_PASSWORD'],
      anonymousDomain: env['ANONYMOUS_DOMAIN'] ?? 'anonymous.zentaro.local',
      log: (line) => console.log(`${new Date().toISOString()} ${line}`),
      logCalls: env['LOG_CALLS'] === '1',
    });
    await openAreas(backend);
    return backend;
  } catch (error) {
    if (!(error instanceof DataError)) throw error;
    console.error(error.message);
    process.exit(1);
  }
}

const backend = await open();
// The starter waits for this line; with port 0 it also tells which one was taken.
console.log(`back end listens on ${await backend.start()}`);
backend.app.emit('ready');

// One failed errand, such as a simulated step that nobody waits for, must not end everybody's work. Writes are
// whole or not there at all, so that there is nothing to fear from going on.
for (const event of ['uncaughtException', 'unhandledRejection'] as const) {
  process.on(event, (error: unknown) => backend.settings.log(`failed: ${inspect(error)}`));
}
// Once nobody reads the log any more, each line fails: to log that, too, would never end.
for (const output of [process.stdout, process.stderr]) output.on('error', () => undefined);
// Ctrl+C reaches this process in several ways, and it must end only once, but in any case.
let end: Promise<void> | undefined;
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) {
  process.on(
    signal,
    () => void (end ??= Promise.race([backend.stop(), wait(5000)]).finally(() => process.exit(0))),
  );
}
