/*
 * Sends two questions in each kind of talk and cuts the connections twice per question, once on
 * the way there and once on the way back. The back end's records show that a question was stored
 * once, and the page's log that each question and answer is shown once.
 */
import { expect, it } from 'vitest';
import { DEMO } from '../backend/testing.ts';
import { useSystem } from './testing.ts';

const system = useSystem({ speed: 2 });

/** Breaks the connection of every open page, as a bad line does; they come back by themselves. */
function breakLines(): void {
  const { io } = system.backEnd.backend.app as unknown as {
    io: { sockets: { sockets: Map<string, { conn: { close(): void } }> } };
  };
  for (const { conn } of io.sockets.sockets.values()) conn.close();
}

it.each([
  { path: '/agents', box: 'Message', answer: /I am Financial Manager/ },
  { path: '/copilot', box: 'Message to the copilot', answer: /I only answer questions/ },
])('talks on $path over a bad line: each message once, each answer there', async (talk) => {
  const page = await system.open(talk.path, { as: DEMO.email });
  const log = page.getByRole('log');
  const messages = system.backEnd.backend.app.services['agents/sessions/conversations'] as any;
  const questions = ['Hello there', 'Hello again'];

  for (const [place, question] of questions.entries()) {
    await page.getByLabel(talk.box, { exact: true }).fill(question);
    await page.getByRole('button', { name: 'Send', exact: true }).click();
    breakLines(); // while the question is on its way
    await expect.poll(() => messages.where({ text: question }).length, { timeout: 60_000 }).toBe(1);
    breakLines(); // while the answer is
    // The answers are alike, so the second question waits for the second match, not for the first
    // answer again.
    await log.getByText(talk.answer).nth(place).waitFor();
    await expect.poll(() => log.getByRole('status').count()).toBe(0);
  }
  for (const question of questions) {
    expect(await log.getByText(question, { exact: true }).count()).toBe(1);
    // Both talks ask the same questions and look in the same records. Left there, these would make
    // the next talk count two.
    for (const { _id } of messages.where({ text: question })) await messages.remove(_id);
  }
  expect(await log.getByText(talk.answer).count()).toBe(questions.length);
});
