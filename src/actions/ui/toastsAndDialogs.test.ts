/*
 * Checks how toasts and dialogs are stacked, replaced and removed, and how the toast about allowed
 * message types is worded. The actions are real, but `translate` is replaced by a small table, so
 * the expected texts don't depend on a language.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { makeChat, makeGlobal } from '../../../test/makers';
import { getActions, getGlobal, setGlobal } from '../../global';
import './toastsAndDialogs';
import { selectTabRecord } from '../../global/selectors';
import type { AppDialog } from '../../global/types';

const actions = getActions();
const tab = () => selectTabRecord(getGlobal());
const messages = () => tab().notifications.map(({ message }) => message);

vi.mock('../../app/localization', () => ({
  // A key that isn't in the table gives back its second argument, or 'none' without one. The
  // toast's text is therefore the bare list of types, or 'none' if nothing is allowed.
  translate: (key: string, list = 'none') => TEXTS[key] ?? list,
}));

const TEXTS: Record<string, string> = {
  'Chat.SendAllowedContentTypeText': 'text',
  'Chat.SendAllowedContentTypePhoto': 'photos',
  'Chat.SendAllowedContentTypeVoiceMessage': 'voices',
  'AutoDownloadSettings.LastDelimeter': ' and',
  "Sorry, that isn't possible now. Please try again later.": 'Not possible',
};

beforeEach(() => setGlobal(makeGlobal()));

test('a repeated toast replaces the previous one', () => {
  actions.showNotification({ message: 'A', title: 'First' });
  // Keeps the id of the first toast to dismiss it after its replacement.
  const [{ localId }] = tab().notifications;
  actions.showNotification({ message: 'B' });
  actions.showNotification({ message: 'A', title: 'Second' });
  expect(messages()).toEqual(['B', 'A']);

  // The timer of the toast that was replaced
  actions.dismissNotification({ localId });
  expect(messages()).toEqual(['B', 'A']);
});

test('dialogs form a stack without repeated errors, and an error without a text of its own is shown, too', () => {
  const invite: AppDialog = {
    phoneNumber: '12025550101',
    firstName: 'Ada',
    messageList: { chatId: '1', threadId: -1, type: 'thread' },
  };
  const blocked: AppDialog = { message: 'USER_IS_BLOCKED', hasErrorKey: true };
  // Neither code has a readable text, so both become the same general message and the second
  // replaces the first.
  const unknown = ['FLOOD_WAIT_7', 'MSG_ID_INVALID'].map((message) => ({ message, hasErrorKey: true }));
  for (const data of [blocked, invite, invite, ...unknown, blocked]) actions.showDialog({ data });
  // The first `blocked` gave way to the one shown last, which is now on top. The invites have no
  // message and are never taken for repetitions.
  expect(tab().dialogs).toEqual([invite, invite, { message: 'Not possible' }, blocked]);

  // The fifth call meets an empty stack and must leave it empty.
  for (let i = 0; i < 5; i++) actions.dismissDialog();
  expect(tab().dialogs).toEqual([]);
});

test.each([
  ['text, photos and voices', { sendVideos: true }],
  ['text', { sendVideos: true, sendPhotos: true, sendVoices: true }],
  ['none', { sendVideos: true, sendPhotos: true, sendVoices: true, sendPlain: true }],
])('a toast lists the allowed types of messages: %s', (list, forbidden) => {
  // The types forbidden in each row come on top of these four, so the first row leaves text,
  // photos and voices.
  const chat = makeChat({
    defaultBannedRights: { ...forbidden, sendDocs: true, sendRoundvideos: true, sendAudios: true, sendStickers: true },
  });
  setGlobal(makeGlobal({ chats: [chat] }));
  actions.showAllowedMessageTypesNotification({ chatId: chat.id });
  expect(messages()).toEqual([list]);
});
