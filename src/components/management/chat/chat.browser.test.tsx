/*
 * These browser tests drive the chat management screens as a user would and check the page, the
 * saved progress and the calls sent to the server. All but the last go through show(), which puts
 * one own chat in the global state and renders a single screen for it. answerCalls() sets the
 * replies of the server, and a save without a prepared reply ends in an error. Updates that arrive
 * while a screen is open are imitated with setGlobal and a reducer, so the order of rendering,
 * update and click is part of what is tested.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { answerCalls, getCalls } from '../../../../test/actions';
import { makeChat, makeGlobal, makeTab } from '../../../../test/makers';
import { renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import Vexel, { type Component } from '../../../framework';
import { getGlobal, setGlobal } from '../../../global';
import { updateChatEntry, updateChatFullInfoEntry } from '../../../global/reducers';
import { selectTabRecord } from '../../../global/selectors';
import { ManagementProgress, type ManagementScreens } from '../../../shared/enums';
import type { AppChat, AppChatFullInfo } from '../../../shared/types';
import '../../../actions/chats/topics/topicChanges';
import '../../../actions/signedIn';
import Management from '../Management';
import '../room';
import GroupPermissions from '../rights/GroupPermissions';
import type { ManagementScreenProps } from '../screens';
import ChatEditor from './ChatEditor';
import ChatReactions from './ChatReactions';
import ChatType from './ChatType';
import Discussion from './Discussion';
import '../../../styles/index.scss';

const CHAT_ID = '-1001';
/**
 * The locator searches the page anew at each use, so the tests can share it and also use it to see
 * that the button has gone.
 */
const save = page.getByRole('button', { name: 'Save' });
/**
 * Reads the current state at each call, which lets expect.poll repeat it until the progress
 * changes.
 */
const getProgress = () => selectTabRecord(getGlobal()).management.progress;

type Screen = Component<ManagementScreenProps>;

/**
 * Renders a screen for a group that the user has created; fields in `chat` override these defaults
 * because they are spread last. Leaving out `fullInfo` means that the details are not loaded yet,
 * so a test can deliver them later. An empty object is truthy and therefore means loaded details
 * without any values.
 */
function show(Shown: Screen, chat: Partial<AppChat>, fullInfo?: AppChatFullInfo, otherChats: AppChat[] = []) {
  const tab = makeTab({ messageLists: [{ chatId: CHAT_ID, threadId: -1, type: 'thread' }] });
  const own = makeChat({ id: CHAT_ID, type: 'chatTypeSuperGroup', title: 'News', isCreator: true, ...chat });
  const availableReactions = [
    { reaction: { emoticon: '👍' }, title: 'Thumb' },
    { reaction: { emoticon: '🎉' }, title: 'Party' },
  ];
  const global = makeGlobal({ chats: [own, ...otherChats], byTabId: { [tab.id]: tab }, availableReactions });
  // The details are put in after makeGlobal, and the spread of global.chats keeps the chats that
  // it has stored.
  setGlobal({ ...global, chats: { ...global.chats, fullInfoById: fullInfo ? { [CHAT_ID]: fullInfo } : {} } });
  renderInPage(
    <Shown
      chatId={CHAT_ID}
      screen={0 as ManagementScreens}
      isActive
      isOpen
      onScreenSelect={() => {}}
      onChatMemberSelect={() => {}}
      onBack={() => {}}
      onClose={() => {}}
    />,
  );
}

beforeEach(async () => {
  await setUpTexts(false);
  // Without arguments no reply is prepared, so a test has to name the calls that shall succeed.
  answerCalls();
});

test('a new title does not change a description that loads later, and stays in the field if it is refused', async () => {
  show(ChatEditor, { type: 'chatTypeChannel' });
  await page.getByLabelText('Channel name').fill('News 2');
  // The description arrives after the title was edited. The untouched field has to take it over,
  // while the edited title has to stay.
  setGlobal(updateChatFullInfoEntry(getGlobal(), CHAT_ID, { about: 'Daily' }));
  await expect.element(page.getByLabelText('Description')).toHaveValue('Daily');

  // No reply is prepared for the title yet, so this first attempt is refused.
  await save.click();
  await expect.poll(getProgress).toBe(ManagementProgress.Error);
  await expect.element(page.getByLabelText('Channel name')).toHaveValue('News 2');

  answerCalls({ updateChatTitle: () => true });
  await save.click();
  await expect.element(save).not.toBeInTheDocument();
  // One call is expected although Save was pressed twice, because the record starts again with the
  // answerCalls() above.
  expect(getCalls('updateChatTitle')).toMatchObject([[{ id: CHAT_ID }, 'News 2']]);
  // The description was loaded but not edited, so it must not be sent along with the title.
  expect(getCalls('updateChatAbout')).toEqual([]);
});

test('a title that only consists of spaces is not sent', async () => {
  show(ChatEditor, {}, {});
  await page.getByLabelText('Group name').fill('  ');
  await save.click();
  await expect.element(page.getByText("Group title can't be empty")).toBeVisible();
  expect(getCalls('updateChatTitle')).toEqual([]);
});

test('the switch for topics changes at once, and back if the server refuses', async () => {
  // The real function is assigned when toggleForum is called. The test therefore waits for that
  // call before it refuses; an earlier refuse() would do nothing.
  let refuse = () => {};
  answerCalls({ toggleForum: () => new Promise((resolve) => (refuse = () => resolve(undefined))) });
  // With no right forbidden the count starts at 13/13. Topics add one more permission to the
  // total, so the switch turns it into 14/14 before the server has answered.
  show(ChatEditor, { defaultBannedRights: {} }, {});
  const topics = page.getByRole('checkbox', { name: 'Topics' });
  await topics.click();
  await expect.element(page.getByText('14/14')).toBeVisible();
  // The call is sent after a pause of 500 ms, so it has to be polled for.
  await expect.poll(() => getCalls('toggleForum')).toMatchObject([[{ isEnabled: true }]]);
  refuse();
  await expect.element(page.getByText('13/13')).toBeVisible();
  await expect.element(topics).not.toBeChecked();
});

test('opening the type of a chat never replaces its invite link', async () => {
  show(ChatType, {});
  // The details now load without an invite link, which makes the screen fetch the existing one.
  setGlobal(updateChatFullInfoEntry(getGlobal(), CHAT_ID, { about: '' }));
  await expect.poll(() => getCalls('fetchPrivateLink')).toHaveLength(1);
  setGlobal(updateChatFullInfoEntry(getGlobal(), CHAT_ID, { inviteLink: 'https://vx.example/+abc' }));
  await expect.element(page.getByText('https://vx.example/+abc')).toBeVisible();
  // updatePrivateLink would create a new link and make the old one useless to people who have it,
  // so merely opening the screen must not call it.
  expect(getCalls('updatePrivateLink')).toEqual([]);
});

test.each([
  ['another chat stays private', false],
  ['a public one can become public again', true],
])('at the limit of public links %s', async (_what, isPublic) => {
  const usernames = [{ username: 'garden', isActive: true as const, isEditable: true as const }];
  // The ids run from -1010 to -10100, so they differ from each other and from CHAT_ID.
  const others = Array.from({ length: 10 }, (_, i) => makeChat({ id: `-10${i + 1}0`, isCreator: true, usernames }));
  const fullInfo = { inviteLink: 'https://vx.example/+abc' };
  // Both cases have ten public chats: ten others beside a private group, or nine others plus the
  // group itself. In the second case the group already takes up one of the ten places.
  show(ChatType, isPublic ? { usernames } : {}, fullInfo, isPublic ? others.slice(1) : others);
  // Choosing private first makes the click on public a real change, also for the group that starts
  // as public.
  await page.getByText('Private Group', { exact: true }).click();
  await page.getByText('Public Group', { exact: true }).click();

  const expected = page.getByRole('radio', { name: isPublic ? 'Public Group' : 'Private Group' });
  await expect.element(expected).toBeChecked();
  expect(selectTabRecord(getGlobal()).limitReachedModal?.limit).toBe(isPublic ? undefined : 'channelsPublic');
});

test('a username can only be saved if it is free and long enough', async () => {
  // Each name is reported as free, so the shorter name below can only fail because of its length.
  answerCalls({ checkChatUsername: () => ({ result: true, error: undefined }) });
  show(ChatType, {}, { inviteLink: 'https://vx.example/+abc' });
  await page.getByText('Public Group', { exact: true }).click();
  const field = page.getByRole('textbox');
  // A whole link is entered instead of a bare name, and the part after the last slash must still
  // be accepted as the username.
  await field.fill('https://vx.example/garden');
  await expect.element(save).toBeVisible();
  await field.fill('https://vx.example/gar');
  await expect.element(save).not.toBeInTheDocument();
});

test('the setting for who can write is saved for the group, not for its channel', async () => {
  const channel = makeChat({ id: '-1002', type: 'chatTypeChannel', title: 'Tides' });
  // The screen is opened for the group, and the channel is merely linked to it. Mixing up the two
  // ids would send -1002 instead of CHAT_ID.
  show(Discussion, {}, { linkedChatId: channel.id }, [channel]);
  await page.getByText('Members only').click();
  await expect.poll(() => getCalls('toggleJoinToSend')).toMatchObject([[{ id: CHAT_ID }, true]]);
});

test('two permissions that are removed together are both saved', async () => {
  show(GroupPermissions, {});
  const rights = ['inviteUsers', 'pinMessages'];
  const boxes = rights.map((name) => document.querySelector<HTMLInputElement>(`input[name="${name}"]`)!);
  for (const box of boxes) await userEvent.click(box.labels![0]);
  await save.click();
  // Exactly one call with both rights is expected. If the second click started from the stored
  // rights instead of the first choice, inviteUsers would be missing.
  await expect
    .poll(() => getCalls('updateChatDefaultBannedRights'))
    .toMatchObject([[{ bannedRights: { inviteUsers: true, pinMessages: true } }]]);
});

test('the option "some" restores the stored reactions, and a refused choice stays selected', async () => {
  const stored = { type: 'some' as const, allowed: [{ emoticon: '👍' }] };
  show(ChatReactions, {}, { enabledReactions: stored });
  const [thumb, party] = ['Thumb', 'Party'].map((name) => page.getByRole('checkbox', { name }));
  // This choice is not saved. Going to all reactions and back must drop it and bring back the
  // stored list, which holds just the thumb.
  await page.getByText('Party').click();
  await page.getByText('All Reactions', { exact: true }).click();
  await expect.element(thumb).not.toBeInTheDocument();
  await page.getByText('Some Reactions', { exact: true }).click();
  await expect.element(thumb).toBeChecked();
  await expect.element(party).not.toBeChecked();

  await page.getByText('Party').click();
  // An unrelated update of the chat must not reset the user's choice.
  setGlobal(updateChatFullInfoEntry(getGlobal(), CHAT_ID, { enabledReactions: { ...stored }, onlineCount: 5 }));
  await save.click();
  await expect.poll(getProgress).toBe(ManagementProgress.Error);
  await expect.element(party).toBeChecked();

  answerCalls({ setChatEnabledReactions: () => true });
  await save.click();
  await expect.element(save).not.toBeInTheDocument();
  // The newly chosen reaction comes after the stored one, since the order of the list is compared
  // too.
  const enabledReactions = { type: 'some', allowed: [{ emoticon: '👍' }, { emoticon: '🎉' }] };
  expect(getCalls('setChatEnabledReactions')).toMatchObject([[{ enabledReactions }]]);
});

test('the management closes when the user is dismissed as an administrator', async () => {
  const onClose = vi.fn();
  // The user is not the creator here, so the right to ban is what gives access to the management.
  const admin = makeChat({ id: CHAT_ID, type: 'chatTypeSuperGroup', adminRights: { banUsers: true } });
  setGlobal(makeGlobal({ chats: [admin] }));
  renderInPage(<Management chatId={CHAT_ID} isActive onClose={onClose} />);
  await expect.element(page.getByRole('button', { name: 'Permissions' })).toBeVisible();

  // Without administrator rights the screen has to close itself, and it must report this once, not
  // again with later renders.
  setGlobal(updateChatEntry(getGlobal(), CHAT_ID, { adminRights: undefined }));
  await expect.poll(() => onClose.mock.calls).toHaveLength(1);
});
