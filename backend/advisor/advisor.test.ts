/*
 * Runs the advisor inside a test backend, partly through clients and partly by writing to its
 * records directly. The first test follows a question from its creation to the report and its
 * removal, the others check the order of long lists and the limit on running questions. They share
 * one server, so what a test leaves behind is still there for the next.
 */
import { expect, it } from 'vitest';
import type { Advisor, AdvisorMessage } from '../../src/records/advisor.ts';
import { ADMIN, DEMO, useBackend } from '../testing.ts';

const { server, demo, admin } = useBackend({ speed: 1000 });

const jobs = async (client = demo): Promise<Advisor[]> => (await client.call('find', 'advisor', {})).data;
const messagesOf = async (advisorId: string, client = demo): Promise<AdvisorMessage[]> =>
  (await client.call('find', 'advisor/messages', { advisorId, $sort: { createdAt: 1 }, $limit: 1000 })).data;

it('works on a question until there is a report of the market and the account, for its owner alone', async () => {
  // The accept function of the collection builds the record anew from the query alone, so the
  // padding is trimmed and the status 'x' is replaced by 'running'.
  const job: Advisor = await demo.call('create', 'advisor', { query: ' Is Solana a buy? ', status: 'x' }, {});
  expect(job).toMatchObject({ query: 'Is Solana a buy?', status: 'running', created_at: job.createdAt });
  await expect.poll(async () => (await jobs())[0]?.status).toBe('succeeded');

  const said = await messagesOf(job._id);
  expect([said[0]!.type, said.at(-1)!.type]).toEqual(['research_started', 'research_completed']);
  const report = said.find(({ type }) => type === 'research_report')!;
  expect(report.message).toMatch(/\| Solana \| \$[\d.,]+ \| [+-]?[\d.]+% \|/);
  expect(report.message).toContain('No AI model took part');
  const [trader] = (await demo.call('find', 'traders', {})).data;
  expect(report.message).toContain(trader.name);

  expect([await jobs(admin), await messagesOf(job._id, admin)]).toEqual([[], []]);

  // Removing the question must take its messages along, since they belong to it by advisorId.
  await demo.call('remove', 'advisor', job._id, {});
  expect([await jobs(), await messagesOf(job._id)]).toEqual([[], []]);
});

it('lists every question, the newest first', async () => {
  const { _id: userId } = server.backend.records('users').where({ email: ADMIN.email })[0]!;
  const start = Date.now();
  // The times are a millisecond apart, so the order is never a tie. A single request without a
  // limit has to bring all 101.
  const questions = Array.from({ length: 101 }, (_, index) => ({
    userId,
    query: String(index),
    status: 'succeeded' as const,
    createdAt: new Date(start + index).toISOString(),
  }));
  server.backend.records('advisor').fill(() => questions, userId);

  const expected = questions.map(({ query }) => query).reverse();
  expect((await jobs(admin)).map(({ query }) => query)).toEqual(expected);
});

it('works on a few questions of an account at a time', async () => {
  const { _id: userId } = server.backend.records('users').where({ email: DEMO.email })[0]!;
  const kept = server.backend.records('advisor');
  await kept.remove(null, { scope: userId });
  // As many as MOST_UNDER_WAY allows: the next question is the eleventh and gets a 429. Earlier
  // ones are removed first, so that the count is exact.
  const underWay = Array.from({ length: 10 }, () => ({ userId, query: 'BTC', status: 'running' as const }));
  kept.fill(() => underWay, userId);
  const ask = () => demo.call('create', 'advisor', { query: 'BTC' }, {});
  await expect(ask()).rejects.toMatchObject({ code: 429 });
  // One finished question frees one place, because only running ones are counted.
  await kept.patch([...kept.all(userId)][0]!._id, { status: 'succeeded' });
  expect(await ask()).toMatchObject({ status: 'running' });
});
