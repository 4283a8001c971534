import { afterNextRender, type EnvironmentInjector } from '@angular/core';

/**
 * What is disabled while its form is sent loses the focus, and the next Tab begins at the top of the page. To be
 * called before that: the answer gives the focus back, unless the user has gone on meanwhile.
 */
export function holdFocus(injector: EnvironmentInjector): () => void {
  const held = document.activeElement;
  const giveBack = () => {
    if (document.activeElement === document.body && held instanceof HTMLElement) held.focus();
  };
  return () => afterNextRender(giveBack, { injector });
}
