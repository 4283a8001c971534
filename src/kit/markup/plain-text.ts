/** What a reader sees of a text that may hold markup. Nothing in it is run or loaded. */
export function plainText(markup: string): string {
  return (new DOMParser().parseFromString(markup, 'text/html').body.textContent ?? '').trim();
}
