/** Has the keyboard go on at an element that takes no focus otherwise, such as a heading; a click in it takes none. */
export function goOnAt(element: HTMLElement): void {
  if (!element.hasAttribute('tabindex')) {
    element.tabIndex = -1;
    element.addEventListener('blur', () => element.removeAttribute('tabindex'), { once: true });
  }
  element.classList.add('outline-none');
  element.focus();
}
