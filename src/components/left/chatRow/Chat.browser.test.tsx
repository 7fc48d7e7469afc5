/*
 * Renders single chat rows from a made-up global state and checks the texts that they show. Each
 * test sets the state before it renders, since the row takes its chat from there. Where the state
 * changes afterwards, the test polls, because the row may render the change later. The cases cover
 * the choice of the subtitle, album captions, names that load late and the delayed unread count.
 */
import { beforeAll, expect, test } from 'vitest';
import { makeChat, makeGlobal, makeHistory, makeMessage, makeTab, makeUser } from '../../../../test/makers';
import { renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import Vexel from '../../../framework';
import { getGlobal, setGlobal } from '../../../global';
import { updateChatEntry, updateUserEntry } from '../../../global/reducers';
import { CHAT_MAIN_THREAD_ID } from '../../../shared/constants';
import type { AppMessageAction } from '../../../shared/types';
import Chat from './Chat';

beforeAll(() => setUpTexts(false));

/**
 * Dates of messages are in seconds and typing timestamps in milliseconds, hence the factor of 1000
 * in the cases below.
 */
const START = 1_700_000_000;
const message = makeMessage({ chatId: '-1', senderId: '2', date: START });
const draft = { text: { text: 'Well' }, date: START + 60 };
const typing = { action: 'lng_user_typing', userId: '2' };

// Each case has a title, what differs from the default state, and the whole text of the subtitle.
// The two typing cases lie one second after and one second before the message. `textContent` puts
// no space between elements, hence 'Bentyping'.
test.each([
  ['the last message and who wrote it', {}, 'Ben: Message 1'],
  ['an own message', { senderId: '1' }, 'You: Message 1'],
  ['a draft before the last message', { thread: { draft } }, 'Draft: Well'],
  [
    'no draft that only answers a message',
    { thread: { draft: { replyInfo: { type: 'message', replyToMsgId: 1 } } } },
    'Ben: Message 1',
  ],
  [
    'who is writing before all else',
    { thread: { draft, typingStatus: { ...typing, timestamp: (START + 1) * 1000 } } },
    'Bentyping',
  ],
  [
    'nobody writing who has sent the message since',
    { thread: { typingStatus: { ...typing, timestamp: (START - 1) * 1000 } } },
    'Ben: Message 1',
  ],
] as const)(
  'a row tells %s',
  (_what, { senderId = '2', thread = {} }: { senderId?: string; thread?: object }, text) => {
    // User 1 is the own account, which turns the sender into 'You', and user 2 gives the name
    // 'Ben'.
    const global = makeGlobal({
      chats: [makeChat({ id: '-1', lastMessage: { ...message, senderId } })],
      users: [makeUser({ id: '1', isSelf: true }), makeUser({ id: '2', firstName: 'Ben' })],
      messages: makeHistory('-1', [], { [CHAT_MAIN_THREAD_ID]: thread }),
    });
    setGlobal(global);
    expect(renderInPage(<Chat chatId="-1" />).querySelector('.subtitle')!.textContent).toBe(text);
  },
);

test('a row shows the caption of an album, which its first message has', () => {
  const album = [1, 2].map((id) => {
    const text = id === 1 ? { text: 'Two boats' } : undefined;
    const photo = { id: String(id), sizes: [] };
    return makeMessage({ ...message, id, groupedId: '7', isInAlbum: true, content: { photo, text } });
  });
  // The last message is the second of the album and has no text, so the row can find the caption
  // only through the other message of the group.
  const chat = makeChat({ id: '-1', lastMessage: album[1] });
  setGlobal(makeGlobal({ chats: [chat], messages: makeHistory('-1', album) }));
  expect(renderInPage(<Chat chatId="-1" />).querySelector('.subtitle')!.textContent).toContain('Two boats');
});

test('a row shows the names in a service message as soon as these people are loaded', async () => {
  const action: AppMessageAction = {
    type: 'other',
    text: '%action_origin% added %target_user%',
    targetUserIds: ['3'],
  };
  const lastMessage = { ...message, content: { action } };
  // User 3 is left out at first, although the action refers to that id.
  setGlobal(
    makeGlobal({ chats: [makeChat({ id: '-1', lastMessage })], users: [makeUser({ id: '2', firstName: 'Ben' })] }),
  );
  const row = renderInPage(<Chat chatId="-1" />);
  // Neither the chat nor its message changes here, so the row must follow the user entry itself to
  // show the name.
  setGlobal(updateUserEntry(getGlobal(), '3', makeUser({ id: '3', firstName: 'Clara' })));
  await expect.poll(() => row.querySelector('.subtitle')!.textContent).toBe('Ben added Clara');
});

test('the row of the open chat only counts new messages that are not read at once', async () => {
  const chat = makeChat({ id: '-1', lastMessage: message, unreadCount: 0 });
  // An open main thread together with an unread count of 0 is what makes the row hold back the
  // next count.
  const messageLists = [{ chatId: '-1', threadId: CHAT_MAIN_THREAD_ID, type: 'thread' as const }];
  const tab = makeTab({ isMasterTab: true, messageLists });
  setGlobal(makeGlobal({ chats: [chat], byTabId: { [tab.id]: tab } }));
  const row = renderInPage(<Chat chatId="-1" isPinned />);
  const readBadge = () => row.querySelector('.ChatBadge')?.getAttribute('aria-label');
  expect(readBadge()).toBe('Pinned');

  setGlobal(updateChatEntry(getGlobal(), '-1', { unreadCount: 1, lastMessage: makeMessage({ id: 2 }) }));
  // The new subtitle proves that the row has rendered the update. Only then does the unchanged
  // badge show that the count is being held back.
  await expect.poll(() => row.querySelector('.subtitle')!.textContent).toContain('Message 2');
  expect(readBadge()).toBe('Pinned');
  // The row holds the count back for 1000 ms, so the poll needs a longer timeout.
  await expect.poll(readBadge, { timeout: 3000 }).toBe('1 unread');
});
