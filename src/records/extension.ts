/** Something that gives agents an ability. */
export interface Extension {
  /** The empty text until it is saved. */
  _id: string;
  name: string;
  description: string;
  /** Others than the usual ones may come, and belong to no group of the list. */
  type: string;
  group: string;
  version: string;
  /** A marker for what accounts have made, else the maker's name. */
  author: string;
  category?: string;
  tags: string[];
  icon: string;
  /** Describes the endpoints of a custom extension. It is kept and shown, never called from here. */
  openApiSpec?: unknown;
  configuration: Record<string, unknown>;
  editable?: boolean;
  public: boolean;
  installedBy?: string[];
  canInstall?: boolean;
  isInstalled?: boolean;
  createdAt?: string;
  updatedAt?: string;
}

/**
 * How many characters an extension's OpenAPI document may have, blanks between its parts aside: the list of all
 * shared extensions goes to everybody.
 */
export const LONGEST_DOCUMENT = 20_000;
