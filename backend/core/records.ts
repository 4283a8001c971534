/**
 * What each path keeps. An area adds its paths here, beside the code that offers them; so
 * `backend.records('traders')` knows its records everywhere, and a path that nobody offers doesn't compile:
 *
 *     declare module '../core/records.ts' {
 *       interface Records { traders: StoredTrader }
 *     }
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type -- the areas fill it
export interface Records {}

export type Path = keyof Records;
