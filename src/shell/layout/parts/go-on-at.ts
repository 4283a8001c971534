/** Has the keyboard go on at the beginning of an element that takes no focus otherwise, also from a click in it. */
export function goOnAt(element: HTMLElement): void {
  element.tabIndex = -1;
  element.addEventListener('blur', () => element.removeAttribute('tabindex'), { once: true });
  element.focus();
}
