/*
 * Works with the board of objectives and their tasks, where a card is moved by mouse, by keyboard
 * or by finger. The tests set up tasks in the back end's records, act on the page, and then
 * compare the stored state with what the column shows, in a second window too. One helper carries
 * out a whole drag, including the wait at the edge while the board scrolls, and measures positions
 * again at each turn because they change under the pointer. Others make the back end fail, or
 * change a task behind an open window, to see what the page keeps.
 */
import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { Collection } from '../backend/core/collection.ts';
import { DEMO } from '../backend/testing.ts';
import { useSystem } from './testing.ts';

const system = useSystem({ speed: 20 });

const column = (page: Page, title: string) => page.getByRole('region', { name: title, exact: true });

/**
 * There is no box for an element that is not visible, so callers make sure beforehand that it is
 * on the page.
 */
const placeOf = async (element: ReturnType<Page['locator']>) => (await element.boundingBox())!;

/** To the middle of a column, for which the card waits at the edge of the board until it is in sight. */
async function drag(page: Page, task: string, title: string): Promise<void> {
  const card = page.getByRole('button', { name: task });
  // Makes all the checks of a click, scrolling the card into view and waiting until it rests, but
  // does not press. The place measured next is then one that holds.
  await card.click({ trial: true });
  const from = await placeOf(card);
  await page.mouse.move(from.x + 20, from.y + 20);
  await page.mouse.down();
  const { width, height } = page.viewportSize()!;
  // The board scrolls while the card waits at its edge, so the column is measured anew at each
  // turn until its middle can be reached.
  for (let isInSight = false; !isInSight;) {
    const to = await placeOf(column(page, title));
    const x = to.x + to.width / 2;
    // In a window 1366 wide, the middle must lie between 200 and 1266. A column at 1500 keeps the
    // card waiting at 1356. Once it has come to 1200, the pointer goes there and the loop ends.
    isInSight = x > 200 && x < width - 100;
    const edge = x < width / 2 ? 130 : width - 10;
    // Five steps send several moves, as a real hand would, and not one leap.
    await page.mouse.move(isInSight ? x : edge, height / 2, { steps: 5 });
  }
  await page.mouse.up();
}

it('works on a new objective by itself, and says what became of it', async () => {
  let isAway = true;
  system.backEnd.backend.records('objectives').hooks({
    before: {
      find: [
        async () => {
          if (isAway) throw new Error('The objectives are out of reach');
        },
      ],
    },
  });
  const page = await system.open('/scrumboard', { as: DEMO.email });
  await page.getByText('Your objectives could not be loaded').waitFor();
  isAway = false;
  await page.reload();
  await page.getByText("This is what I'm working on").waitFor();
  const box = page.getByLabel('New objective');
  await box.fill('I want to understand the market. It scares me.');
  await box.focus();
  // Pressed without letting go. Playwright marks a further press of the same key as a repeat,
  // which is what a keyboard sends when a key is held.
  await page.keyboard.down('Enter');
  const card = page.getByRole('link', { name: 'Understand the market' });
  await card.waitFor();
  // The box must have the focus again, or the repeated key would go elsewhere and the check after
  // it would prove nothing.
  await expect.poll(() => box.evaluate((element) => element === document.activeElement)).toBe(true);
  await page.keyboard.down('Enter'); // held for too long
  // The box has been sent already, so a repeat taken for a new order would complain about the
  // missing text.
  expect(await page.getByText('Please enter a description').count()).toBe(0);
  await page.keyboard.up('Enter');
  // Two of three tasks are done, and 66.7 is rounded up. The third waits for the user in the
  // column opened below.
  await card.getByText('2/3 (67%)').waitFor();
  await card.click();
  await column(page, 'In Review').getByRole('button', { name: 'Choose what to learn next' }).click();
  await page.getByText('This is what we have found:').waitFor();
});

it('puts a card into the column on which it is dropped, however few others are there', async () => {
  const { backend } = system.backEnd;
  const [objectives, tasks] = [backend.records('objectives'), backend.records('tasks')];
  const userId = backend.records('users').where({ email: DEMO.email })[0]!._id;
  const { _id: objectiveId } = await objectives.create({ userId, description: 'Tidy up' } as any);
  // Whatever tasks the new objective has got are removed, which leaves the card below alone on the
  // board, with empty columns to be dropped on.
  for (const { _id } of tasks.where({ objectiveId })) await tasks.remove(_id);
  const task = { title: 'Carry me', state: 'created', objectiveId, userId };
  const { _id } = await tasks.create(task as any);
  const page = await system.open(`/scrumboard/${objectiveId}`, { as: DEMO.email, width: 1366 });
  // The order matters, since not every move between two states is allowed. These four lead round
  // in a circle, back to where the card began.
  for (const [title, state] of [
    ['Assigned', 'assigned'],
    ['In Progress', 'in_progress'],
    ['Failed', 'failed'],
    ['Created', 'created'],
  ] as const) {
    await drag(page, 'Carry me', title);
    // The stored state comes first, so that the column checked next shows more than a card that
    // was merely dropped there.
    await expect.poll(() => tasks.one(_id)!.state).toBe(state);
    await column(page, title).getByText('Carry me').waitFor();
  }
});

it('shows two windows the same board, and sends back what may not go there', async () => {
  const page = await system.open('/scrumboard', { as: DEMO.email, width: 1366 });
  await page.getByRole('link', { name: 'Never lose more' }).click();
  await page.waitForURL('**/scrumboard/*');
  // A page of the same context shares its sign-in, as a second window of one browser does.
  const other = await page.context().newPage();
  await other.goto(page.url());

  await column(page, 'Created').getByRole('button', { name: 'Add a card' }).click();
  await page.getByLabel('Card title').fill('Call the tax adviser');
  await page.getByLabel('Card title').press('Enter');
  await column(other, 'Created').getByText('Call the tax adviser').waitFor();

  await drag(page, 'Call the tax adviser', 'Completed');
  await page
    .getByText('Cannot move task from "Created" to "Completed". Valid options: Assigned, Failed')
    .waitFor();
  // After the refusal the card has to be back where it was, and the next drag starts from there.
  await column(page, 'Created').getByText('Call the tax adviser').waitFor();
  await drag(page, 'Call the tax adviser', 'Assigned');
  await column(other, 'Assigned').getByText('Call the tax adviser').waitFor();

  // The keyboard stays with the card that it moves.
  await column(page, 'Assigned').getByRole('button', { name: 'Call the tax adviser' }).focus();
  for (const title of ['In Progress', 'In Review']) {
    // One press moves the card one column on: from Assigned to In Progress, then to In Review. The
    // second press reaches the card only if the focus has followed it.
    await page.keyboard.press('Shift+ArrowRight');
    await column(other, title).getByText('Call the tax adviser').waitFor();
    const card = column(page, title).getByRole('button', { name: 'Call the tax adviser' });
    await expect.poll(() => card.evaluate((element) => element === document.activeElement)).toBe(true);
  }
});

it('scrolls under a finger, which takes a card along after a rest on it, as far as the last column', async () => {
  const tasks = system.backEnd.backend.records('tasks');
  const [{ objectiveId, userId }] = tasks.where({ title: 'Check the fees of the last month' }) as any[];
  const { _id } = (await tasks.create({
    objectiveId,
    userId,
    title: 'Carry me',
    state: 'created',
  } as any)) as any;
  const page = await system.open(`/scrumboard/${objectiveId}`, { as: DEMO.email, width: 390, touch: true });
  // Playwright's own touchscreen can tap but not draw a stroke, so the touches are sent through
  // the browser's debugging protocol.
  const session = await page.context().newCDPSession(page);
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints });
  const card = column(page, 'Created').getByRole('button', { name: 'Carry me' });
  // Puts a finger on the card's height, rests for the given milliseconds and moves in ten equal
  // parts: from 250 to 50 these are 230, 210 and so on. The finger stays down, so the caller
  // decides when to lift it.
  const stroke = async (from: number, to: number, rest: number) => {
    const y = (await placeOf(card)).y + 20;
    await touch('touchStart', { x: from, y });
    await page.waitForTimeout(rest);
    for (let part = 1; part <= 10; part++)
      await touch('touchMove', { x: from + ((to - from) * part) / 10, y });
  };
  await card.click({ trial: true });
  const { x, width } = await placeOf(card);

  // Without a rest the stroke scrolls the board and leaves the card in its column.
  await stroke(250, 50, 0);
  await touch('touchEnd');
  await expect.poll(async () => (await placeOf(card)).x).toBeLessThan(x - 100);
  await stroke(50, 350, 0); // more than the way there, whose first pixels scroll nothing
  await touch('touchEnd');
  // Exactly the first position: the board has stopped at its start although the stroke went
  // further.
  await expect.poll(async () => (await placeOf(card)).x).toBe(x);

  // After half a second of rest the same movement takes the card along. It ends 5 pixels from the
  // right edge of the window, where the board scrolls on under the finger.
  await stroke(200, 385, 500);
  expect((await placeOf(page.locator('.cdk-drag-preview'))).width).toBe(width);
  // The last column has to come far enough to the left that the finger, put down at 300, is over
  // it.
  await expect.poll(async () => (await placeOf(column(page, 'Failed'))).x).toBeLessThan(200);
  await touch('touchMove', { x: 300, y: 600 });
  await touch('touchEnd');
  await expect.poll(() => tasks.one(_id)!.state).toBe('failed');
});

it('opens a task on a phone as high as its texts, and takes one dependency after the other', async () => {
  const tasks = system.backEnd.backend.records('tasks');
  const [task] = tasks.where({ title: 'Check the fees of the last month' });
  const { _id, objectiveId } = task!;
  const page = await system.open(`/scrumboard/${objectiveId}/card/${_id}`, { as: DEMO.email, width: 390 });
  // Counts in units of 32 pixels, rounded down: a height of 40 gives 1, and one of 64 gives 2.
  const lines = async () => Math.floor((await page.getByLabel('Title').boundingBox())!.height / 32);
  await expect.poll(lines).toBe(1);

  await page.getByRole('button', { name: 'Add Dependency' }).click();
  // Looked up anew at each use, so it stands for whatever is first in the list at that moment.
  const choice = page.getByRole('menu').getByRole('button').first();
  for (const count of [1, 2]) {
    const title = await choice.textContent();
    await choice.click();
    await expect.poll(() => tasks.one(_id)!.dependencies).toHaveLength(count);
    // The chosen task has to leave the top of the list before the next round. Otherwise that round
    // could read and choose the same one again.
    await expect.poll(() => choice.textContent()).not.toBe(title);
  }
});

it('keeps what is typed into a task while others change it, and takes nothing back', async () => {
  const tasks = system.backEnd.backend.records('tasks');
  const [task] = tasks.where({ title: 'Check the fees of the last month' });
  const { _id, objectiveId } = task!;
  const page = await system.open(`/scrumboard/${objectiveId}/card/${_id}`, { as: DEMO.email });
  await page.reload();
  const [title, description] = [page.getByLabel('Title'), page.getByLabel('Description')];
  await title.fill('Check all fees');
  // Changes one field that is being edited here and two that are not.
  await tasks.patch(_id, { title: 'Other', description: 'Since October', output: { summary: 'Found' } });
  // The untouched field follows the other user, while the title being typed keeps its text.
  await expect.poll(() => description.inputValue(), { timeout: 60_000 }).toBe('Since October');
  expect(await title.inputValue()).toBe('Check all fees');

  // A window that was asleep has heard nothing of this.
  await Collection.prototype.patch.call(tasks, _id, { description: 'Since May' });
  // The window still shows 'Since October'. Saving may send just what was changed in it, which is
  // the title, or it would overwrite the newer 'Since May'.
  await page.getByRole('button', { name: 'Save Task' }).click();
  await page.getByText('Task saved successfully!').waitFor();
  expect(tasks.one(_id)).toMatchObject({
    title: 'Check all fees',
    description: 'Since May',
    output: { summary: 'Found' },
  });

  await page.goto(`/scrumboard/${objectiveId}/card/${'0'.repeat(24)}`);
  await column(page, 'Created').waitFor();
  // The card's part has gone from the address, and the objective's board stays open.
  expect(new URL(page.url()).pathname).toBe(`/scrumboard/${objectiveId}`);

  // Another window deletes the objective.
  await system.backEnd.backend.records('objectives').remove(objectiveId);
  await page.getByText('This objective was deleted').waitFor();
  // The board has nothing left to show, so after the message the user ends up at the list of
  // objectives.
  await page.waitForURL('**/scrumboard');
});
