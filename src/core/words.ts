/** With a capital at the beginning: "urgent" is "Urgent". */
export function capitalised(word: string): string {
  return word.charAt(0).toUpperCase() + word.slice(1);
}

/** A name of the service as people write it: "in_review" is "In Review". */
export function inWords(name = ''): string {
  return name.split('_').map(capitalised).join(' ');
}
