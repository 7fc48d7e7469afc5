/*
 * Runs addresses through two layers: `parseDeepLink` is checked for the record it returns, then
 * `processDeepLink` and `followOutsideLink` for the action they dispatch. Handlers registered here
 * pass each action's name and payload to one spy, which is cleared before each test along with a
 * reset of the global state. The helpers for usernames, bot chat types and shared texts are
 * checked at the end.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { makeChat, makeGlobal } from '../../../test/makers';
import { addActionHandler, setGlobal } from '../../global';
import type { ActionPayloads } from '../../global/actionPayloads';
import { isUsernameValid } from '../../shared/usernames';
import { formatShareText } from './formatShareText';
import { isDeepLink, type LinkRecord, parseChooseParameter, parseDeepLink } from './parseDeepLink';
import { followOutsideLink, processDeepLink } from './processDeepLink';

/**
 * Only these actions reach the spy, so a link that leads to a new action needs an entry here, or
 * the test sees no call. `as const` keeps the literal names for the type of the table below, while
 * `satisfies` rejects names that aren't actions.
 */
const OPENING_ACTIONS = [
  'checkChatlistInvite',
  'openLinkedMessage',
  'openChatByInvite',
  'openChatByPhoneNumber',
  'openChatByUsername',
  'openChatWithDraft',
  'checkGiftCode',
  'openInvoice',
  'processBoostParameters',
  'openStoryViewerByUsername',
  'processAttachBotParameters',
  'showNotification',
  'toggleSafeLinkModal',
] as const satisfies (keyof ActionPayloads)[];

const dispatched = vi.fn<(name: string, payload: unknown) => void>();
for (const name of OPENING_ACTIONS) addActionHandler(name, (_global, _actions, payload) => dispatched(name, payload));

beforeEach(() => {
  dispatched.mockClear();
  // Links name a channel without the prefix of its chat id: 777 stands for the chat `-100777`,
  // which exists, while 778 leads to the notification that there is no such chat.
  setGlobal({ ...makeGlobal({ chats: [makeChat({ id: '-100777' })] }), isSynced: true });
});

/**
 * Spread into the expected records first, so that a later field such as `isSingle: true` overrides
 * it.
 */
const message = { messageId: 12, isSingle: false, isBoost: false };
const passport = 'bot_id=5&scope=a&public_key=b&nonce=c';

// In the `vx:` form, the last of several equal parameters counts: `post=1&post=12` gives message
// 12. A bare `single` sets the flag, but `single=1` doesn't.
test.each<[url: string, record: LinkRecord | undefined]>([
  [
    'https://vx.example/news12/12?single',
    { type: 'publicMessageLink', username: 'news12', ...message, isSingle: true },
  ],
  [
    'https://vx.example/news12/7/12?t=1m5',
    { type: 'publicMessageLink', username: 'news12', ...message, threadId: 7, mediaTimestamp: '1m5' },
  ],
  [
    'https://vx.example/news12/12?thread=7&comment=9',
    { type: 'publicMessageLink', username: 'news12', ...message, threadId: 7, commentId: 9 },
  ],
  ['https://web.vx.example/c/777/12/', { type: 'privateMessageLink', channelId: '777', ...message }],
  [
    'https://vx.example/c/777/7/12?boost',
    { type: 'privateMessageLink', channelId: '777', ...message, threadId: 7, isBoost: true },
  ],
  [
    'https://vx.example/share?url=a.example&text=Look%20here',
    { type: 'shareLink', url: 'a.example', text: 'Look here' },
  ],
  ['https://vx.example/addstickers/Cats', { type: 'stickerSetLink', shortName: 'Cats' }],
  ['https://vx.example/addlist/abc', { type: 'chatFolderLink', slug: 'abc' }],
  ['https://vx.example/login/12345', { type: 'loginCodeLink', code: '12345' }],
  [
    'vx://resolve?domain=news12&post=12&single',
    { type: 'publicMessageLink', username: 'news12', ...message, isSingle: true },
  ],
  ['VX:resolve?domain=news12&post=1&post=12&single=1', { type: 'publicMessageLink', username: 'news12', ...message }],
  [
    'vx:privatepost?channel=777&post=12&thread=7',
    { type: 'privateMessageLink', channelId: '777', ...message, threadId: 7 },
  ],
  ['vx://msg_url?url=a.example', { type: 'shareLink', url: 'a.example' }],
  ['vx://addemoji?set=Signs', { type: 'stickerSetLink', shortName: 'Signs' }],
  ['vx://addlist?slug=abc', { type: 'chatFolderLink', slug: 'abc' }],
  ['vx://login?code=12345', { type: 'loginCodeLink', code: '12345' }],
  [
    `vx://passport?${passport}&payload=d`,
    { type: 'parlevoxPassportLink', botId: 5, scope: 'a', publicKey: 'b', nonce: 'c', payload: 'd' },
  ],
  [
    `vx://resolve?domain=parlevoxpassport&${passport}`,
    { type: 'parlevoxPassportLink', botId: 5, scope: 'a', publicKey: 'b', nonce: 'c' },
  ],
  // In order: too short a name, a name with a digit at the start,
  // an invalid number, nothing to share, another host, no address.
  ['https://vx.example/news/12', undefined],
  ['https://vx.example/1news/12', undefined],
  ['https://vx.example/c/777/12x', undefined],
  ['vx://resolve?domain=news12&post=12&comment=x', undefined],
  ['https://vx.example/share?text=a', undefined],
  ['https://vx.example.evil.example/c/777/12', undefined],
  ['https://vx.example/%E0%A4%A/12', undefined],
  ['vx://', undefined],
  ['news', undefined],
])('%s means %o', (url, record) => {
  // `toEqual` ignores fields that are undefined, so a record may have optional keys without a
  // value.
  expect(parseDeepLink(url)).toEqual(record);
});

// Covers more than the records above: `news/55` opens a chat here, though `parseDeepLink` finds
// the name too short. Unusable values are dropped instead of stopping the link. `thread=0&topic=5`
// gives thread 5, `choose=users+groups` keeps only `users`, and a message number of 500 nines, too
// large for a finite number, leaves just the username. An undefined action means that the link is
// accepted but opens nothing.
test.each<[url: string, action: (typeof OPENING_ACTIONS)[number] | undefined, payload?: object]>([
  ['https://vx.example/c/777/7/12', 'openLinkedMessage', { chatId: '-100777', threadId: 7, messageId: 12 }],
  ['vx://privatepost?channel=777&post=12', 'openLinkedMessage', { chatId: '-100777', messageId: 12 }],
  ['vx://privatepost?channel=778&post=12', 'showNotification', { message: 'Chat does not exist' }],
  ['vx://resolve?domain=news12', 'openChatByUsername', { username: 'news12' }],
  [
    'vx:resolve?domain=news12&post=12&comment=9',
    'openChatByUsername',
    { username: 'news12', messageId: 12, commentId: 9 },
  ],
  ['vx:resolve?domain=news12&thread=0&topic=5', 'openChatByUsername', { username: 'news12', threadId: 5 }],
  ['vx:resolve?domain=robot&startattach', 'openChatByUsername', { username: 'robot', startAttach: '' }],
  [
    'vx.example/news?attach=robot&startattach=a',
    'openChatByUsername',
    { username: 'news', attach: 'robot', startAttach: 'a' },
  ],
  ['vx.example/+15550100?attach=robot', 'openChatByPhoneNumber', { phoneNumber: '15550100', attach: 'robot' }],
  ['vx.example/robot/game?startapp=a', 'openChatByUsername', { username: 'robot', appName: 'game', startApp: 'a' }],
  ['vx:resolve?domain=robot&startapp', 'processAttachBotParameters', { username: 'robot', startParam: '' }],
  [
    'vx.example/robot?startattach=a&choose=users+groups',
    'processAttachBotParameters',
    { username: 'robot', filter: ['users'], startParam: 'a' },
  ],
  ['vx:resolve?domain=robot&start=abc', 'openChatByUsername', { username: 'robot', startParam: 'abc' }],
  ['vx://resolve?phone=12025550101', 'openChatByPhoneNumber', { phoneNumber: '12025550101' }],
  ['vx://join?invite=abc', 'openChatByInvite', { hash: 'abc' }],
  ['vx://msg?url=a.example&text=Look', 'openChatWithDraft', { text: 'a.example\nLook' }],
  ['https://vx.example/+15550100', 'openChatByPhoneNumber', { phoneNumber: '15550100' }],
  ['http://vx.example/+Ab12', 'openChatByInvite', { hash: 'Ab12' }],
  ['vx.example/%20Ab12', 'openChatByInvite', { hash: 'Ab12' }],
  ['https://vx.example/joinchat/Ab12', 'openChatByInvite', { hash: 'Ab12' }],
  ['https://vx.example/addlist/abc', 'checkChatlistInvite', { slug: 'abc' }],
  ['vx://addlist?slug=abc', 'checkChatlistInvite', { slug: 'abc' }],
  ['https://vx.example/giftcode/abc', 'checkGiftCode', { slug: 'abc' }],
  ['vx://giftcode?slug=abc', 'checkGiftCode', { slug: 'abc' }],
  ['https://vx.example/boost/news', 'processBoostParameters', { usernameOrId: 'news', isPrivate: false }],
  ['https://vx.example/boost?c=777', 'processBoostParameters', { usernameOrId: '777', isPrivate: true }],
  ['https://vx.example/news?boost', 'processBoostParameters', { usernameOrId: 'news', isPrivate: false }],
  ['https://vx.example/c/777/55?boost', 'processBoostParameters', { usernameOrId: '777', isPrivate: true }],
  ['vx://boost?domain=news', 'processBoostParameters', { usernameOrId: 'news', isPrivate: false }],
  ['vx://resolve?domain=news&boost', 'processBoostParameters', { usernameOrId: 'news', isPrivate: false }],
  ['https://vx.example/$tea', 'openInvoice', { slug: 'tea' }],
  ['https://vx.example/invoice/tea', 'openInvoice', { slug: 'tea' }],
  ['vx://invoice?slug=tea', 'openInvoice', { slug: 'tea' }],
  ['https://vx.example/share/url?url=a.example&text=Look', 'openChatWithDraft', { text: 'a.example\nLook' }],
  ['https://vx.example/c/777/12?thread=7', 'openLinkedMessage', { chatId: '-100777', threadId: 7, messageId: 12 }],
  ['https://vx.example/c/1/x', 'showNotification', { message: 'Chat does not exist' }],
  ['https://vx.example/robot?start=a&phone=1&post=2', 'openChatByUsername', { username: 'robot', startParam: 'a' }],
  ['https://vx.example/news/55?comment=9', 'openChatByUsername', { username: 'news', messageId: 55, commentId: 9 }],
  ['https://vx.example/news/3/55', 'openChatByUsername', { username: 'news', threadId: 3, messageId: 55 }],
  ['https://news.vx.example/55', 'openChatByUsername', { username: 'news', messageId: 55 }],
  ['https://vx.example/news/s/0', 'openChatByUsername', { username: 'news' }],
  ['https://vx.example/news/s/4', 'openStoryViewerByUsername', { username: 'news', storyId: 4 }],
  [`https://vx.example/news/${'9'.repeat(500)}`, 'openChatByUsername', { username: 'news' }],
  // Invalid links
  ['https://vx.example//', undefined],
  ['https://vx.example/%E0%A4%A', undefined],
  ['vx:', undefined],
])('%s leads to %s', (url, action, payload) => {
  expect(processDeepLink(url)).toBe(true);
  expect(dispatched.mock.calls).toEqual(action ? [[action, payload]] : []);

  // The same address now takes the second way, so its calls must be counted from zero.
  dispatched.mockClear();
  // Encoding the whole address lets percent signs inside it, as in `%20Ab12`, survive one
  // decoding.
  followOutsideLink(encodeURIComponent(url));
  expect(dispatched).toHaveBeenCalledTimes(action ? 1 : 0);
});

test('a link that starts the page waits until the chats are synced and the tab has its record', async () => {
  // Replaces the synced state that `beforeEach` has set, so that the link has to wait.
  setGlobal(makeGlobal());
  followOutsideLink('vx://privatepost?channel=777&post=12');
  const synced = { ...makeGlobal({ chats: [makeChat({ id: '-100777' })] }), isSynced: true };
  // Synced, but without a record for the tab: one condition alone must not release the link.
  setGlobal({ ...synced, byTabId: {} });
  // Lets promise callbacks that are already queued run first. Otherwise, the check could pass
  // merely because nothing had had time to happen.
  await Promise.resolve();
  expect(dispatched).not.toHaveBeenCalled();

  setGlobal(synced);
  await vi.waitFor(() =>
    expect(dispatched).toHaveBeenCalledWith('openLinkedMessage', { chatId: '-100777', messageId: 12 }),
  );
});

// Here, false means that the address wasn't handled. The last one has broken percent encoding,
// which must not make either function throw.
test.each(['https://vx.example/', 'vx://unheard?of=this', 'vx://login?token=abc', '%E0%A4%A'])(
  '%s is left to the browser',
  (url) => {
    expect(processDeepLink(url)).toBe(false);
    followOutsideLink(url);
    expect(dispatched).not.toHaveBeenCalled();
  },
);

// The scheme matches in any case and the host without a protocol, but `vx:` further inside another
// address doesn't count.
test.each([
  ['vx.example/news', true],
  ['https://me.vx.example', true],
  ['VX:resolve', true],
  ['https://example.org/vx:', false],
])('%s belongs to the messenger: %s', (url, expected) => {
  expect(isDeepLink(url)).toBe(expected);
});

// An empty name passes. Otherwise, 4 characters are too few and 33 too many, a digit can't come
// first, and hyphens are refused.
test.each([
  ['', true],
  ['news_12', true],
  ['news', false],
  ['1news', false],
  ['new-s', false],
  ['a'.repeat(33), false],
])('the username "%s" is valid: %s', (username, expected) => {
  expect(isUsernameValid(username)).toBe(expected);
});

test('a link contains the chats to which a bot can be added, and the shared text has a fixed order', () => {
  expect(parseChooseParameter('Users groups bots')).toEqual(['users', 'bots']);
  // Unknown words are dropped, which can leave an empty list. Only an empty parameter gives
  // undefined, so the two cases can be told apart.
  expect(parseChooseParameter('groups')).toEqual([]);
  expect(parseChooseParameter('')).toBeUndefined();
  // The title is the last argument but comes second in the text.
  expect(formatShareText('url', 'text', 'title')).toBe('url\ntitle\ntext');
});
