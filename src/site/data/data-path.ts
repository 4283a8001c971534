/** Where a data file lies below the site's assets; a name with a folder is one of another kind. */
export function dataPath(name: string): string {
  return `${name.includes('/') ? name : `data/${name}`}.json`;
}
