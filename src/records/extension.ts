/**
 * How many characters an extension's OpenAPI document may have, blanks between its parts aside: the list of all
 * shared extensions goes to everybody.
 */
export const LONGEST_DOCUMENT = 20_000;
