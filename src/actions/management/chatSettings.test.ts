/*
 * Checks the actions that edit a chat: its title, description, photos, switches, and the
 * conversion and linking of groups. These actions change the state before the server has answered,
 * so many tests look at it twice, once right after the action and once when the fake answer has
 * been handled. Timers are real here, which is why results are awaited with vi.waitFor. The tests
 * call prepare for a fresh state with one tab, in which the channel is open.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeTab } from '../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../global';
import { updateChatFullInfoEntry } from '../../global/reducers';
import { selectChat, selectChatFullInfo, selectTabRecord } from '../../global/selectors';
import { ManagementProgress } from '../../shared/enums';
import { ExposedPromise, sleep } from '../../shared/schedulers';
import type { AppChatFullInfo, AppPhoto } from '../../shared/types';
import '../chats';
import '../ui/limitModal';
import '../users';
import './room';

vi.mock('../../app/callApi', () => import('../../../test/actions'));

const CHANNEL = '-1001';
const GROUP = '-1002';
const BASIC_GROUP = '-3';
const photos: AppPhoto[] = ['1', '2', '3'].map((id) => ({ id, sizes: [] }));
const image = new File([], 'a.jpg');
const actions = getActions();
/**
 * Error gets another name, because a constant called Error would hide the built-in class that a
 * test below throws.
 */
const { Complete, Error: Refused } = ManagementProgress;

const readProgress = () => selectTabRecord(getGlobal()).management.progress;
const answerFullChat = (fullInfo: AppChatFullInfo) => ({
  fullInfo,
  users: [],
  groupCall: undefined,
  userStatusesById: {},
  membersCount: 2,
  isForumAsMessages: undefined,
});

/**
 * The full info is stored for the channel only. A test that needs it for a group has to add it
 * itself.
 */
function prepare(fullInfo?: AppChatFullInfo) {
  const tab = makeTab({ messageLists: [{ chatId: CHANNEL, threadId: -1, type: 'thread' }] });
  const channel = makeChat({ id: CHANNEL, type: 'chatTypeChannel', title: 'News', avatarHash: '1', photos });
  const groups = [
    makeChat({ id: GROUP, type: 'chatTypeSuperGroup' }),
    makeChat({ id: BASIC_GROUP, type: 'chatTypeBasicGroup' }),
  ];
  const global = makeGlobal({ chats: [channel, ...groups], byTabId: { [tab.id]: tab } });
  setGlobal({ ...global, chats: { ...global.chats, fullInfoById: fullInfo ? { [CHANNEL]: fullInfo } : {} } });
}

beforeEach(() => answerCalls());

test.each([
  ['CHAT_TITLE_EMPTY', 'CHAT_TITLE_EMPTY'],
  ['CHAT_ADMIN_REQUIRED_NOW', "Sorry, that isn't possible now. Please try again later."],
])('after %s the user sees a single message', async (reason, message) => {
  prepare();
  // Keeps the photo on its way until the test resolves it, so that the title fails first and the
  // dialog can be dismissed in between.
  const upload = new ExposedPromise<true>();
  answerCalls({
    async updateChatTitle() {
      // The fake request reports its error in a dialog and then returns undefined, so updateChat
      // learns of the failure after the user has been told.
      actions.showDialog({ data: { message: reason, hasErrorKey: true } });
      return undefined;
    },
    editChatPhoto: () => upload.promise,
  });
  const readDialogs = () => selectTabRecord(getGlobal()).dialogs;
  actions.updateChat({ chatId: CHANNEL, title: 'News 2', photo: image });
  await vi.waitFor(() => expect(readDialogs()).toMatchObject([{ message }]));

  // The photo is still on its way when the user has read the message.
  await sleep(0);
  actions.dismissDialog();
  upload.resolve(true);
  await vi.waitFor(() => expect(readProgress()).toBe(Refused));
  // The failed title still makes the whole edit fail, but that must not open a second dialog once
  // the first one is dismissed.
  expect(readDialogs()).toEqual([]);
});

// A field is sent if it is given and differs from the stored title News or description Daily. An
// empty description is a change and is sent, while a missing one is left alone.
test.each([
  ['nothing', { title: 'News', about: 'Daily' }, [], [], Complete],
  ['the title alone, before the description is known', { title: 'News 2' }, [], ['updateChatTitle'], Complete],
  ['the removal of the description', { title: 'News', about: '' }, [], ['updateChatAbout'], Complete],
  [
    'all fields, of which the photo is rejected',
    { title: 'News 2', about: 'Weekly', photo: image },
    ['editChatPhoto'],
    ['updateChatTitle', 'updateChatAbout', 'editChatPhoto'],
    Refused,
  ],
] as const)('saves %s', async (_what, changes, refused: readonly string[], sent, progress) => {
  // In these tests undefined means that the server has refused, and true that it has accepted.
  const answer = (name: string) => () => (refused.includes(name) ? undefined : (true as const));
  answerCalls({
    updateChatTitle: answer('updateChatTitle'),
    updateChatAbout: answer('updateChatAbout'),
    editChatPhoto: answer('editChatPhoto'),
  });
  prepare({ about: 'Daily' });
  actions.updateChat({ chatId: CHANNEL, ...changes });
  // The progress is set synchronously, even in the case where nothing has to be sent.
  expect(readProgress()).toBe(ManagementProgress.InProgress);

  await vi.waitFor(() => expect(readProgress()).toBe(progress));
  const names = ['updateChatTitle', 'updateChatAbout', 'editChatPhoto'] as const;
  // Filtering a fixed list of names makes the result independent of the order in which the
  // requests were sent.
  expect(names.filter((name) => getCalls(name).length)).toEqual(sent);
  // The title is kept even if the photo of the same edit is rejected.
  expect(selectChat(getGlobal(), CHANNEL)?.title).toBe(changes.title);
});

test('a switch returns to its old value if the request fails', async () => {
  // Gets its real value once the request is made. Until then the answer is open, so the new value
  // of the switch can be checked first.
  let refuse = () => {};
  answerCalls({
    toggleSignatures: () => new Promise<undefined>((resolve) => (refuse = () => resolve(undefined))),
  });
  prepare();
  actions.toggleSignatures({ chatId: CHANNEL, isEnabled: true });
  expect(selectChat(getGlobal(), CHANNEL)?.isSignaturesShown).toBe(true);
  refuse();
  await vi.waitFor(() => expect(selectChat(getGlobal(), CHANNEL)?.isSignaturesShown).toBe(false));
});

test("the history of a basic group stays visible if it can't be converted into a supergroup", async () => {
  answerCalls({
    migrateChat: () => {
      throw new Error('CHANNELS_TOO_MUCH');
    },
  });
  prepare();
  // The group has no full info yet, so the value to return to has to be stored explicitly.
  setGlobal(updateChatFullInfoEntry(getGlobal(), BASIC_GROUP, { isPreHistoryHidden: false }));
  actions.togglePreHistoryHidden({ chatId: BASIC_GROUP, isEnabled: true });
  const isHidden = () => selectChatFullInfo(getGlobal(), BASIC_GROUP)?.isPreHistoryHidden;
  expect(isHidden()).toBe(true);
  await vi.waitFor(() => expect(isHidden()).toBe(false));
  // The error isn't only undone but also explained to the user, by the dialog about the limit of
  // channels.
  expect(selectTabRecord(getGlobal()).limitReachedModal?.limit).toBe('channels');
});

test('a basic group is only converted once, even if its history is hidden and shown quickly', async () => {
  const migrateChat = () => makeChat({ id: GROUP, type: 'chatTypeSuperGroup' });
  answerCalls({ migrateChat, togglePreHistoryHidden: () => true });
  prepare();
  // The second call comes before the first conversion has been answered, so both have to share it.
  // Each still sends its own request for the history.
  for (const isEnabled of [true, false]) actions.togglePreHistoryHidden({ chatId: BASIC_GROUP, isEnabled });
  await vi.waitFor(() => expect(getCalls('togglePreHistoryHidden')).toHaveLength(2));
  expect(getCalls('migrateChat')).toHaveLength(1);
  // The later value wins, and it is stored under the id of the supergroup.
  expect(selectChatFullInfo(getGlobal(), GROUP)?.isPreHistoryHidden).toBe(false);
});

// Photo 1 is the current one. Showing 3 again sends 3 and then deletes its old copy. Deleting 1
// makes 2 current, so 1 and the old copy of 2 are deleted. Deleting 2 leaves the current photo
// alone, so no photo is sent.
test.each([
  ['an earlier photo is shown again', () => actions.updateChatPhoto({ chatId: CHANNEL, photo: photos[2] }), '3', ['3']],
  ['the photo is deleted', () => actions.deleteChatPhoto({ chatId: CHANNEL, photo: photos[0] }), '2', ['1', '2']],
  [
    'an earlier photo is deleted',
    () => actions.deleteChatPhoto({ chatId: CHANNEL, photo: photos[1] }),
    undefined,
    ['2'],
  ],
])('%s', async (_what, act, shownId, deletedIds) => {
  answerCalls({ editChatPhoto: () => true, deleteProfilePhotos: () => true });
  prepare();
  act();
  await vi.waitFor(() => expect(getCalls('deleteProfilePhotos')).toHaveLength(1));
  expect(getCalls('editChatPhoto').map(([{ photo }]) => (photo as AppPhoto).id)).toEqual(shownId ? [shownId] : []);
  expect(getCalls('deleteProfilePhotos')[0][0].map(({ id }) => id)).toEqual(deletedIds);
});

test('if a photo is rejected, the old one stays and nothing is deleted', async () => {
  answerCalls({ editChatPhoto: () => undefined });
  prepare({ profilePhoto: photos[0] });
  actions.deleteChatPhoto({ chatId: CHANNEL, photo: photos[0] });
  // The avatar is cleared before the answer comes; the refusal then has to bring back the hash,
  // the list of photos and the photo in the full info.
  expect(selectChat(getGlobal(), CHANNEL)?.avatarHash).toBeUndefined();
  await vi.waitFor(() => expect(selectChat(getGlobal(), CHANNEL)).toMatchObject({ avatarHash: '1', photos }));
  expect(selectChatFullInfo(getGlobal(), CHANNEL)?.profilePhoto).toEqual(photos[0]);
  // Deleting comes after the change of the avatar has succeeded, so a refusal has to stop the
  // action before this request.
  expect(getCalls('deleteProfilePhotos')).toEqual([]);
});

test('a basic group that becomes a discussion group is converted and shows its history', async () => {
  // Filled when the link is made, so the fake full info of both chats contains the link only from
  // then on, as it would on a server.
  const linkedIds = new Map<string, string>();
  answerCalls({
    migrateChat: () => makeChat({ id: GROUP, type: 'chatTypeSuperGroup' }),
    // The history is reported as hidden, which is why a request to show it is expected before the
    // end.
    fetchFullChat: ({ id }) => answerFullChat({ isPreHistoryHidden: true, linkedChatId: linkedIds.get(id) }),
    togglePreHistoryHidden: () => true,
    setDiscussionGroup: () => {
      linkedIds.set(CHANNEL, GROUP).set(GROUP, CHANNEL);
      return true;
    },
  });
  prepare({});
  actions.linkDiscussionGroup({ channelId: CHANNEL, chatId: BASIC_GROUP });

  await vi.waitFor(() => expect(readProgress()).toBe(Complete));
  expect(getCalls('togglePreHistoryHidden')).toMatchObject([[{ chat: { id: GROUP }, isEnabled: false }]]);
  // The link has to use the id of the converted group, not that of the basic group passed to the
  // action.
  expect(getCalls('setDiscussionGroup')).toMatchObject([[{ channel: { id: CHANNEL }, chat: { id: GROUP } }]]);
  expect([CHANNEL, GROUP].map((id) => selectChatFullInfo(getGlobal(), id)?.linkedChatId)).toEqual([GROUP, CHANNEL]);
  // The open chat has not changed.
  expect(selectTabRecord(getGlobal()).messageLists.map(({ chatId }) => chatId)).toEqual([CHANNEL]);
});
