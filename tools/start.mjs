// Builds the client when needed, then runs back end and site until Ctrl+C.
import { buildClient, readSettings, startBackend, startSite } from './processes.mjs';

const env = await readSettings();
await buildClient();
const [backEnd, site] = await Promise.all([startBackend(env), startSite(env)]).catch((error) => {
  console.error(error.message); // below what the one that has ended has said itself
  process.exit(1);
});
for (const [name, { child }] of Object.entries({ 'back end': backEnd, site })) {
  child.once('exit', (code, signal) => {
    // Ctrl+C reaches all of them at once.
    if (signal !== 'SIGINT')
      console.error(`The ${name} has ended with ${signal ?? code}. One without the other is of no use.`);
    process.exit(1);
  });
}
console.log(`
  Zentaro runs at http://localhost:${env.PORT}

  Sign in as demo@zentaro.local or admin@zentaro.local
  Password: ${process.env.DEMO_PASSWORD ? 'what DEMO_PASSWORD says' : 'demo-Passw0rd, unless another one was set'}

  Mails, such as the confirmation of a new account, are printed here. Ctrl+C ends everything.
`);
