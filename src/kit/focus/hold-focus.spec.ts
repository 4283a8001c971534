/*
 * Disables and enables a focused button on a bare page, blurs it by hand in between, and looks at
 * which element has the focus afterwards.
 */
import { holdFocus } from './hold-focus';

it('gives the focus back to a button that was disabled while it worked, and to no other', async () => {
  holdFocus();
  document.body.innerHTML = '<button>Save</button><button>Other</button>';
  const [save, other] = document.querySelectorAll('button');
  // The observer reports in a microtask, before this timer; without the wait, off and on would
  // come as one report.
  const switched = () => new Promise((resolve) => setTimeout(resolve));
  const work = async (meanwhile: () => void) => {
    save.focus();
    save.disabled = true;
    await switched();
    save.blur(); // as browsers do with the next picture
    meanwhile();
    save.disabled = false;
    await switched();
    return document.activeElement;
  };

  expect(await work(() => undefined)).toBe(save);
  expect(await work(() => other.focus())).toBe(other);

  other.blur(); // nobody is there any more
  save.disabled = true;
  await switched();
  save.disabled = false;
  await switched();
  expect(document.activeElement).toBe(document.body);
});
