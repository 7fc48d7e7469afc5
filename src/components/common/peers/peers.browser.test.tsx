/*
 * Renders the name and status components in a real page and compares their text with the expected
 * English. Each test first replaces the global state, then renders, since the components read
 * users and chats from there. The tests cover the precedence of group statuses, the current user,
 * the timed refresh of the last seen text, typing, and copying a name.
 */
import '../../../styles/index.scss';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { makeChat, makeGlobal, makeUser } from '../../../../test/makers';
import { pageUpdated, recordCopiedTexts, renderInPage } from '../../../../test/page';
import { setUpTexts } from '../../../../test/texts';
import Vexel, { type VexelNode } from '../../../framework';
import { getGlobal, setGlobal } from '../../../global';
import '../../../actions/ui/toastsAndDialogs';
import { selectTabRecord } from '../../../global/selectors';
import type { AppChat } from '../../../shared/types';
import FullNameTitle from './FullNameTitle';
import GroupChatInfo from './GroupChatInfo';
import PrivateChatInfo from './PrivateChatInfo';
import TypingStatus from './TypingStatus';

beforeAll(() => setUpTexts(false));
// Runs after failed tests too, so a faked clock can't leak into the next one.
afterEach(() => vi.useRealTimers());

const CHAT_ID = '-100';
/**
 * Gives undefined if nothing matches, which is how a missing status line is expected below.
 */
const getText = (node: VexelNode, selector: string) =>
  renderInPage(<div>{node}</div>).querySelector(selector)?.textContent;

/**
 * Renders a group of five in which 1, 2 and 3 are online and 1 is the current user. The count of
 * others online is therefore 3 - 1 = 2.
 */
function showGroup(fields: Partial<AppChat>, props: Partial<Parameters<typeof GroupChatInfo>[0]> = {}) {
  const userIds = ['1', '2', '3', '4', '5'];
  const global = makeGlobal({
    users: userIds.map((id) => makeUser({ id, isSelf: id === '1' || undefined })),
    chats: [makeChat({ id: CHAT_ID, type: 'chatTypeBasicGroup', title: 'Book club', ...fields })],
    currentUserId: '1',
  });
  const online = { type: 'userStatusOnline', expires: 0 } as const;
  setGlobal({
    ...global,
    users: { ...global.users, statusesById: { 1: online, 2: online, 3: online } },
    chats: { ...global.chats, fullInfoById: { [CHAT_ID]: { members: userIds.map((userId) => ({ userId })) } } },
  });
  // A typing status has its own class instead of the status class, so both are searched for.
  return getText(<GroupChatInfo chatId={CHAT_ID} {...props} />, '.status, .typing-status');
}

// Each row holds a description, the fields of the chat, the props and the expected text. Several
// rows set two competing conditions at once to fix which of them wins. Text content joins
// neighbouring elements without a space, hence "User 2typing", and thousands are separated by a
// no-break space.
test.each([
  ['the number of members, and how many others are online', { membersCount: 5 }, {}, '5 members, 2 online'],
  ['the subscribers of a channel', { type: 'chatTypeChannel', membersCount: 1234 }, {}, '1\u00a0234 subscribers'],
  ['the type of chat while the number is unknown', { type: 'chatTypeChannel' }, {}, 'Channel'],
  ['that its messages are loading', {}, { withUpdatingStatus: true }, 'Updating'],
  [
    'that it is inaccessible, instead of loading messages',
    { type: 'chatTypeChannel', isRestricted: true },
    { withUpdatingStatus: true },
    'channel is inaccessible',
  ],
  ['who is writing', {}, { typingStatus: { action: 'lng_user_typing', userId: '2', timestamp: 0 } }, 'User 2typing'],
  ['a given status first of all', { membersCount: 5 }, { withUpdatingStatus: true, status: 'by link' }, 'by link'],
  ['nothing with `noStatusOrTyping`', { membersCount: 5 }, { noStatusOrTyping: true, status: 'by link' }, undefined],
] as const)('the status of a group shows %s', (_what, fields, props, status) => {
  expect(showGroup(fields, props)).toBe(status);
});

test('the current user is shown as Saved Messages, or as an online person with `forceShowSelf`', () => {
  const global = makeGlobal({ users: [makeUser({ id: '1', firstName: 'Ada', isSelf: true })] });
  // One second after the start of Unix time is long ago, so "online" in the second expectation can
  // only come from the rule that the current user is always online.
  const status = { type: 'userStatusOffline', wasOnline: 1 } as const;
  setGlobal({ ...global, users: { ...global.users, statusesById: { 1: status } } });
  expect(getText(<PrivateChatInfo userId="1" />, '.info')).toBe('Saved Messages');
  expect(getText(<PrivateChatInfo userId="1" forceShowSelf adminMember={{ isOwner: true }} />, '.info')).toBe(
    'Adaowneronline',
  );
});

test('the time since a user was last online is updated regularly', async () => {
  // Only the interval and the date are faked. Timeouts and animation frames stay real, so code
  // that waits for them still continues.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] });
  const global = makeGlobal({ users: [makeUser({ id: '2' })] });
  // The status is in seconds, while Date.now() returns milliseconds.
  const status = { type: 'userStatusOffline', wasOnline: Math.floor(Date.now() / 1000) } as const;
  setGlobal({ ...global, users: { ...global.users, statusesById: { 2: status } } });
  const row = renderInPage(<PrivateChatInfo userId="2" />);
  await pageUpdated();
  expect(row.querySelector('.status')!.textContent).toBe('last seen just now');

  // Moves the faked date along and fires the one-minute interval twice. No new status is set, so
  // the changed text proves that the component rerenders by itself.
  vi.advanceTimersByTime(120_000);
  await pageUpdated();
  expect(row.querySelector('.status')!.textContent).toBe('last seen 2 minutes ago');
});

test('the typing status contains the watched emoji, but not the name of the current user', () => {
  setGlobal(makeGlobal({ users: [makeUser({ id: '1', isSelf: true })] }));
  const typingStatus = { action: 'lng_user_action_watching_animations', emoji: '🎉', userId: '1', timestamp: 0 };
  // The emoji is rendered as an image, which adds nothing to the text content. It's therefore
  // checked through the alt text, and the space before it remains.
  const status = renderInPage(<TypingStatus typingStatus={typingStatus} />);
  expect(status.textContent).toBe('watching ');
  expect(status.querySelector('img')!.alt).toBe('🎉');
});

test('a click on a name copies it only with `canCopyTitle`, and else reaches the row around it', () => {
  setGlobal(makeGlobal());
  const copied = recordCopiedTexts();
  const onRowClick = vi.fn();
  // Without a first name, the phone number serves as the title, so the copied text is the
  // formatted number.
  const peer = makeUser({ firstName: undefined, phoneNumber: '447700900123' });

  // The records aren't cleared between the passes. The first pass copies one text and the row gets
  // no click; the second copies nothing more and the row gets its first click.
  for (const canCopyTitle of [true, false]) {
    const row = renderInPage(
      <div onClick={onRowClick}>
        <FullNameTitle peer={peer} canCopyTitle={canCopyTitle} />
      </div>,
    );
    (row.querySelector<HTMLElement>('.can-copy') ?? row.querySelector('h3')!).click();
    expect([copied, onRowClick.mock.calls.length]).toEqual([['+447 700 900 123'], canCopyTitle ? 0 : 1]);
  }
  // The array has to match in length too, so the second pass may not add a notification.
  expect(selectTabRecord(getGlobal())!.notifications).toMatchObject([{ message: 'User name was copied' }]);
});
