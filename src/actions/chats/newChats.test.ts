/*
 * Tests how groups and channels are created and how invite links are accepted, by running the real
 * actions against a replaced `callApi`. Each test sets the answers, calls actions and then waits
 * until the state in the global store matches, since the actions finish asynchronously. The store
 * is filled anew before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { answerCalls, getCalls } from '../../../test/actions';
import { makeChat, makeGlobal, makeUser } from '../../../test/makers';
import { takeOutsideQuestion } from '../../app/page/outsideQuestions';
import { getActions, getGlobal, setGlobal } from '../../global';
import { selectChat, selectCurrentMessageList, selectTabRecord } from '../../global/selectors';
import { ChatCreationProgress } from '../../shared/enums';
import type { AppChat } from '../../shared/types';
import '.';
import './creation';
import '../ui/limitModal';
import '../ui/toastsAndDialogs';

// Vitest moves this call above the imports, so the actions imported above already get the
// replacement.
vi.mock('../../app/callApi', () => import('../../../test/actions'));

const actions = getActions();
const users = [makeUser({ id: '2' }), makeUser({ id: '3' })];
const group = makeChat({ id: '-6', type: 'chatTypeBasicGroup' });

/**
 * Returns a function, so that the rejected promise only comes into being when the request is made.
 * One created earlier could be reported as unhandled.
 */
function refuse(message: string) {
  return () => Promise.reject(new Error(message));
}

/** Returns the messages that the user gets when a request is refused. */
function readAnswer() {
  const { dialogs, limitReachedModal, notifications } = selectTabRecord(getGlobal());
  return { dialogs: dialogs.length, limit: limitReachedModal?.limit, notifications: notifications.length };
}

beforeEach(() => {
  answerCalls();
  setGlobal(makeGlobal({ users }));
});

// The last column is the error that stays in the creation state. Only the first refusal has one,
// and the others show a dialog or the limit instead. Counts that a row leaves out aren't checked.
test.each([
  ['USERS_TOO_FEW', { dialogs: 0 }, 'CreateGroupError'],
  ['USER_PRIVACY_RESTRICTED', { dialogs: 1 }, undefined],
  ['CHANNELS_TOO_MUCH', { dialogs: 0, limit: 'channels' }, undefined],
  ['SOMETHING_NEW', { dialogs: 1 }, undefined],
])('after %s the user sees the reason and can try again to create the group', async (text, answer, error) => {
  answerCalls({ createGroupChat: refuse(text) });
  actions.createGroupChat({ title: 'Trip', memberIds: ['2'] });
  // `toEqual` treats an undefined `error` like a missing one, so the rows without an error match
  // both forms.
  const failure = { progress: ChatCreationProgress.Error, error };
  await vi.waitFor(() => expect(selectTabRecord(getGlobal()).chatCreation).toEqual(failure));
  await vi.waitFor(() => expect(readAnswer()).toMatchObject(answer));

  // The second attempt starts from the failed state, and must end without the old error.
  answerCalls({ createGroupChat: () => ({ chat: group, restrictedUserIds: undefined }) });
  actions.createGroupChat({ title: 'Trip', memberIds: ['2'] });
  await vi.waitFor(() => expect(selectCurrentMessageList(getGlobal())?.chatId).toBe('-6'));
  expect(selectTabRecord(getGlobal()).chatCreation).toEqual({ progress: ChatCreationProgress.Complete });
});

test("people who can't be added are offered a link, and the chat opens even if its photo fails", async () => {
  const photo = new File([], 'photo.jpg');
  const channel = makeChat({ id: '-1007', accessHash: 'hash' });
  answerCalls({ createChannel: () => ({ channel, restrictedUserIds: ['3'] }), editChatPhoto: () => false });
  actions.createChannel({ title: 'News', memberIds: ['2', '3', 'unknown'], photo });

  // The checks below don't wait, so the chat has to be open by the time its photo is sent.
  await vi.waitFor(() => expect(getCalls('editChatPhoto')).toEqual([[{ chatId: '-1007', accessHash: 'hash', photo }]]));
  // No user is stored for 'unknown', so the request contains just the users 2 and 3.
  expect(getCalls('createChannel')).toMatchObject([[{ title: 'News', users }]]);
  expect(selectCurrentMessageList(getGlobal())?.chatId).toBe('-1007');
  expect(selectTabRecord(getGlobal()).inviteViaLinkModal).toEqual({ chatId: '-1007', restrictedUserIds: ['3'] });
  // Enter may be meant for a first message to the chat.
  expect(takeOutsideQuestion()).toBe(true);
});

test('a chat whose creation takes long neither replaces the open chat nor closes the next form', async () => {
  // Holds one function per request, with which the test decides when that request is answered.
  const answers: (() => void)[] = [];
  const createGroupChat = () =>
    new Promise<{ chat: AppChat; restrictedUserIds: undefined }>((resolve) => {
      answers.push(() => resolve({ chat: group, restrictedUserIds: undefined }));
    });
  answerCalls({ createGroupChat });
  actions.createGroupChat({ title: 'Trip', memberIds: ['2'] });
  // Dismisses the first form while its request is still running.
  actions.resetChatCreation();
  actions.openChat({ id: '2' });
  actions.createGroupChat({ title: 'Feast', memberIds: ['3'] });

  // Only 'Trip' is answered. The progress checked at the end belongs to 'Feast', whose request
  // stays open.
  answers[0]();
  await vi.waitFor(() => expect(selectChat(getGlobal(), '-6')).toBeDefined());
  expect(selectCurrentMessageList(getGlobal())?.chatId).toBe('2');
  expect(selectTabRecord(getGlobal()).chatCreation).toEqual({ progress: ChatCreationProgress.InProgress });
});

// A sent join request reaches the action as an error too, but has to appear as a notification.
test.each([
  ['INVITE_REQUEST_SENT', { dialogs: 0, notifications: 1 }],
  ['INVITE_HASH_EXPIRED', { dialogs: 1, notifications: 0 }],
  ['CHANNELS_TOO_MUCH', { dialogs: 0, notifications: 0, limit: 'channels' }],
])('the user is only told about a join request after it was sent: %s', async (text, answer) => {
  answerCalls({ importChatInvite: refuse(text) });
  actions.acceptInviteConfirmation({ hash: 'abc' });
  await vi.waitFor(() => expect(readAnswer()).toMatchObject(answer));
});
