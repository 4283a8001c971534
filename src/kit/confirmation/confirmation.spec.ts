import { TestBed } from '@angular/core/testing';
import { ConfirmationService } from './confirmation.service';

it('asks the same only once at a time', async () => {
  const questions = TestBed.inject(ConfirmationService);
  const dialogs = () => document.querySelectorAll<HTMLElement>('[role=dialog]');
  const question = { title: 'Delete it?', confirm: { label: 'Delete' } };
  const first = questions.ask(question);
  expect(await questions.ask(question)).toBe(false);
  await expect.poll(() => dialogs().length).toBe(1);
  [...document.querySelectorAll('button')].find(({ textContent }) => textContent.includes('Delete'))!.click();
  expect(await first).toBe(true);

  const again = questions.ask(question);
  await expect.poll(() => dialogs().length).toBe(1);
  dialogs()[0].querySelector('button')!.click();
  await again;
});
