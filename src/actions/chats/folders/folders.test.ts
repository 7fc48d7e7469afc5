/*
 * Runs the folder actions against a real global state and a simulated server. `start` fills the
 * state, `answerCalls` sets what the server replies, and `getCalls` tells what was sent to it.
 * Many tests look at the state twice: right after an action, while its request is still open, and
 * again through `vi.waitFor` once the answer has been handled. They mainly cover overlapping
 * changes: quick clicks, other devices, late answers and refusals.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, getCalls } from '../../../../test/actions';
import { makeChat, makeGlobal, makeTab } from '../../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../../global';
import { replaceChatFolder } from '../../../global/reducers';
import { selectTabRecord } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { SettingsScreens } from '../../../shared/enums';
import type { AppChatFolder } from '../../../shared/types';
import '..';
import '../../settings/screens';
import '../../ui/limitModal';
import '../../ui/toastsAndDialogs';
import './folderEditor';
import './folderLinks';

// Vitest moves this call above the imports, so the action modules get the simulated `callApi` from
// the start.
vi.mock('../../../app/callApi', () => import('../../../../test/actions'));

const actions = getActions();
const A = '-1001';
const B = '-1002';

const makeFolder = (id: number, fields: Partial<AppChatFolder> = {}): AppChatFolder => ({
  id,
  title: `Folder ${id}`,
  includedChatIds: [A],
  excludedChatIds: [],
  ...fields,
});

/**
 * Puts 0 first in the order, before the given folders, so the first of them has index 1. `fields`
 * comes last and can replace these defaults.
 */
function start(folders: AppChatFolder[], fields: Partial<GlobalState['chatFolders']> = {}) {
  const byId = Object.fromEntries(folders.map((folder) => [folder.id, folder]));
  const orderedIds = [0, ...folders.map(({ id }) => id)];
  setGlobal(
    makeGlobal({
      chats: [A, B].map((id) => makeChat({ id, isCreator: true })),
      chatFolders: { byId, orderedIds, invites: {}, ...fields },
    }),
  );
}

const getFolder = (id: number) => getGlobal().chatFolders.byId[id] as AppChatFolder | undefined;
const getTab = () => selectTabRecord(getGlobal());
/**
 * The folders that were sent to the server, in the order of the requests. Each call is a list of
 * arguments, of which the first holds `folderUpdate`.
 */
const getSent = () => getCalls('editChatFolder').map(([{ folderUpdate }]) => folderUpdate);

/**
 * The `!` requires that the folder has been passed to `start`.
 */
function editFolder(id: number) {
  actions.foldersDispatch({ type: 'editFolder', payload: getFolder(id)! });
}

// By default the server accepts each folder. Tests that need a refusal or a delay set their own
// answers.
beforeEach(() => {
  answerCalls({ editChatFolder: async () => true });
});

test('two quick pins are both kept, and each chat is listed once', async () => {
  start([makeFolder(3)]);
  // Both calls are made without waiting, so the second starts before the first is answered. Its
  // request still has to contain the first pin.
  actions.toggleChatPinned({ id: A, folderId: 3 });
  actions.toggleChatPinned({ id: B, folderId: 3 });
  await vi.waitFor(() => expect(getSent()).toHaveLength(2));
  // The last pinned chat comes first. A was in the folder from the beginning and still appears
  // only once.
  expect(getSent()[1]).toMatchObject({ pinnedChatIds: [B, A], includedChatIds: [B, A] });
  await vi.waitFor(() => expect(getFolder(3)).toEqual(getSent()[1]));
});

test('a pinned chat can be taken out of a folder', async () => {
  // A is only in `pinnedChatIds` here, which is why the editor has to add it to the included
  // chats: [A] and [B] become [A, B].
  start([makeFolder(3, { pinnedChatIds: [A], includedChatIds: [B] })]);
  editFolder(3);
  expect(getTab().foldersState!.folder.includedChatIds).toEqual([A, B]);

  actions.foldersDispatch({ type: 'editIncludeFilters' });
  // Leaving A out of the selection must also unpin it. Otherwise it would return to the included
  // chats the next time the folder is opened.
  actions.foldersDispatch({ type: 'setIncludeFilters', payload: { includedChatIds: [B] } });
  actions.foldersDispatch({ type: 'saveFilters' });
  actions.saveEditedFolder();
  await vi.waitFor(() => expect(getFolder(3)).toMatchObject({ pinnedChatIds: [], includedChatIds: [B] }));
});

test('what another device changes in a folder stays when the open editor saves, and so does what was saved here', async () => {
  const C = '-1003';
  start([makeFolder(3, { title: 'Old', groups: true })]);
  editFolder(3);
  // Waits for `isTouched` to become false, which happens after `noteStored`. The next rename
  // therefore starts from the content that was just saved.
  const rename = async (title: string) => {
    actions.foldersDispatch({ type: 'setTitle', payload: title });
    actions.saveEditedFolder();
    await vi.waitFor(() => expect(getTab().foldersState!.isTouched).toBe(false));
  };
  // Plays the other device: the open editor still has chats [A] and `groups`, while the stored
  // folder now has [B, C] and no `groups`.
  setGlobal(replaceChatFolder(getGlobal(), 3, makeFolder(3, { title: 'Old', includedChatIds: [B, C] })));
  await rename('New');
  // The user only changed the title, so the editor's outdated chats and types must not come back.
  expect(getFolder(3)).toMatchObject({ title: 'New', includedChatIds: [B, C] });
  expect(getFolder(3)!.groups).toBeUndefined();

  // Going back to the first title only works if the editor compares with 'New', the title it saved
  // last, and not with the one it was opened with.
  await rename('Old');
  expect(getFolder(3)!.title).toBe('Old');
});

test('a link keeps the chats that another device has added to it', async () => {
  const url = 'https://vx.example/addlist/slug';
  start([makeFolder(3)]);
  answerCalls({
    fetchChatlistInvites: () => ({ invites: [{ url, title: '', peerIds: [A, B] }], users: [], chats: [] }),
  });
  // The user removes A, the only chat they knew of. The server's list [A, B] minus A leaves B.
  actions.editChatlistInvite({ folderId: 3, url, formerIds: [A], peerIds: [] });
  await vi.waitFor(() =>
    expect(getCalls('editChatlistInvite')).toMatchObject([[{ slug: 'slug', peers: [{ id: B }] }]]),
  );
});

test('folders that are added before the server answers have different ids', async () => {
  const answers: (() => void)[] = [];
  // Keeps the requests open until the test calls the collected functions, so that all folders are
  // on their way at the same time.
  answerCalls({ editChatFolder: () => new Promise((resolve) => answers.push(() => resolve(true))) });
  const suggestions = [101, 102].map((id) => makeFolder(id, { title: `Suggested ${id}`, description: 'Try it' }));
  start([makeFolder(2), makeFolder(3), makeFolder(7)], { recommended: suggestions });

  // The first suggestion is added twice. The second attempt finds it on its way and sends nothing,
  // so three requests are expected, not four.
  for (const folder of [...suggestions, suggestions[0]]) actions.addChatFolder({ folder });
  // The editor starts a new folder while the suggestions are waiting. Its title is set before the
  // filters are saved, so 'Groups' isn't suggested in its place.
  actions.foldersDispatch({ type: 'reset' });
  actions.foldersDispatch({ type: 'setTitle', payload: 'Work' });
  actions.foldersDispatch({ type: 'editIncludeFilters' });
  actions.foldersDispatch({ type: 'setIncludeFilters', payload: { groups: true } });
  actions.foldersDispatch({ type: 'saveFilters' });
  const onSaved = vi.fn();
  actions.saveEditedFolder({ onSaved });
  // The highest stored id is 7, so the suggestions get 8 and 9 and the editor's folder gets 10,
  // although none of them has been stored yet.
  expect(getSent().map(({ id, title }) => [id, title])).toEqual([
    [8, 'Suggested 101'],
    [9, 'Suggested 102'],
    [10, 'Work'],
  ]);

  for (const answer of answers) answer();
  await vi.waitFor(() => expect(onSaved).toHaveBeenCalledExactlyOnceWith(10));
  // The editor has become one for an existing folder, so saving again would change folder 10 and
  // not add another.
  expect(getTab().foldersState).toMatchObject({ folderId: 10, mode: 'edit', isTouched: false });
  expect(getGlobal().chatFolders).toMatchObject({ orderedIds: [0, 2, 3, 7, 8, 9, 10], recommended: [] });
});

test('a folder that the server rejects is not shown, and the editor keeps its content', async () => {
  // Replaces the default answers, so the server accepts nothing in this test.
  answerCalls();
  start([]);
  // Opening a folder before the reset shows that nothing of it stays behind: the mode is 'create'
  // again at the end.
  actions.foldersDispatch({ type: 'editFolder', payload: makeFolder(0) });
  actions.foldersDispatch({ type: 'reset' });
  actions.foldersDispatch({ type: 'setTitle', payload: 'Work' });
  // There is a title but no chats or types yet, so this attempt ends with an error before any
  // request.
  actions.saveEditedFolder();
  expect(getTab().foldersState!.error).toBe('ChatList.Filter.Error.Empty');

  actions.foldersDispatch({ type: 'setIncludeFilters', payload: { includedChatIds: [A] } });
  actions.foldersDispatch({ type: 'saveFilters' });
  const onSaved = vi.fn();
  actions.saveEditedFolder({ onSaved });
  // The loading state is set before the handler first waits, so it can be checked without waiting.
  expect(getTab().foldersState!.isLoading).toBe(true);
  await vi.waitFor(() => expect(getTab().foldersState!.isLoading).toBe(false));
  // The content and `isTouched` survive the refusal, which lets the user try again.
  expect(getTab().foldersState).toMatchObject({ mode: 'create', isTouched: true, folder: { title: 'Work' } });
  expect(getGlobal().chatFolders.byId).toEqual({});
  expect(onSaved).not.toHaveBeenCalled();
});

test("a late answer doesn't affect the editor of another folder", async () => {
  start([makeFolder(2), makeFolder(3)]);
  editFolder(2);
  const onSaved = vi.fn();
  actions.saveEditedFolder({ onSaved });
  // Opening folder 3 raises `editId` while folder 2 is being saved. Folder 2 is stored all the
  // same, but the editor ignores the answer.
  editFolder(3);
  await vi.waitFor(() => expect(getFolder(2)).toEqual(getSent()[0]));
  // Gives the handler another turn after the folder was stored, as the checks below are about
  // things that must not happen.
  await Promise.resolve();
  expect(getTab().foldersState!.folderId).toBe(3);
  expect(onSaved).not.toHaveBeenCalled();
});

test('a window keeps showing its folder when others are moved or deleted', async () => {
  answerCalls({ editChatFolder: async () => true, sortChatFolders: async () => true });
  start([makeFolder(3), makeFolder(2)]);
  // The order is [0, 3, 2], so index 1 is folder 3.
  const tab = makeTab({ activeChatFolder: 1 });
  setGlobal({ ...getGlobal(), byTabId: { [tab.id]: tab } });
  // The tab stores an index, not an id. The index therefore has to move along when the order
  // changes.
  const getShownId = () => getGlobal().chatFolders.orderedIds![getTab().activeChatFolder];

  actions.toggleChatPinned({ id: A, folderId: 3 });
  await vi.waitFor(() => expect(getFolder(3)!.pinnedChatIds).toEqual([A]));
  expect(getShownId()).toBe(3);
  // Folder 3 moves from index 1 to 2, and the active index has to follow.
  actions.sortChatFolders({ folderIds: [2, 0, 3] });
  expect(getShownId()).toBe(3);
  // An update without `folder` means that it was deleted. Without folder 2 the order is [0, 3], so
  // folder 3 is back at index 1.
  actions.apiUpdate({ '@type': 'updateChatFolder', id: 2 });
  expect(getShownId()).toBe(3);
  actions.apiUpdate({ '@type': 'updateChatFolder', id: 3 });
  // The shown folder itself is gone, so the window falls back to the first tab.
  expect(getTab().activeChatFolder).toBe(0);
});

test('an update from before the last change does not undo it', async () => {
  const latest = makeFolder(3, { includedChatIds: [A, B] });
  start([latest]);
  answerCalls({ fetchChatFolders: async () => ({ byId: { 3: latest }, orderedIds: [0, 3] }) });
  // The update still has the folder without B, while both the state and the server's list have A
  // and B. The folder has to end up with both.
  actions.apiUpdate({ '@type': 'updateChatFolder', id: 3, folder: makeFolder(3) });
  await vi.waitFor(() => expect(getFolder(3)).toEqual(latest));
});

test('an order that the server rejects is reverted', async () => {
  start([makeFolder(3), makeFolder(2)]);
  const { byId, orderedIds } = getGlobal().chatFolders;
  // `sortChatFolders` has no answer here, which counts as a refusal. The folders are then loaded
  // again, and this answer has the former order [0, 3, 2].
  answerCalls({ fetchChatFolders: async () => ({ byId, orderedIds: orderedIds! }) });
  actions.sortChatFolders({ folderIds: [0, 2, 3] });
  await vi.waitFor(() => expect(getGlobal().chatFolders.orderedIds).toEqual([0, 3, 2]));
});

// The first message is a limit error and leads to the limit dialog and the list of folders. The
// second takes the other branch, where the message itself is shown.
test.each([
  [
    'INVITES_TOO_MUCH',
    { limitReachedModal: { limit: 'chatlistInvites' }, nextSettingsScreen: SettingsScreens.Folders },
  ],
  ['PEERS_LIST_EMPTY', { dialogs: [{ message: 'PEERS_LIST_EMPTY', hasErrorKey: true }] }],
])('the loading state ends when a link is rejected with %s', async (message, shown) => {
  answerCalls({ createChalistInvite: () => Promise.reject(new Error(message)) });
  start([makeFolder(3)]);
  actions.openShareChatFolderModal({ folderId: 3 });
  actions.createChatlistInvite({ folderId: 3 });
  expect(getTab().shareFolderScreen!.isLoading).toBe(true);
  await vi.waitFor(() => expect(getTab()).toMatchObject(shown));
  // Waited for separately, because the dialog appears inside the callback and the loading state
  // only ends after it.
  await vi.waitFor(() => expect(getTab().shareFolderScreen!.isLoading).toBe(false));
});
