import { setTimeout as wait } from 'node:timers/promises';
import { expect, it } from 'vitest';
import { connect, DEMO, startBackend } from '../testing.ts';
import { Fuzzer } from './fuzzer.ts';

/** What only a broken client would send: the server closes the connection, and goes on. */
const FRAMES = [
  '',
  '9',
  '2probe',
  '40{',
  '42[',
  '42{"a":1}',
  '42["disconnect"]',
  '451-["find"]',
  '43[]',
  '4',
];

it('answers every message, however malformed, while others work on', async () => {
  const server = await startBackend({ logCalls: false });
  const [worker, member, visitor] = await Promise.all([1, 2, 3].map(() => connect(server.port)));
  await Promise.all([worker!.signIn(DEMO), member!.signIn(DEMO)]);
  const fuzzer = new Fuzzer('test', Object.keys(server.backend.app.services));

  let attacking = true;
  const working = (async () => {
    while (attacking) {
      await worker!.call('find', 'strategies', {}); // which has patience, but not for ever
      await wait(5);
    }
  })();

  const codeOf = (error: { code?: number }) => error.code;
  for (let round = 0; round < 40; round++) {
    const [path, init] = fuzzer.request();
    const answers = await Promise.all([
      ...[member, visitor, member, visitor].map((client) =>
        client!.call(...(fuzzer.message() as [string, unknown])).then(() => 200, codeOf),
      ),
      fetch(server.url + path, init).then(({ status }) => status),
    ]);
    // A failure of the server's own would be a 500, and no answer at all has no code.
    for (const code of answers) expect(code).toBeLessThan(500);
  }
  for (const frame of FRAMES) {
    const socket = new WebSocket(`ws://127.0.0.1:${server.port}/socket.io/?EIO=4&transport=websocket`);
    await new Promise((resolve) => socket.addEventListener('open', resolve));
    for (const text of ['40', frame]) socket.send(text);
    socket.close();
  }
  attacking = false;
  await working;
  expect(await worker!.call('find', 'version', {})).toHaveProperty('revision');
  for (const client of [worker, member, visitor]) client!.socket.close();
  await server.stop();
});
