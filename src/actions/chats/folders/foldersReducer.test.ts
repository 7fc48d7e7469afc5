/*
 * Checks the editor's state changes without actions or a server. `run` feeds a list of actions
 * through the reducer, and the tests look at the resulting state. They cover what saving a picker
 * does to the folder, which titles are suggested and when errors go away.
 */
import { expect, test } from 'vitest';
import type { FoldersAction, FoldersState } from '../../../global/types';
import { foldersReducer } from './foldersReducer';

/**
 * Chat '1' is both pinned and included, so the editor has to list it once.
 */
const work = { id: 3, title: 'Work', pinnedChatIds: ['1'], includedChatIds: ['2', '1'], excludedChatIds: ['9'] };

function run(...actions: FoldersAction[]) {
  // The explicit undefined is the state for the first action, which makes the reducer start from
  // its default, a new folder.
  return actions.reduce<FoldersState | undefined>(foldersReducer, undefined)!;
}

test('closing a picker without saving changes nothing', () => {
  const { folder } = run(
    { type: 'editFolder', payload: work },
    { type: 'editIncludeFilters' },
    { type: 'setIncludeFilters', payload: { includedChatIds: ['7'] } },
    { type: 'setChatFilter', payload: 'Ann' },
    { type: 'editExcludeFilters' },
    { type: 'setExcludeFilters', payload: { excludedChatIds: ['8', '2'], excludeMuted: true } },
    { type: 'saveFilters' },
  );
  // '7' is missing because opening the second picker dropped the first selection. Of the chats '1'
  // and '2', the second is now excluded and so leaves the included ones.
  expect(folder).toMatchObject({ includedChatIds: ['1'], excludedChatIds: ['8', '2'], excludeMuted: true });
});

test('deselected types of chats are removed from the folder', () => {
  const { folder, isTouched } = run(
    { type: 'editFolder', payload: { ...work, groups: true, bots: true } },
    { type: 'editIncludeFilters' },
    { type: 'setIncludeFilters', payload: { bots: true, includedChatIds: [] } },
    { type: 'saveFilters' },
  );
  expect(folder).toMatchObject({ title: 'Work', bots: true, includedChatIds: [], excludedChatIds: ['9'] });
  expect(folder).not.toHaveProperty('groups');
  expect(isTouched).toBe(true);
});

// Only a single type without chats gives a title. One more chat or type makes the name unfitting,
// and the title stays empty.
test.each([
  [{ groups: true }, 'Groups'],
  [{ groups: true, includedChatIds: ['1'] }, ''],
  [{ groups: true, bots: true }, ''],
])('a new folder with %o is called "%s"', (filters, title) => {
  const { folder } = run(
    { type: 'editIncludeFilters' },
    { type: 'setIncludeFilters', payload: filters },
    { type: 'saveFilters' },
  );
  expect(folder.title).toBe(title);
});

test('an error disappears with the next change', () => {
  const complain = { type: 'setError', payload: 'No title' } as const;
  expect(run(complain, { type: 'setTitle', payload: 'Work' }).error).toBeUndefined();
  // Both ways of changing the folder are tried. With the picker it is `saveFilters` that clears
  // the error, as choosing filters doesn't change the folder yet.
  const chooseGroups = [{ type: 'setIncludeFilters', payload: { groups: true } }, { type: 'saveFilters' }] as const;
  expect(run(complain, ...chooseGroups).error).toBeUndefined();
});
