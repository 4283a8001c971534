/*
 * Takes a user through talks with agents, and through designing, changing and setting them up.
 * What the page shows is compared with the records of the back end, which the tests also change
 * directly to bring about newer sessions, notices and failing reads. All tests share one system,
 * so agents and hooks of one test are still there in the next.
 */
import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { DEMO } from '../backend/testing.ts';
import { say, useSystem } from './testing.ts';

const system = useSystem();

/**
 * Playwright applies exact to strings and ignores it for a RegExp, which can therefore match a
 * part of the name.
 */
const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });
const log = (page: Page) => page.getByRole('log');
/**
 * Looks in the list of agents alone, so that a link of the same name elsewhere on the page doesn't
 * count.
 */
const agentRow = (page: Page, name: string) =>
  page.getByRole('region', { name: 'Agents' }).getByRole('link', { name });

it('talks to an agent: one bubble for each message, kept, and never in the session of another', async () => {
  const page = await system.open('/agents', { as: DEMO.email });
  await log(page).getByText('How are my traders doing?').waitFor();

  // This agent has no session yet: the first message makes one.
  await agentRow(page, 'Risk Analyst').click();
  await page.getByText('No messages yet').waitFor();
  // The < in the text would swallow what follows it if the message were taken for markup.
  await say(page, 'Message', 'any risk if price<sma20 now?');
  await log(page).getByText('The stress index stands at').waitFor();
  // Counted once the answer has come, when a bubble made on sending and another one for the stored
  // message would both be there.
  expect(await log(page).getByText('price<sma20 now').count()).toBe(1);
  await log(page).getByText('Thinking...').waitFor({ state: 'detached' });
  // Debug messages are hidden until asked for. As count doesn't wait, this comes after the answer
  // is complete.
  expect(await log(page).getByText('debug-req').count()).toBe(0);
  await button(page, 'Show debug messages').click();
  await log(page).getByText('debug-req').waitFor();
  await button(page, 'Hide debug messages').click();

  // The wait for the new tab has to begin before the click, or the tab could open unnoticed.
  const [tab] = await Promise.all([
    page.context().waitForEvent('page'),
    agentRow(page, 'Financial Manager').click({ modifiers: ['ControlOrMeta'] }),
  ]);
  await log(tab).getByText('How are my traders doing?').waitFor();
  await tab.close();
  // Opening another agent in a second tab must leave the talk in this one alone.
  expect(await log(page).getByText('price<sma20 now').count()).toBe(1);
  await agentRow(page, 'Financial Manager').click();
  await log(page).getByText('How are my traders doing?').waitFor();
  expect(await log(page).getByText('price<sma20 now').count()).toBe(0);
  await page.goBack();
  // After a reload nothing is left in the page's memory, so the talk has to come from the service.
  await page.reload();
  await log(page).getByText('The stress index stands at').waitFor();
  expect(await log(page).getByText('price<sma20 now').count()).toBe(1);

  // Notices lead to the talk of which they tell, also when another one is newer.
  const { backend } = system.backEnd;
  // The text of the first message leads to the ids of the agent, the session and the user, which
  // the addresses below need.
  const [{ agentId, sessionId, userId }] = backend
    .records('agents/sessions/conversations')
    .where({ text: 'any risk if price<sma20 now?' });
  // With a newer session in place, the bare address of the agent opens an empty talk, and the
  // older one is reached by its id alone.
  await backend.records('agents/sessions').create({ userId, agentId, sessionId: 'newer', status: 'ACTIVE' });
  await page.goto(`/agents/${agentId}`);
  await page.getByText('No messages yet').waitFor();
  await page.setViewportSize({ width: 1024, height: 768 }); // where there is room for the list or the talk
  // Only the part after # differs from the address before, for which a browser doesn't load the
  // document again: the page itself has to notice the change.
  await page.goto(`/agents/${agentId}#${sessionId}`);
  await log(page).getByText('The stress index stands at').waitFor();
  // And once more, when another one was chosen meanwhile.
  await backend.records('messages').create({
    userId: userId!,
    title: 'Look again',
    time: new Date().toISOString(),
    read: false,
    useRouter: true,
    link: `/agents/${agentId}#${sessionId}`,
  });
  // Leaves the talk for an empty one, so that the notice has to lead back to an address that was
  // open before.
  await button(page, 'Session Management').click();
  await page.getByRole('menuitem', { name: 'New Session' }).click();
  await page.getByText('No messages yet').waitFor();
  await button(page, /^Notifications/).click();
  await page.getByRole('link', { name: 'Look again' }).click();
  await log(page).getByText('The stress index stands at').waitFor();
});

it('designs an agent with a trigger, and keeps its actions and triggers when it is changed', async () => {
  const page = await system.open('/agents/create', { as: DEMO.email });
  await button(page, /Market Researcher/).click();
  await page.getByLabel('Name', { exact: true }).fill('Night watch');
  await page.getByLabel('Trigger Name').fill('Loss');
  // The trigger has a name but no prompt yet, and this must hold back the agent rather than drop
  // the trigger.
  await button(page, 'Save Agent').click();
  await page.getByText('Trigger prompt is required').first().waitFor();
  await page.getByRole('combobox', { name: 'Event Type' }).click();
  await page.getByRole('option', { name: 'trades.closed' }).click();
  await page.getByLabel('Trigger Prompt').fill('Say what happened');
  await button(page, 'Add Trigger').click();
  await button(page, 'Save Agent').click();

  await agentRow(page, 'Night watch').click();
  await page.getByText('Trigger').first().waitFor();
  await button(page, 'Edit Agent').click();
  await page.getByText('"Say what happened"').waitFor();
  await page.getByLabel('Name', { exact: true }).fill('Day watch');
  await button(page, 'Update Agent').click();
  await agentRow(page, 'Day watch').waitFor();

  const { agents, 'events/triggers': triggers } = system.backEnd.backend.app.services;
  // Read after the renaming: the agent must still hold the ids of the triggers named "Loss", and
  // no others.
  const [saved] = agents.where({ name: 'Day watch' });
  expect(saved.triggers).toEqual(triggers.where({ name: 'Loss' }).map(({ _id }: any) => _id));
});

it('changes an agent without losing triggers that could not be read', async () => {
  const { agents, 'events/triggers': triggers } = system.backEnd.backend.app.services;
  const [analyst] = agents.where({ name: 'Market Analyst' });
  // The hook below stays on the service, so this flag is what ends the failure later in the test.
  let failing = true;
  triggers.hooks({
    before: {
      get: [
        () => {
          if (failing) throw new Error('The triggers are out of reach');
        },
      ],
    },
  });
  const page = await system.open(`/agents/edit/${analyst._id}`, { as: DEMO.email });
  // The row with the new name appears once the change has arrived, so the record read after the
  // click is the changed one.
  const save = async (name: string) => {
    await page.getByLabel('Name', { exact: true }).fill(name);
    await button(page, 'Update Agent').click();
    await agentRow(page, name).click();
    return agents.one(analyst._id);
  };
  // Saving earlier could happen before the triggers had failed to load, and would prove nothing.
  await page.getByText('Failed to load triggers').waitFor();
  const { actions } = analyst;
  // toMatchObject compares arrays in full length, so a lost or an added trigger fails here.
  expect(await save('First')).toMatchObject({ triggers: analyst.triggers, actions });

  // One that is gone hides none of the others, and is no longer listed.
  failing = false;
  // Of the two triggers the first is removed. The second has to be listed, and saving leaves an
  // array with its id alone.
  await triggers.remove(analyst.triggers[0]);
  await button(page, 'Edit Agent').click();
  await page.getByText('Large loss').waitFor();
  expect(await save('Second')).toMatchObject({ triggers: [analyst.triggers[1]], actions });
});

it('prepares the first agents of a new user', async () => {
  const page = await system.open('/agents', { as: 'admin@zentaro.local' });
  // This user has to start without agents, as the button belongs to an empty list.
  await button(page, 'Setup AI Agents').click();
  await agentRow(page, 'Financial Manager').waitFor();
  await page.getByText('No messages yet').waitFor();
});
