import { afterAll, beforeAll, expect, it } from 'vitest';
import { ADMIN, connect, DEMO, startBackend, type Client } from '../testing.ts';

let server: Awaited<ReturnType<typeof startBackend>>;
let demo: Client;

beforeAll(async () => {
  server = await startBackend();
  demo = await connect(server.port);
  await demo.signIn(DEMO);
});
afterAll(async () => {
  demo.socket.close();
  await server.stop();
});

it('lets the owner answer a recommendation once, and in no other way than its state allows', async () => {
  const path = 'copilot/recommendations';
  const open = { status: { $in: ['pending', 'awaiting_approval'] } };
  const { data } = await demo.call('find', path, open);
  const [waiting] = data.filter(({ status }: any) => status === 'awaiting_approval');
  const answer = (client: Client, status: string) => client.call('patch', path, waiting._id, { status }, {});

  const admin = await connect(server.port);
  await admin.signIn(ADMIN);
  await expect(answer(admin, 'approved')).rejects.toMatchObject({ code: 404 });
  admin.socket.close();

  await expect(answer(demo, 'dismissed')).rejects.toMatchObject({ code: 400 });
  expect(await answer(demo, 'approved')).toMatchObject({ status: 'approved', message: waiting.message });
  await expect(answer(demo, 'rejected')).rejects.toMatchObject({ code: 400 });
  expect((await demo.call('find', path, open)).total).toBe(data.length - 1);
});
