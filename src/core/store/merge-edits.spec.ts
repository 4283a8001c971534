/*
 * Runs three-way merges of what a form holds, what it was filled with and what is stored by now,
 * for nested fields, free keys and lists.
 */
import { mergeEdits } from './merge-edits';

it('saves what was changed here, and keeps what was changed elsewhere', () => {
  const shown = { currency: 'USD', profile: 'moderate', email: { enabled: true, exit: false } };
  const newest = { currency: 'USD', profile: 'aggressive', email: { enabled: false, exit: false } };
  const wanted = { currency: 'JPY', profile: 'moderate', email: { enabled: true, exit: true } };
  // The profile is as it was shown, so the stored 'aggressive' stays; within email, only exit was
  // edited.
  expect(mergeEdits(wanted, shown, newest)).toEqual({
    currency: 'JPY',
    profile: 'aggressive',
    email: { enabled: false, exit: true },
  });
});

it('merges what is free to have any fields', () => {
  const shown = { paths: { '/tides': 1, '/moons': 1 } };
  const newest = { paths: { '/tides': 1, '/moons': 1, '/winds': 1 } };
  // '/moons' was shown and is gone from the edit, so it goes; '/winds' was never shown, so it
  // stays.
  expect(mergeEdits<object>({ paths: { '/tides': 2 } }, shown, newest)).toEqual({
    paths: { '/tides': 2, '/winds': 1 },
  });
});

it.each([
  { kind: 'texts', shown: ['a', 'b'], newest: ['b', 'c'], wanted: ['a', 'b', 'd'], merged: ['b', 'c', 'd'] },
  {
    kind: 'records',
    shown: [{ _id: 1, task: 'x', memory: 'own' }],
    newest: [{ _id: 1, task: 'x', memory: 'shared' }, { _id: 2 }],
    wanted: [{ _id: 1, task: 'y', memory: 'own' }],
    merged: [{ _id: 1, task: 'y', memory: 'shared' }, { _id: 2 }],
  },
  { kind: 'steps', shown: [{ at: 1 }], newest: [{ at: 2 }], wanted: [{ at: 3 }], merged: [{ at: 3 }] },
])('merges lists of $kind', ({ shown, newest, wanted, merged }) => {
  // Steps have no _id to match them by, so the edited list replaces the stored one whole.
  expect(mergeEdits<object>({ list: wanted }, { list: shown }, { list: newest })).toEqual({ list: merged });
});
