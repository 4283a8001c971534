import { TestBed } from '@angular/core/testing';
import { ConfirmationService } from './confirmation.service';

const dialogs = () => [...document.querySelectorAll<HTMLElement>('[role=alertdialog]')];

it('asks the same only once at a time', async () => {
  const questions = TestBed.inject(ConfirmationService);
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

it('is described by its own message, also above another question', async () => {
  const questions = TestBed.inject(ConfirmationService);
  void questions.ask({ title: 'Stop it?', message: 'It has open trades.' });
  void questions.ask({ title: 'Error 409', message: 'Somebody <b>else</b> was faster.' });
  await expect.poll(() => dialogs().length).toBe(2);
  const messages = dialogs().map((dialog) =>
    document.getElementById(dialog.getAttribute('aria-describedby')!),
  );
  expect(messages.map((message) => message?.textContent)).toEqual([
    'It has open trades.',
    'Somebody else was faster.',
  ]);
});
