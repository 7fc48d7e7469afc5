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
const [FIRST_NAME, LAST_NAME, USERNAME] = [0, 1, 2];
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

const storeBio = (bio: string) => setGlobal(updateUserFullInfoEntry(getGlobal(), own.id, { bio }));

test('what was typed waits for the rest of the profile, and takes nothing of it away', async () => {
  await userEvent.fill(getField(FIRST_NAME), 'Grace');
  await pageUpdated();
  expect(findSave()).toBeNull();
  storeBio('Tea first.');
  await expect.poll(() => document.querySelector('textarea')!.value).toBe('Tea first.');
  expect(getField(FIRST_NAME).value).toBe('Grace');

  await userEvent.click(findSave()!);
  await expect
    .poll(() => getCalls('updateProfile'))
    .toEqual([[{ firstName: 'Grace', lastName: 'Winter', about: 'Tea first.' }]]);
  await expect.poll(findSave).toBeNull();
  expect(getCalls('updateUsername')).toEqual([]);
});

test.each([
  ['a free name', 'alice1', 'alice1'],
  ['no name, which takes the former one away', '', ''],
  ['a name that somebody has', 'taken_name', undefined],
  ['what is no name, though it begins like one', 'alice1!', undefined],
])('%s', async (_what, typed, saved) => {
  storeBio('');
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

test('somebody without a first name is told', async () => {
  storeBio('');
  await userEvent.fill(getField(FIRST_NAME), '   ');
  await expect.poll(findSave).not.toBeNull();
  await userEvent.click(findSave()!);
  await expect
    .poll(() => document.querySelector('.input-group.error label')?.textContent)
    .toBe('Please provide your first name');
  expect(getCalls('updateProfile')).toEqual([]);
});

test('two names that are written between two frames both stay', async () => {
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
  await expect.poll(() => getCalls('updateProfile')).toEqual([[{ firstName: 'Grace', lastName: 'Summer', about: '' }]]);
});

test('the list of names leads to the field of the one that can be written anew', async () => {
  const bought = { username: 'northwind', isActive: true } as const;
  setGlobal(updateUserEntry(getGlobal(), own.id, { usernames: [...own.usernames!, bought] }));
  await userEvent.fill(getField(USERNAME), 'alice1');
  await userEvent.click(page.getByText('@ada_winter'));
  // Which is a new one by then.
  await expect
    .poll(() => [document.activeElement === getField(USERNAME), getField(USERNAME).value])
    .toEqual([true, 'ada_winter']);
});
