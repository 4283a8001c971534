/*
 * Checks the document rules, the pure list functions and the store with its saving, merging and
 * installing. The first two parts need no setup and work on literal data. The store tests run in
 * an app set up and left again around each test, and they talk to its back end, so a step may
 * build on the record that an earlier one has saved.
 */
import { TestBed } from '@angular/core/testing';
import { BackendService } from '../core/backend/backend.service';
import { leave, provideApp, signIn } from '../testing/app';
import { findSpecErrors, sampleSpec } from './extension-builder/open-api';
import { groupByType, newExtension, search } from './extension.record';
import type { Extension } from '../records/extension';
import { ExtensionsService } from './extensions.service';

/**
 * Gives a complete record, so that a test names only the fields it is about.
 */
const extension = (changes: Partial<Extension>): Extension => ({ ...newExtension(), ...changes });

// Each row holds a text and all messages expected for it. "null" is valid JSON but gets the same
// message as a broken text. In the last row the wrapping takes 72 characters and the path 20,000,
// which makes the 20,072 in the message.
it.each([
  ['{', ['Invalid JSON format']],
  ['null', ['Invalid JSON format']],
  ['[]', ['OpenAPI version must be 3.0.x', 'Info section is required', 'Paths section is required']],
  [
    '{"openapi": 3, "info": {"title": ""}, "paths": {}}',
    [
      'OpenAPI version must be 3.0.x',
      'Info title is required',
      'Info version is required',
      'At least one path must be defined',
    ],
  ],
  [
    JSON.stringify(newExtension().openApiSpec),
    ['Info title is required', 'At least one path must be defined'],
  ],
  [JSON.stringify(sampleSpec(extension({ version: '' }))), []],
  [
    JSON.stringify({
      openapi: '3.0.0',
      info: { title: 'T', version: '1' },
      paths: { '/a': 'a'.repeat(20_000) },
    }),
    ['The document is too long: it has 20,072 characters, and 20,000 can be saved'],
  ],
])('finds what is wrong with the document %s', (text, errors) => {
  // Compares the order of the messages as well as their wording.
  expect(findSpecErrors(text)).toEqual(errors);
});

it('finds extensions by name, description, category and tags, and those of unknown types too', () => {
  const all = [
    extension({ _id: 'a', name: 'Tide Table', category: undefined }),
    extension({ _id: 'b', type: 'other', tags: ['Low tide'] }),
    extension({ _id: 'c', description: 'Wind' }),
  ];
  const found = (query: string) => search(all, query).map(({ _id }) => _id);
  // "TIDE" matches the name of a and a tag of b. With a leading blank only "Low tide" is left, and
  // blanks alone return all three.
  expect([found('TIDE'), found(' tide'), found('  ')]).toEqual([['a', 'b'], ['b'], ['a', 'b', 'c']]);
  // The blank record makes a and c custom; b has an unknown type, so search finds it but no group
  // holds it.
  expect(groupByType(all).map((group) => group.extensions.length)).toEqual([0, 0, 0, 0, 2]);
});

describe('the store', () => {
  let store: ExtensionsService;
  beforeEach(async () => {
    provideApp();
    // Comes before the injection, because the store starts loading in its constructor.
    await signIn();
    store = TestBed.inject(ExtensionsService);
    // Waits for a load of its own, since the one begun by the constructor cannot be awaited from
    // here.
    await store.loadExtensions();
  });
  afterEach(leave);

  it('keeps the list as the server answers, and the extension being edited apart from it', async () => {
    const regrouped: number[] = [];
    // The stream repeats its latest list on subscribing, so the first count is recorded before the
    // next statement. Counting through getExtensionTypes also proves that the signal changes
    // before the stream speaks.
    store.extensions$.subscribe(() => {
      const { length } = store.getExtensionTypes()[4].extensions;
      if (length !== regrouped.at(-1)) regrouped.push(length); // the same list may come again
    });
    const [before] = regrouped;

    store.createNewExtension();
    store.updateCurrentExtension({ name: 'Mine' });
    const { _id } = await store.saveCurrentExtension();
    // The custom group has grown by exactly one, with no other length in between.
    expect(regrouped).toEqual([before, before + 1]);

    store.setCurrentExtension(store.getExtensionById(_id)!);
    store.updateCurrentExtension({ name: 'Changed' });
    // The edit shows in the working copy only; the list still has the saved name.
    expect([store.isCurrentExtensionDirty(), store.getExtensionById(_id)!.name]).toEqual([true, 'Mine']);
    store.updateCurrentExtension({ name: 'Mine' });
    expect(store.isCurrentExtensionDirty()).toBe(false);

    // Another window saves the same extension meanwhile.
    const extensions = TestBed.inject(BackendService).app.service('extensions');
    // Goes round the store, so neither its list nor the baseline knows of the new description.
    await extensions.patch(_id, { description: 'From elsewhere' });
    store.updateCurrentExtension({ version: '2.0.0' });
    // Both changes must be in the answer: the version edited here and the description saved
    // elsewhere.
    expect(await store.saveCurrentExtension()).toMatchObject({
      version: '2.0.0',
      description: 'From elsewhere',
    });

    store.updateCurrentExtension({ name: ' ' });
    await expect(store.saveCurrentExtension()).rejects.toThrow('needs a name');
    // A refused save must leave the list as it was.
    expect(store.getExtensionById(_id)!.name).toBe('Mine');
    await store.deleteExtension(_id);
    expect(store.getExtensionById(_id)).toBeUndefined();
  });

  it('installs and uninstalls what others have shared', async () => {
    // Relies on the test data holding a public custom extension by someone else that can be
    // installed.
    const { _id } = store.getPublicCustomExtensions().find(({ canInstall }) => canInstall)!;
    // The store sends only isInstalled and installedBy, so the changed canInstall comes with the
    // answer.
    expect(await store.installExtension(_id)).toMatchObject({ isInstalled: true, canInstall: false });
    expect(store.getExtensionById(_id)!.isInstalled).toBe(true);
    expect(await store.uninstallExtension(_id)).toMatchObject({ isInstalled: false, installedBy: [] });
    await expect(store.uninstallExtension('missing')).rejects.toThrow('Extension not found');
  });
});
