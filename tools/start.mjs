// Builds the client when needed, then runs back end and site until Ctrl+C.
import { buildClient, freePort, startBackend, startSite } from './processes.mjs';

const port = process.env.PORT ?? '4200';
const env = { PORT: port, BACKEND_PORT: process.env.BACKEND_PORT ?? '3030' };

for (const [name, value] of Object.entries(env)) {
  if (await freePort(Number(value))) continue;
  console.error(`Port ${value} is taken. Choose another one: ${name}=… npm start`);
  console.error('If that is Zentaro itself, a second one also needs a folder of its own: DATA_DIR=…');
  process.exit(1);
}
await buildClient();
const running = await Promise.all([startBackend(env), startSite(env)]).catch((error) => {
  console.error(error.message); // below what the one that has ended has said itself
  process.exit(1);
});
for (const { child } of running) {
  child.once('exit', () => process.exit(1)); // one without the other is of no use
}
console.log(`
  Zentaro runs at http://localhost:${port}

  Sign in as demo@zentaro.local or admin@zentaro.local
  Password: ${process.env.DEMO_PASSWORD ?? 'demo-Passw0rd'}

  Mails, such as the confirmation of a new account, are printed here. Ctrl+C ends everything.
`);
