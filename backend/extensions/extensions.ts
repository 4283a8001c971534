import errors from '@feathersjs/errors';
import { LONGEST_DOCUMENT, type Extension as Shown } from '../../src/records/extension.ts';
import type { Backend, Context } from '../core/backend.ts';
import type { Stored } from '../core/collection.ts';
import { fieldsOf, isRecord } from '../core/query.ts';
import { refuse } from '../core/reading.ts';
import type { Account, Call, Data, GuardedParams } from '../core/rights.ts';
import { communityExtensions, ownExtension, systemExtensions } from './seed.ts';

/** As it is kept: who made it and who has installed it are accounts here, and words in answers. */
export interface Extension
  extends
    Stored,
    Pick<
      Shown,
      'name' | 'description' | 'type' | 'group' | 'version' | 'category' | 'tags' | 'icon' | 'public'
    > {
  /** The maker of what comes with the platform; others are told by `userId`. */
  author?: string;
  openApiSpec: object;
  configuration: object;
  installers?: string[];
}

const ME = 'current-user-id';
/** The list of all shared extensions goes to everybody: how long the texts and, as JSON, the records in it may be. */
const LONGEST = { name: 200, description: 5000, group: 200, version: 50, icon: 100 };
const LONGEST_RECORDS = { openApiSpec: LONGEST_DOCUMENT, configuration: 5000 };
const TAGS = { most: 20, longest: 50 };
const MOST_OF_ONE = 50;
/** Until its maker writes something, and to others once it is private again. */
const BLANK = {
  description: '',
  group: '',
  version: '',
  category: 'custom',
  tags: [],
  icon: '',
  openApiSpec: {},
  configuration: {},
};

declare module '../core/records.ts' {
  interface Records {
    extensions: Extension;
  }
}

/**
 * What gives agents their abilities: the platform's own, and custom ones that accounts describe and may share.
 * The descriptions are kept and shown; nothing here calls or runs what they describe.
 */
export function extensions(backend: Backend): void {
  const collection = backend.collection('extensions', {
    readers: 'visitors',
    writes: { create: 'accounts', patch: 'accounts', remove: 'accounts' },
    accept: (data, call) => {
      if (call.method !== 'create') return readChange(data, call);
      if ([...collection.all(call.account!._id)].length >= MOST_OF_ONE)
        refuse(`You have ${MOST_OF_ONE} extensions, which is as many as there can be`);
      return readNew(data, call);
    },
    sees: isVisible,
    hidden: ['userId', 'installers'],
    present,
    // Each account sees a record in its own way, so there is none to announce to all.
    silent: true,
  });

  collection.fill(() => {
    const demo = [...backend.records('users').all()].filter((account) => account['demo']);
    const own = demo.map(({ _id }) => ({ ...ownExtension(), userId: _id, installers: [_id] }));
    const shared = communityExtensions();
    shared[0].installers = demo.map(({ _id }) => _id);
    return [...systemExtensions(), ...shared, ...own];
  });

  collection.hooks({ before: { find: [arrange], remove: [refuseOthers] } });
  // The public site shows what is shared: who misuses that shares nothing any more once staff has blocked them.
  backend.records('users').on('patched', async ({ _id, blocked }: Account) => {
    if (blocked) await collection.patch(null, { public: false }, { scope: _id, query: { public: true } });
  });

  /** For lists of callers. */
  function arrange({ params }: Context): void {
    const { provider, account, query = {} } = params as GuardedParams;
    if (!provider) return;
    // Conditions and orders would tell more of what was withdrawn than is shown.
    if (fieldsOf(query).length) Object.assign(params, { sees: (one: Extension) => isReadable(one, account) });
    Object.assign(params, { arrange: (found: Extension[]) => nearestFirst(found, account) });
  }

  function refuseOthers({ id, params }: Context): void {
    const extension = collection.one(id as string);
    const account: Account | undefined = params['account'];
    if (params.provider && extension && isVisible(extension, account) && extension.userId !== account?._id)
      throw new errors.Forbidden('Only its maker can delete an extension');
  }
}

/** Who has installed an extension keeps its name within reach when its maker withdraws it, if only to uninstall it. */
function isVisible(extension: Extension, account: Account | undefined): boolean {
  return isReadable(extension, account) || isInstalledFor(extension, account);
}

function isReadable({ userId, public: shared }: Extension, account: Account | undefined): boolean {
  return shared || (account !== undefined && userId === account._id);
}

function isInstalledFor({ installers = [] }: Extension, account: Account | undefined): boolean {
  return account !== undefined && installers.includes(account._id);
}

/** Pages show the first hundred: however much others share, it takes no place from what the caller needs. */
function nearestFirst(found: readonly Extension[], account: Account | undefined): Extension[] {
  const groups: Extension[][] = [[], [], [], []];
  for (const one of found) {
    const { userId } = one;
    const isOwn = userId === account?._id;
    groups[userId === undefined ? 0 : isOwn ? 1 : isInstalledFor(one, account) ? 2 : 3]!.push(one);
  }
  groups[3]!.reverse(); // the newest
  return groups.flat();
}

/** Who made it and whether it is installed, in the words that the caller knows. */
function present(extension: Extension, account: Account | undefined): object {
  const { userId, author, public: shared } = extension;
  const own = userId !== undefined && userId === account?._id;
  const ofPlatform = userId === undefined;
  const isInstalled = ofPlatform || isInstalledFor(extension, account);
  return {
    ...(!isReadable(extension, account) && { ...BLANK, updatedAt: undefined }),
    author: own ? 'Current User' : ofPlatform ? author : 'Community',
    editable: own,
    installedBy: isInstalled && account ? [ME] : [],
    canInstall: shared && !own && !isInstalled && account !== undefined,
    isInstalled,
  };
}

function readNew(data: Data, { account }: Call<Extension>): Data {
  if (data['type'] !== undefined && data['type'] !== 'custom') refuse('Only custom extensions can be made');
  const { _id } = account!;
  return {
    ...BLANK,
    version: '1.0.0',
    public: false,
    ...readFields({ name: '', ...data }),
    type: 'custom',
    userId: _id,
    installers: [_id],
  };
}

/** Its maker may change an extension; everybody else only whether it is installed for them. */
function readChange(data: Data, { account, current }: Call<Extension>): Data {
  if (!current || !isVisible(current, account)) return {}; // refused as missing later on
  const { _id } = account!;
  const { isInstalled, installedBy, ...fields } = data;
  const own = current.userId === _id;
  if (!own && (current.userId === undefined || Object.keys(fields).length))
    throw new errors.Forbidden('Only its maker can change an extension');
  const others = (current.installers ?? []).filter((installer) => installer !== _id);
  return {
    ...readFields(fields),
    ...(typeof isInstalled === 'boolean' && { installers: isInstalled ? [...others, _id] : others }),
  };
}

function readFields(data: Data): Data {
  const read: Data = {};
  for (const [field, longest] of Object.entries(LONGEST)) {
    const text = data[field];
    if (text === undefined) continue;
    if (typeof text !== 'string' || text.length > longest)
      refuse(`${field} must be a text of at most ${longest} characters`);
    read[field] = text;
  }
  if (read['icon'] && !/^([\w-]+:)?[\w-]+$/.test(String(read['icon'])))
    refuse('icon must be the name of an icon');
  if (typeof read['name'] === 'string' && !read['name'].trim()) refuse('The extension needs a name');
  const { tags, public: shared } = data;
  if (tags !== undefined) {
    const isTag = (tag: unknown) => typeof tag === 'string' && tag.length <= TAGS.longest;
    if (!Array.isArray(tags) || tags.length > TAGS.most || !tags.every(isTag))
      refuse(`An extension has up to ${TAGS.most} tags of ${TAGS.longest} characters`);
    read['tags'] = tags;
  }
  if (shared !== undefined) read['public'] = shared === true;
  for (const [field, longest] of Object.entries(LONGEST_RECORDS)) {
    if (data[field] === undefined) continue;
    if (!isRecord(data[field]) || JSON.stringify(data[field]).length > longest)
      refuse(`${field} must be a record of at most ${longest} characters`);
    read[field] = data[field];
  }
  return read;
}
