/**
 * What is disabled while it works, or while its form is sent, loses the focus, and the next Tab begins at the top of
 * the page. From this call on it has the focus again as soon as it can be used, unless the user has gone on meanwhile.
 */
export function holdFocus(): void {
  let focused: HTMLElement | undefined;
  let isDisabled = false;
  document.addEventListener('focusin', ({ target }) => {
    focused = target as HTMLElement;
    isDisabled = false;
  });
  const look = () => {
    const wasDisabled = isDisabled;
    isDisabled = !!focused?.matches(':disabled');
    const isLost = wasDisabled && !isDisabled && document.activeElement === document.body;
    if (isLost) focused!.focus({ preventScroll: true });
  };
  new MutationObserver(look).observe(document, { subtree: true, attributeFilter: ['disabled'] });
}
