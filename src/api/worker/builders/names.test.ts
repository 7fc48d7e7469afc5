/*
 * Checks that names chosen by users can't reorder the text around them, across the builders that
 * put such names into records. One name with direction controls goes through each builder, and the
 * whole record is then searched, so a field that skips the cleaning is found wherever it sits. A
 * second table makes sure that toAppName leaves legitimate invisible characters alone.
 */
import { expect, test } from 'vitest';
import { makeProtocolChannel } from '../../../../test/protocolObjects';
import { Api } from '../../kordex';
import { toAppChat, toAppChatFolder, toAppTopic } from './chats';
import { toAppStickerSet } from './media';
import { toAppKeyboard } from './messages/keyboards';
import { toAppForwardInfo } from './messages/messageHeaders';
import { toAppName } from './names';
import { toAppUser } from './users';

/**
 * U+202E forces right-to-left order and U+2066 opens an isolate; neither is closed here, so both
 * would affect what follows.
 */
const name = 'Ben \u202E\u2066';
const user = new Api.User({ id: 42n, firstName: name, lastName: name });
const topic = {
  id: 5,
  date: 0,
  title: name,
  iconColor: 0,
  topMessage: 1,
  readInboxMaxId: 0,
  readOutboxMaxId: 0,
  unreadCount: 0,
  unreadMentionsCount: 0,
  unreadReactionsCount: 0,
  fromId: new Api.PeerUser({ userId: 42n }),
  notifySettings: new Api.PeerNotifySettings(),
};
const lists = { pinnedPeers: [], includePeers: [], excludePeers: [] };
const set = { id: 1n, accessHash: 1n, title: name, shortName: 'ben', count: 1, hash: 0 };
const button = new Api.KeyboardButtonUrl({ text: name, url: 'https://ben.example' });
const message = new Api.Message({
  id: 1,
  peerId: new Api.PeerUser({ userId: 42n }),
  date: 0,
  message: '',
  replyMarkup: new Api.ReplyInlineMarkup({ rows: [new Api.KeyboardButtonRow({ buttons: [button] })] }),
});

test.each([
  ['user', toAppUser(user)],
  ['chat with a user', toAppChat(user)],
  ['channel', toAppChat(makeProtocolChannel({ title: name }))],
  ['topic', toAppTopic(new Api.ForumTopic(topic))],
  ['folder', toAppChatFolder(new Api.DialogFilter({ id: 2, title: name, ...lists }))],
  ['sticker set', toAppStickerSet(new Api.StickerSet(set))],
  ['button', toAppKeyboard(message, false)],
  ['hidden sender', toAppForwardInfo(new Api.MessageFwdHeader({ date: 0, fromName: name, postAuthor: name }))],
])('the name of a %s does not change the direction of the text around it', (_kind, record) => {
  // Guards against an empty pass: a record that dropped the name would satisfy the next check.
  // JSON.stringify leaves these control characters unescaped, so the pattern can find them.
  expect(JSON.stringify(record)).toContain('Ben ');
  expect(JSON.stringify(record)).not.toMatch(/[\u202E\u2066]/);
});

// These hold invisible characters that the writing needs: direction marks in Persian and Hebrew,
// joiners in the family, tag characters in the flag. Removing all format characters would break
// them.
test.each(['دانا‏!', 'דנה (‎5‎)', '👩‍👩‍👧 🏴󠁧󠁢󠁳󠁣󠁴󠁿 ❤️'])('%s stays as written', (written) => {
  expect(toAppName(written)).toBe(written);
});
