/*
 * Runs the profile form in a real page, with prepared answers standing in for the calls that the
 * actions make. Before each test, the answers, the global state and the rendered form are set up
 * anew. The tests then type into the fields, wait for the save button and compare the recorded
 * calls with what was typed. The user starts without a loaded bio, so a test that needs one stores
 * it first.
 */
import { beforeAll, beforeEach, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { answerCalls, getCalls } from '../../../../test/actions';
import { makeGlobal, makeUser } from '../../../../test/makers';
import { pageUpdated, renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import '../../../actions/settings';
import '../../../actions/users';
import Vexel from '../../../framework';
import { getGlobal, setGlobal } from '../../../global';
import { updateUserEntry, updateUserFullInfoEntry } from '../../../global/reducers';
import ProfileEditor from './ProfileEditor';

const own = makeUser({
  id: '1',
  firstName: 'Ada',
  lastName: 'Winter',
  usernames: [{ username: 'ada_winter', isActive: true, isEditable: true }],
});
/**
 * These are positions among the matches of the selector below. The bio sits between the last name
 * and the username on the page, but it is a textarea and isn't counted, so the username has index
 * 2.
 */
const [FIRST_NAME, LAST_NAME, USERNAME] = [0, 1, 2];
/**
 * The field is looked up on each call, because resetting the username replaces its input and a
 * kept element would be the removed one.
 */
const getField = (index: number) => document.querySelectorAll<HTMLInputElement>('.input-group input')[index];
const findSave = () => document.querySelector<HTMLElement>('.FloatingActionButton.revealed');

beforeAll(() => setUpTexts(false));
beforeEach(() => {
  answerCalls({
    checkUsername: (username) => ({ result: username !== 'taken_name' }),
    updateProfile: () => true,
    updateUsername: () => true,
  });
  setGlobal(makeGlobal({ currentUserId: own.id, users: [own] }));
  renderInPage(<ProfileEditor isActive />);
});

/**
 * An empty string is different from no call at all: it marks the bio as loaded but empty, which
 * lets a typed bio be saved.
 */
const storeBio = (bio: string) => setGlobal(updateUserFullInfoEntry(getGlobal(), own.id, { bio }));

test('only the typed name is saved, and no bio can be typed over one that has yet to load', async () => {
  const bio = document.querySelector('textarea')!;
  await userEvent.fill(bio, 'Coffee');
  await pageUpdated();
  expect(findSave()).toBeNull();
  // Clearing brings the bio back to its stored value, so it no longer counts as edited and the
  // loaded text may appear in the field. The edited first name has to survive the same update.
  await userEvent.clear(bio);
  await userEvent.fill(getField(FIRST_NAME), 'Grace');
  storeBio('Tea first.');
  await expect.poll(() => bio.value).toBe('Tea first.');
  expect(getField(FIRST_NAME).value).toBe('Grace');

  await userEvent.click(findSave()!);
  await expect.poll(() => getCalls('updateProfile')).toEqual([[{ firstName: 'Grace' }]]);
  await expect.poll(findSave).toBeNull();
  expect(getCalls('updateUsername')).toEqual([]);
});

// The last column is the expected saved value. It is undefined for a refused username, since an
// empty string is itself a value that can be saved.
test.each([
  ['a free username can be saved', 'alice1', 'alice1'],
  ['an empty username can be saved and removes the old one', '', ''],
  ['a taken username cannot be saved', 'taken_name', undefined],
  ['an invalid username cannot be saved', 'alice1!', undefined],
])('%s', async (_what, typed, saved) => {
  storeBio('');
  // A free username is typed first so that the button is surely shown. Its absence after the
  // second text then proves that this text was refused.
  await userEvent.fill(getField(USERNAME), 'alice1');
  await expect.poll(findSave).not.toBeNull();
  await userEvent.fill(getField(USERNAME), typed);
  await pageUpdated();
  if (saved === undefined) {
    await expect.poll(() => document.querySelector('.input-group.error')).not.toBeNull();
    expect(findSave()).toBeNull();
    return;
  }
  await expect.poll(findSave).not.toBeNull();
  await userEvent.click(findSave()!);
  await expect.poll(() => getCalls('updateUsername')).toEqual([[saved]]);
});

test('without a first name, an error is shown', async () => {
  storeBio('');
  // Three spaces differ from the stored name, so the button appears. Only the trimming on save
  // turns them into an empty name.
  await userEvent.fill(getField(FIRST_NAME), '   ');
  await expect.poll(findSave).not.toBeNull();
  await userEvent.click(findSave()!);
  await expect
    .poll(() => document.querySelector('.input-group.error label')?.textContent)
    .toBe('Please provide your first name');
  expect(getCalls('updateProfile')).toEqual([]);
});

test('changes of two fields within a frame are both kept', async () => {
  // Both events are sent in one go, with no render between them. The second change must therefore
  // build on the first one and not on the texts of the last render.
  for (const [index, name] of [
    [FIRST_NAME, 'Grace'],
    [LAST_NAME, 'Summer'],
  ] as const) {
    getField(index).value = name;
    getField(index).dispatchEvent(new Event('input', { bubbles: true }));
  }
  storeBio('');
  await expect.poll(findSave).not.toBeNull();
  await userEvent.click(findSave()!);
  await expect.poll(() => getCalls('updateProfile')).toEqual([[{ firstName: 'Grace', lastName: 'Summer' }]]);
});

test('a click on the editable username in the list moves the focus to its field', async () => {
  // This username lacks `isEditable`, so the field keeps working on the first one. It is needed
  // because the list is only rendered for more than one username.
  const bought = { username: 'northwind', isActive: true } as const;
  setGlobal(updateUserEntry(getGlobal(), own.id, { usernames: [...own.usernames!, bought] }));
  await userEvent.fill(getField(USERNAME), 'alice1');
  await userEvent.click(page.getByText('@ada_winter'));
  // The field has been replaced by a new one.
  await expect
    .poll(() => [document.activeElement === getField(USERNAME), getField(USERNAME).value])
    .toEqual([true, 'ada_winter']);
});
