/** "fiat_order" as people write it. */
export function titleOf(type = ''): string {
  const words = type.split('_').map((word) => word.charAt(0).toUpperCase() + word.slice(1));
  return words.join(' ');
}
