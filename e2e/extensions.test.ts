import { expect, it } from 'vitest';
import { DEMO } from '../backend/testing.ts';
import { useSystem } from './testing.ts';

const system = useSystem();

it('makes an extension, shares it, and installs that of somebody else', async () => {
  const page = await system.open('/extensions', { as: DEMO.email });
  const button = (name: string | RegExp) =>
    page.getByRole('button', { name, exact: typeof name === 'string' });
  await button(/^Trend Watcher/).waitFor();

  // Escape closes the menu of types, and not the list itself.
  await button('Filter by type').click();
  await page.getByRole('checkbox', { name: 'Agent Templates' }).click();
  await page.keyboard.press('Escape');
  await button('Filter by type, 1 hidden').click();
  await button('Clear all').click();
  await button(/^Trend Watcher/).waitFor();

  await button('Create New Extension').click();
  await page.getByPlaceholder('Extension name').fill('Tide Table');
  expect(await button('Create Extension').isDisabled()).toBe(true);
  await button('Sample').click();
  await page.getByText('Valid', { exact: true }).waitFor();
  const tags = page.getByPlaceholder('Tags (comma separated)');
  await tags.pressSequentially('sea, moon');
  expect(await tags.inputValue()).toBe('sea, moon');
  await button('Create Extension').click();
  await page.getByText('Extension created successfully').waitFor();

  // Sharing it changes whose name it bears, but not who may save it.
  await page.getByPlaceholder('Search extensions').fill('moon');
  await button(/^Tide Table.*Private/).click();
  await page.getByRole('switch').click();
  await button('Update Extension').click();
  await page.getByText('Extension updated successfully').waitFor();
  await button(/^Tide Table.*Current User.*Public/).click();
  await expect.poll(() => page.getByPlaceholder('Extension name').isEnabled()).toBe(true);

  await button(/^Large Transfers.*Available/).click();
  await expect.poll(() => page.getByPlaceholder('Extension name').isEnabled()).toBe(false);
  await button('Install Extension').click();
  await page.getByText('Extension installed successfully').waitFor();
  await button(/^Large Transfers.*Installed/).waitFor();
  await button('Uninstall').click();
  await button('Install Extension').click();
  await button('Uninstall').waitFor();

  // Who has installed it gets rid of it also when its maker shares it no more.
  const extensions = system.backEnd.backend.records('extensions');
  const [installed] = extensions.where({ name: 'Large Transfers' });
  await extensions.patch(installed!._id, { public: false });
  await page.reload();
  await button(/^Large Transfers.*Installed/).click();
  await page.getByText('Its maker no longer shares this extension.').waitFor();
  await button('Uninstall').click();
  await button(/^Large Transfers/).waitFor({ state: 'detached' });

  // An old link leads to the list, and Back from there out again.
  await page.goto('/changelog');
  await page.goto(`/extensions/${installed!._id}`);
  await page.waitForURL('**/extensions');
  await page.goBack();
  await page.waitForURL('**/changelog');
});
