/*
 * Drives the trader pages in a real browser while the server application runs in reach of the same
 * test. Each test signs in, acts on the page by the roles and names that a user perceives, and
 * reads or changes the stored records directly through the server's services. A direct change
 * stands for another window, a bot or a state that would be slow to reach by hand, and the page
 * has to follow it without a reload. Since answers and pushed changes take time, the checks mostly
 * poll or wait for a text; a plain expect stands where the value must be right at that moment.
 */
import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import { invest } from '../backend/testing.ts';
import { useSystem } from './testing.ts';

/**
 * Shared by the tests below: it opens signed-in pages, and its backEnd gives access to the server
 * application behind them.
 */
const system = useSystem();

/**
 * Opens the list of traders as the demo user and returns shortcuts bound to that one page. The
 * options go on to system.open unchanged; with late: 500 a test asks for delayed answers.
 */
async function openTraders(options: { late?: number } = {}) {
  const page = await system.open('/traders', { as: 'demo@zentaro.local', ...options });
  // The server's own services, not a client of them: what is called here bypasses the page. Paths
  // such as 'traders/pods/api' are looked up by string, which is why the type is left open.
  const services = system.backEnd.backend.app.services as any;
  // Playwright matches a role's name by substring unless exact is set, so exact keeps a short name
  // such as "Start" from also finding longer labels. Passing a locator as within limits the search
  // to that part of the page.
  const press = (name: string, within: Pick<Page, 'getByRole'> = page) =>
    within.getByRole('button', { name, exact: true }).click();
  // Matched by substring on purpose: the link of a trader in the list holds more than its name,
  // for instance its mode and whether it is running.
  const open = (name: string) => page.getByRole('link', { name }).click();
  return {
    page,
    services,
    press,
    open,
    // The button in a dialog can have the same name as the one that opened it, as with "Start", so
    // the search is limited to the dialog. Otherwise the name could fit two buttons, and
    // Playwright refuses to click then.
    confirm: (name: string) => press(name, page.getByRole('alertdialog')),
  };
}

it('makes a trader, sets it up, starts it without real money, stops it and deletes it', async () => {
  const { page, services, press, open, confirm } = await openTraders();
  // Nothing of a trader with real money may find its way into the new one.
  await open('Binance dip buyer');
  // The form is opened for the existing trader first, so that its values are at hand when Add
  // begins a new one. The checks of the name and the Dry-Run switch below would notice a value
  // that was carried over.
  await press('Edit');
  await press('Add');
  // force skips Playwright's checks of whether the element can be clicked, so the radio is set
  // even if something is drawn over the input itself.
  await page.getByRole('radio', { name: 'Binance' }).check({ force: true });
  await press('Continue');

  // A locator is looked up anew at each use, so this one also serves further down, for the form of
  // the trader that has lost its account.
  const name = page.getByRole('textbox', { name: 'Custom name' });
  // The name of the chosen exchange is proposed first. Waiting for it keeps the proposal from
  // arriving after the next line and replacing "First steps".
  await expect.poll(() => name.inputValue()).toBe('Binance');
  await name.fill('First steps');
  // Nobody has touched the switch, so a new trader has to begin without real money by itself.
  await expect.poll(() => page.getByRole('switch', { name: 'Dry-Run Mode' }).isChecked()).toBe(true);
  await page.getByRole('radio', { name: 'RSI dip buyer' }).check({ force: true });
  await press('Save');

  await page.getByRole('heading', { name: 'First steps' }).waitFor();
  await press('Start');
  await confirm('Start');
  // "Stop" takes the place of "Start" once the trader is running, so its appearance is the sign
  // that the start has gone through.
  await page.getByRole('button', { name: 'Stop', exact: true }).waitFor();
  const row = page.getByRole('link', { name: 'First steps' });
  await expect.poll(() => row.textContent()).toMatch(/Dry Run.*running/);
  // Reads the stored record, not the page. Neither the stake nor the number of trades was entered
  // in this test, so both show what a new trader with this strategy gets by itself. Amounts are
  // kept as strings, hence '0.025', while counts are numbers.
  const [made] = await services.traders.where({ name: 'First steps' });
  expect(made).toMatchObject({ running: true, dry_run: true, stake_amount: '0.025', max_open_trades: 10 });

  await press('Stop');
  // The second press of a double one comes as soon as the button means something else.
  await page.waitForFunction(() => {
    // This function runs inside the page and is repeated until it returns something true. The
    // button has to exist throughout: without it, reading innerText would throw and end the wait
    // with an error.
    const button = document.querySelector<HTMLElement>('#walk-start')!;
    // While the label is still another one, includes gives false and the wait goes on. As soon as
    // it reads "Start", the button is clicked within the same turn, faster than a test could do it
    // from outside, and the comma expression returns true, so that there is just one such click.
    return button.innerText.includes('Start') && (button.click(), true);
  });
  // That something doesn't appear can't be waited for, so a dialog gets a second to show up before
  // the count.
  await page.waitForTimeout(1000);
  expect(await page.getByRole('alertdialog').count()).toBe(0);
  // A press that comes later does open the dialog again, so the button ignores only the hasty one.
  // Cancelling must leave the trader stopped.
  await press('Start');
  await press('Cancel', page.getByRole('alertdialog'));
  await expect.poll(() => row.textContent()).toMatch(/Dry Run.*stopped/);

  // It has lost its account, and gets another one.
  await services.traders.patch(made._id, { exchangeId: '' });
  // The page was not touched after the patch: the lost account has to reach it from the server and
  // replace what was shown.
  await page.getByRole('heading', { name: '"First steps" has lost its exchange account' }).waitFor();
  await page.getByRole('radio', { name: 'Kraken' }).check({ force: true });
  await press('Continue');
  // A new trader was offered the name of its exchange above. One that exists already keeps its own
  // name when it moves to Kraken.
  await expect.poll(() => name.inputValue()).toBe('First steps');
  await press('Delete');
  // The dialog that "Delete" opens calls its button "Remove".
  await confirm('Remove');
  await page.waitForURL('**/traders');
  // Leaving for the list comes after the deletion, so the record can be checked at once, without
  // polling.
  expect(services.traders.one(made._id)).toBeUndefined();
});

it('shows what is stored after a cancelled edit, and reaches the pod right after the page has opened', async () => {
  const { page, services, press, open } = await openTraders();
  await open('Momentum on large coins');
  await press('Edit');
  // A value that is surely not the stored one. It is never saved, so any trace of it after Cancel
  // would come from the form.
  await page.getByRole('textbox', { name: 'Amount' }).fill('7777');
  await press('Cancel');
  // where and one answer at once, without a promise, so they give the records as they are at this
  // very moment.
  const [trader] = services.traders.where({ name: 'Momentum on large coins' });
  await page.getByText(`Stake: ${trader.stake_amount} USDT`).waitFor();

  await press('More actions');
  await page.getByRole('menuitem', { name: 'Refresh blacklist' }).click();
  // A command to a trader's bot is a record of its own, with the trader, the action and, once the
  // bot has answered, the result.
  const commands = services['traders/pods/api'];
  // The record is there before its result, hence the poll. Matching against an array also compares
  // the length, so a second blacklist command for this trader would fail the test.
  await expect
    .poll(() => commands.where({ traderId: trader._id, action: 'blacklist' }))
    .toMatchObject([{ result: { blacklist: trader.filters.blacklist } }]);
});

it('keeps one trader apart from the next when answers are late', async () => {
  const { page, services, press, open } = await openTraders({ late: 500 });
  // Finds the field of whichever trader's form is open at the time, so the same locator reads
  // "501" for the first trader and "0.03" for the second.
  const amount = page.getByRole('textbox', { name: 'Amount' });
  const [first] = services.traders.where({ name: 'Binance dip buyer' });
  await open(first.name);
  // The value in dollars depends on an answer that comes late. Having waited for it, the test
  // knows that there is a figure which could wrongly stay on when the trader changes.
  await page.getByText('(≈ $500.00)').waitFor();
  await press('Edit');
  await amount.fill('501');
  // The test goes on without waiting for the save, so its answer, delayed by 500, can arrive when
  // the form belongs to another trader.
  await press('Save');

  // The answer to this save comes while another trader is open.
  await open('Kraken, for more bitcoin');
  await page.getByText('Stake: 0.03 BTC').waitFor();
  // Checked at once and without polling: a dollar value at this point would be the one of the
  // trader before.
  expect(await page.getByText('≈').count()).toBe(0);
  await press('Edit');
  await expect.poll(() => amount.inputValue()).toBe('0.03');
  await page.getByRole('link', { name: first.name }).getByText('running').waitFor();
  // Once the store holds 501, the save of the first trader has got through although its page was
  // left. The checks that follow then look at the second form after that event and not before it.
  await expect.poll(() => services.traders.one(first._id).stake_amount).toBe('501');
  await page.getByText(/≈ \$[\d,.]+ per trade/).waitFor();
  // Neither the answer to the save nor the late dollar value may have written into this form: 0.03
  // has to stand, not 501.
  expect(await amount.inputValue()).toBe('0.03');

  await open(first.name);
  await page.getByText('Stake: 501 USDT').waitFor();
});

it('marks a trade that is being sold, though its pair stays the same', async () => {
  const { page, services, open } = await openTraders();
  const [{ _id: traderId, name }] = services.traders.where({ name: 'Binance dip buyer' });
  // Gives the trader an open trade to look at; its ids and its rate are used below.
  const trade = await invest(system.backEnd.backend, traderId, 'ETH/USDT');
  await services.traders.patch(traderId, {}); // which tells of its trades
  await open(name);
  await page.getByRole('tab', { name: 'Trades' }).click();
  // The cell is found by the id of its trade and not by its text, because the same cell is read
  // before and after its content changes.
  const pair = page.locator(`[row-id="${trade.trade_id}"] [col-id=pair]`);
  await pair.getByText(trade.pair).waitFor();
  // The bot itself would have sold it a moment later.
  const pod = services['traders/pods'].one(traderId);
  // With its pod removed, nothing acts on the requested sale while the page is being checked. The
  // record was read before, so that the last line can put it back.
  await services['traders/pods'].remove(traderId);
  // A requested closing rate is what marks a trade as being sold. The pair, which is the value of
  // this column, doesn't change, so a cell that is redrawn only for a new value would miss it.
  await services.trades.patch(trade._id, { close_rate_requested: trade.open_rate });
  // An empty patch again, since it is the trader's record that brings its trades to the page.
  await services.traders.patch(traderId, {});
  await pair.getByText('Sell', { exact: true }).waitFor();
  // Takes the request back before the pod returns, so that the bot finds no sale to carry out.
  await services.trades.patch(trade._id, { close_rate_requested: undefined });
  await services['traders/pods'].create(pod);
});

it('saves what was changed here, and keeps what was saved in another window meanwhile', async () => {
  const { page, services, press, open } = await openTraders();
  const [{ _id, name }] = services.traders.where({ name: 'Momentum on large coins' });
  await open(name);
  await press('Edit');
  await page.getByRole('textbox', { name: 'Amount' }).fill('77');
  // Stands for the other window. The form is open with an unsaved 77 while two other settings
  // change underneath it.
  await services.traders.patch(_id, { max_open_trades: 3, plugins: { number_assets: 12 } });
  await press('Save');
  // Waits until the button is there again after the save, and opens the form for the second half
  // of the test.
  await press('Edit');
  // Three sources come together: 77 from this form, 3 trades and 12 assets from the other window,
  // and a refresh_period of 3 that neither of them touched. A save that wrote the whole form, or
  // replaced plugins as one value, would lose some of it.
  expect(services.traders.one(_id)).toMatchObject({
    stake_amount: '77',
    max_open_trades: 3,
    plugins: { number_assets: 12, refresh_period: 3 },
  });

  // An amount is meant for the currency that stands beside it.
  await page.getByRole('textbox', { name: 'Amount' }).fill('78');
  // The amount 78 was typed beside USDT. Merged with this change like the settings above, it would
  // become a stake of 78 ETH.
  await services.traders.patch(_id, { stake_currency: 'ETH', stake_amount: '0.1' });
  await press('Save');
  // The save is turned down as a whole: the dialog explains why, and the store keeps both the
  // currency and the amount of the other window.
  await page.getByRole('alertdialog').getByText('changed in another window').waitFor();
  expect(services.traders.one(_id)).toMatchObject({ stake_currency: 'ETH', stake_amount: '0.1' });
});

it('leaves real money in the books, and says what has to come first', async () => {
  const { page, services, press, open } = await openTraders();
  const [{ _id: traderId, name }] = services.traders.where({ name: 'Binance dip buyer' });
  // An open trade with real money is what each refusal and warning in this test rests on.
  await invest(system.backEnd.backend, traderId, 'ETH/USDT');
  await open(name);
  await press('Edit');
  // Resetting would remove the trade from the books while the coins are still held, so a dialog
  // names the open trades instead.
  await press('Reset database');
  await page
    .getByRole('alertdialog')
    .getByText(/with real money .* still open/)
    .waitFor();
  await press('Ok');
  await press('Cancel');

  // exact is needed here, as "Binance" is also the beginning of "Binance dip buyer".
  await page.getByRole('link', { name: 'Binance', exact: true }).click();
  await page.waitForURL('**/exchanges/**'); // the page before has the same button
  await press('Edit');
  await press('Delete');
  // The refusal names the trader that has to be stopped first, so the user knows the next step.
  await page.getByText(/"Binance" is in use. Please stop "Binance dip buyer"/).waitFor();

  // As long as the trader stands still, whoever looks at it can see that nobody looks after that money.
  await page.goto(`/traders/${traderId}`);
  await press('Stop');
  // Fits both "1 trade" and "2 trades", for a single digit. The search covers whichever tab is
  // open, so the same locator can be used again after changing to "Trades".
  const warning = page.getByRole('tabpanel').getByText(/^\d trades? with real money .* Nobody looks after/);
  await warning.waitFor();
  await page.getByRole('tab', { name: 'Trades' }).click();
  await warning.waitFor();
  await page.getByRole('link', { name: 'Dashboard' }).click();
  // The dashboard has a row of its own for each trader, found here by the trader's name.
  const row = page.locator('trader-row', { hasText: name });
  await row.getByText('Stopped').waitFor();
  await services.traders.patch(traderId, { running: true });
  // A running trader shows a time in milliseconds, such as "35ms", where "Stopped" was. Waiting
  // for it first makes the count in the next line meaningful.
  await row.getByText(/^\d+ms$/).waitFor();
  expect(await row.getByText('Stopped').count()).toBe(0);
});

it('shows all traders at work, and how a first one would look to those who have none', async () => {
  const page = await system.open('/crypto', { as: 'demo@zentaro.local' });
  const services = system.backEnd.backend.app.services as any;
  // The record is read before anything changes, so its trade count is the one that the card has to
  // show.
  const [running] = services.traders.where({ name: 'Momentum on large coins' });
  const card = page.locator('live-trader', { hasText: running.name });
  await card.getByText('Running').waitFor();
  await card.getByText(`Total: ${running.performance.trade_count}`).waitFor();
  // The change is made in the store, and the open card has to follow without a reload.
  await services.traders.patch(running._id, { running: false });
  await card.getByText('Stopped').waitFor();

  const [{ _id: userId }] = services.users.where({ email: 'admin@zentaro.local' });
  // Makes the admin a user without traders. The removals run one after another, and the preview is
  // opened only when they are done.
  for (const { _id } of services.traders.where({ userId })) await services.traders.remove(_id);
  const { _id: strategyId } = await services.strategies.create({ userId, name: 'To begin with' });
  // The strategy proposed to a beginner is taken from the user's own record, which therefore has
  // to name the one just created.
  await services.users.patch(userId, { bootstrap: { strategy: { strategyId } } });
  await services.exchanges.create({ userId, name: 'My Kraken', which: 'kraken' });
  const newcomer = await system.open('/crypto', { as: 'admin@zentaro.local' });
  // The card joins two things that exist, the exchange and the proposed strategy, into a trader
  // that doesn't. No trader was created for it, hence "Pending confirmation".
  const preview = newcomer.locator('preview-card', { hasText: 'My Kraken' });
  await preview.getByText('To begin with').waitFor();
  await preview.getByText('Pending confirmation').waitFor();
});
