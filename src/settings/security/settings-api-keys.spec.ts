/*
 * Plays the making of a key in the page while the first answer of the back end gets lost. The
 * first create really runs but then throws, later ones pass unchanged; the test presses the
 * buttons as a user would and then looks at both the page and the stored keys.
 */
import { TestBed } from '@angular/core/testing';
import { Unavailable } from '@feathersjs/errors';
import { BackendService } from '../../core/backend/backend.service';
import { UNREACHABLE } from '../../core/backend/failure';
import { leave, provideApp, signIn } from '../../testing/app';
import { SettingsApiKeysComponent } from './settings-api-keys.component';

beforeEach(() => provideApp());
afterEach(leave);

it('makes one key and shows it, though the first answer with a key in it got lost', async () => {
  await signIn();
  const service = TestBed.inject(BackendService).app.service('keys');
  const create = service.create.bind(service);
  const creation = vi.spyOn(service, 'create').mockImplementationOnce(async (data) => {
    await create(data);
    // Looks like a connection that broke after the request had gone out, so the key exists though
    // no answer came.
    throw Object.assign(new Unavailable(UNREACHABLE), { sent: true });
  });

  const fixture = TestBed.createComponent(SettingsApiKeysComponent);
  const page: HTMLElement = fixture.nativeElement;
  // Waits before the click until the button is rendered, and after it until its effects are.
  const press = async (name: string) => {
    await fixture.whenStable();
    const buttons = Array.from(page.querySelectorAll('button'));
    buttons.find(({ textContent }) => textContent.includes(name))!.click();
    await fixture.whenStable();
  };
  await press('New API Key');
  const name = page.querySelector('input')!;
  name.value = 'Sheet';
  // Setting the value from code fires no event, so the component would not hear of the name.
  name.dispatchEvent(new Event('input'));
  await press('Create Key');

  await expect
    .poll(() => page.querySelector('[role=status]')?.textContent, { timeout: 20_000 })
    .toMatch(/ztr_/);
  // The first call made the key whose answer got lost, the second the one that is shown; a total
  // of 1 means that the first was removed.
  expect(creation).toHaveBeenCalledTimes(2);
  expect(await service.find()).toMatchObject({ total: 1, data: [{ name: 'Sheet' }] });
});
