/*
 * Runs the user actions against a mocked callApi and checks the resulting global state. Each test
 * sets up users and the answers of the server, then calls actions and waits, since the handlers
 * continue after their calls are answered. The cases cover the order of contacts and photos,
 * failed and late saving, and paging.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, callsAnswered, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeTab, makeUser } from '../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../global';
import { selectTabRecord, selectUser } from '../../global/selectors';
import { ManagementProgress } from '../../shared/enums';
import type { AppPhoto } from '../../shared/types';
import '../chats';
import '../stories';
import '../ui/toastsAndDialogs';
import '.';
import './newContact';

// Vitest hoists this above the imports, so the action modules already get the mock when they are
// loaded.
vi.mock('../../app/callApi', () => import('../../../test/actions'));

const actions = getActions();
const makePhoto = (id: string): AppPhoto => ({ id, sizes: [] });

beforeEach(() => {
  answerCalls();
  setGlobal(makeGlobal({ currentUserId: '1' }));
});

test("contacts are sorted by name and don't include the current user", async () => {
  // The sorting names are Adams, Émile, foster and, for user 5, an empty one that comes first.
  // Comparing character codes instead would put Émile after foster.
  const names: [id: string, firstName?: string, lastName?: string][] = [
    ['1', 'Me'],
    ['2', 'Zoe', 'Adams'],
    ['3', 'Émile'],
    ['4', 'Bob', 'foster'],
    ['5'],
  ];
  const users = names.map(([id, firstName, lastName]) => makeUser({ id, firstName, lastName }));
  answerCalls({ fetchContactList: () => ({ users, chats: [], userStatusesById: {} }) });
  actions.loadContactList();
  await vi.waitFor(() => expect(getGlobal().contactList?.userIds).toEqual(['5', '2', '3', '4']));
});

test('the current avatar comes first, and the fallback photo last', async () => {
  const user = makeUser({ id: '2', avatarHash: 'shown' });
  const photos = ['old', 'shown', 'older'].map(makePhoto);
  // The stored profilePhoto spares the handler a request for the full profile. orderPhotos then
  // builds mine, old, shown, older, fallback and moves shown, whose id equals avatarHash, to the
  // front.
  const fullInfo = {
    profilePhoto: makePhoto('shown'),
    personalPhoto: makePhoto('mine'),
    fallbackPhoto: makePhoto('fallback'),
  };
  const global = makeGlobal({ users: [user] });
  setGlobal({ ...global, users: { ...global.users, fullInfoById: { 2: fullInfo } } });
  answerCalls({ fetchProfilePhotos: () => ({ photos, users: [] }) });

  actions.loadProfilePhotos({ profileId: '2' });
  await vi.waitFor(() =>
    expect(selectUser(getGlobal(), '2')?.photos?.map(({ id }) => id)).toEqual([
      'shown',
      'mine',
      'old',
      'older',
      'fallback',
    ]),
  );
});

test('a new photo for a contact is shown at once', async () => {
  const user = makeUser({ id: '2', avatarHash: 'own' });
  const global = makeGlobal({ users: [user], chats: [makeChat({ id: '2' })] });
  const fullInfo = { profilePhoto: makePhoto('own') };
  setGlobal({ ...global, users: { ...global.users, fullInfoById: { 2: fullInfo } } });
  answerCalls({
    uploadContactProfilePhoto: () => ({ users: [], photo: undefined }),
    // The new photo reaches the state only through this answer: personalPhoto is put before the
    // fetched photos, and avatarHash makes it the current one.
    fetchFullUser: () => ({
      user: { ...user, avatarHash: 'given' },
      fullInfo: { ...fullInfo, personalPhoto: makePhoto('given') },
    }),
    fetchProfilePhotos: () => ({ photos: [makePhoto('own')], users: [] }),
  });

  actions.uploadContactProfilePhoto({ userId: '2', file: new File([], 'me.jpg') });
  await vi.waitFor(() => expect(selectUser(getGlobal(), '2')?.photos?.map(({ id }) => id)).toEqual(['given', 'own']));
});

test.each(['muted', 'not muted'])(
  "a contact who is %s stays so after a change of the name, and a rejected name isn't shown",
  async (state) => {
    const isMuted = state === 'muted';
    const { settings } = getGlobal();
    // Private chats notify by default here, so the chat's own isMuted decides what the handler
    // finds.
    const byKey = { ...settings.byKey, hasPrivateChatsNotifications: true };
    const users = [makeUser({ id: '2', firstName: 'Ben', isContact: true })];
    const chats = [makeChat({ id: '2', type: 'chatTypePrivate', isMuted })];
    setGlobal(makeGlobal({ users, chats, settings: { ...settings, byKey } }));
    const readProgress = () => selectTabRecord(getGlobal()).management.progress;

    // No answer is set for updateContact yet, so the saving fails and the stored name stays Ben.
    actions.updateContact({ userId: '2', isMuted, firstName: 'Benny' });
    await vi.waitFor(() => expect(readProgress()).toBe(ManagementProgress.Error));
    expect(selectUser(getGlobal(), '2')?.firstName).toBe('Ben');

    answerCalls({ updateContact: () => Promise.resolve(true as const) });
    actions.updateContact({ userId: '2', isMuted, firstName: 'Benny' });
    await vi.waitFor(() => expect(readProgress()).toBe(ManagementProgress.Complete));
    expect(selectUser(getGlobal(), '2')?.firstName).toBe('Benny');
    // The requested state equals the present one, so neither attempt may send a change of it.
    expect(getCalls('updateChatMutedState')).toEqual([]);
  },
);

test('contacts whose saving takes long neither close another dialog nor open a chat', async () => {
  const answers: (() => void)[] = [];
  // Holds each answer back until its function in `answers` is called, so the test decides when the
  // server replies.
  const answerLater = <Answer>(answer: Answer) => new Promise<Answer>((resolve) => answers.push(() => resolve(answer)));
  answerCalls({ importContact: () => answerLater({ userId: '2' }), updateContact: () => answerLater(true as const) });
  setGlobal(makeGlobal({ users: ['2', '3'].map((id) => makeUser({ id })), chats: [makeChat({ id: '2' })] }));

  actions.openNewContactDialog();
  actions.importContact({ phoneNumber: '+12025550102', firstName: 'Ben' });
  actions.openAddContactDialog({ userId: '2' });
  actions.updateContact({ userId: '2', firstName: 'Benny' });
  actions.openAddContactDialog({ userId: '3' });
  // By now the dialog belongs to user 3. Both handlers compare newContact with the object they saw
  // at their start, find another one and leave the dialog alone. The import also skips opening the
  // chat.
  for (const answer of answers) answer();

  await vi.waitFor(() => expect(selectUser(getGlobal(), '2')?.firstName).toBe('Benny'));
  expect(selectTabRecord(getGlobal())).toMatchObject({ newContact: { userId: '3' }, messageLists: [] });
});

test('all common groups load page by page', async () => {
  const user = makeUser({ id: '2' });
  const tab = makeTab({ messageLists: [{ chatId: '2', threadId: -1, type: 'thread' }] });
  setGlobal(makeGlobal({ users: [user], chats: [makeChat({ id: '2' })], byTabId: { [tab.id]: tab } }));
  // The second page repeats the last id of the first, which must appear once in the result. The
  // empty third page is the one that reports isFullyLoaded.
  const pages = [['-9', '-8'], ['-8', '-7'], []];
  answerCalls({
    fetchCommonChats() {
      const chatIds = pages.shift()!;
      return { chatIds, chats: chatIds.map((id) => makeChat({ id })), isFullyLoaded: !pages.length };
    },
  });

  for (const count of [1, 2, 3]) {
    actions.loadCommonChats();
    await callsAnswered();
    expect(pages).toHaveLength(3 - count);
  }
  // Returns early because everything is loaded, so the list of calls below stays at three.
  actions.loadCommonChats();
  expect(getCalls('fetchCommonChats').map(([, , maxId]) => maxId)).toEqual([undefined, '-8', '-7']);
  expect(selectUser(getGlobal(), '2')?.commonChats?.ids).toEqual(['-9', '-8', '-7']);
});
