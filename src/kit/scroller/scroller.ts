/** What scrolls an element's content: the element itself or, in low windows, what is around it. */
export function scrollerOf(element: Element): Element {
  const scrolls = /auto|scroll/.test(getComputedStyle(element).overflowY);
  return scrolls || !element.parentElement ? element : scrollerOf(element.parentElement);
}
