import { Backend } from './core/backend.ts';
import { addServices } from './areas.ts';

const { env } = process;
const port = Number(env['BACKEND_PORT'] ?? 3030);

const backend = new Backend({
  port,
  folder: env['DATA_DIR'] ?? '.data',
  speed: Number(env['SPEED'] ?? 1),
  site: env['SITE'] ?? `http://localhost:${env['PORT'] ?? 4200}`,
  demoPassword: env['DEMO_PASSWORD'] ?? 'demo-Passw0rd',
  anonymousDomain: env['ANONYMOUS_DOMAIN'] ?? 'anonymous.zentaro.local',
  log: (line) => console.log(`${new Date().toISOString()} ${line}`),
  logCalls: env['LOG_CALLS'] === '1',
});
await addServices(backend);
// The starter waits for this line; with port 0 it also tells which one was taken.
console.log(`back end listens on ${await backend.start()}`);

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.once(signal, () => void backend.stop().finally(() => process.exit(0)));
}
