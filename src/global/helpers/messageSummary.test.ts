/*
 * Checks the texts that other parts of the app derive from a message: summaries, spoken summaries,
 * links, file names and the ids behind the media tabs. Most tests build a message with
 * `makeMessage`, pass it to one helper and compare the result. `translate` is a stub, so expected
 * strings in angle brackets are translation keys and the rest is the message's own text. Helpers
 * that need settings or transcriptions read the global state unless a test passes its own.
 */
import { expect, test } from 'vitest';
import { makeGlobal, makeMessage } from '../../../test/makers';
import { SERVICE_NOTIFICATIONS_USER_ID, UNSUPPORTED_MESSAGE_TEXT } from '../../shared/constants';
import type { AppAudio, AppDocument, AppMessage, AppMessageContent, AppVideo } from '../../shared/types';
import { getGlobal, setGlobal } from '..';
import {
  buildMessageSummary,
  buildSpokenSummary,
  describeMessageContent,
  getFirstLinkInMessage,
  getMessageContentFilename,
  getMessageContentIds,
  getMessageTextWithCodeSpoiler,
  isEmojiOnlyMessage,
  isMessageTranslatable,
} from '.';

/**
 * Ignores further arguments such as counts and names, so these tests check which key is chosen,
 * not what is filled into it.
 */
const translate = (key: string) => `<${key}>`;
const photo = { id: 'p', sizes: [] };
const document = { id: 'd', fileName: 'plan.pdf' } as AppDocument;
const audio = { id: 'a' } as AppAudio;
const geo = { lat: 1, long: 1, accessHash: '1' };
const text = { text: 'Look' };

// The last column is the extended form, and rows without it expect the short form twice. A file
// shows the difference: its name gives way to the text in the short form, but stands above it in
// the extended one. Music without a title has only a generic name, which gives way in both.
test.each<[string, AppMessageContent, string, string?]>([
  ['text', { text }, 'Look'],
  ['photo', { photo }, '🖼 <AttachPhoto>'],
  ['photo with text', { photo, text }, '🖼 Look'],
  ['GIF', { video: { isGif: true } as AppVideo }, '📹 <AttachGif>'],
  ['file', { document }, '📎 plan.pdf'],
  ['file with text', { document, text }, '📎 Look', '📎 plan.pdf\nLook'],
  ['music', { audio: { ...audio, title: 'Song', performer: 'Band' }, text }, '🎧 Look', '🎧 Song — Band\nLook'],
  ['untitled music', { audio }, '🎧 <AttachMusic>'],
  ['untitled music with text', { audio, text }, '🎧 Look'],
  ['place', { location: { type: 'geo', geo } }, '<Message.Location>'],
  ['own place on the move', { location: { type: 'geoLive', geo, period: 60 } }, '<Message.LiveLocation>'],
  ['story', { storyData: { id: 1, peerId: '2' } }, '<ForwardedStory>'],
  ['something newer than this version', {}, `<${UNSUPPORTED_MESSAGE_TEXT}>`],
])('summary of a %s', (_title, content, short, extended = short) => {
  const message = makeMessage({ content });
  expect(buildMessageSummary(translate, message)).toBe(short);
  // The 0 lifts the length limit, so that only the extended form can make a difference to the line
  // above.
  expect(buildMessageSummary(translate, message, false, 0, true)).toBe(extended);
});

test('a summary hides spoilers without changing its length', () => {
  // Offset 5 and length 5 cover exactly `12345`.
  const entities = [{ type: 'MessageEntitySpoiler' as const, offset: 5, length: 5 }];
  const hidden = { text: 'code 12345 ok', entities };
  // The signs are picked at random, so only their set and their number can be checked.
  const masked = /^code [⠺⠵⠞⠟]{5} ok$/;
  expect(buildMessageSummary(translate, makeMessage({ content: { text: hidden } }))).toMatch(masked);

  // Untitled music gives way to the text even in the extended form, so the masked text is the
  // whole result. Without `noEmoji`, the 🎧 in front would break the match at `^`.
  const untitledMusic = makeMessage({ content: { audio, text: hidden } });
  expect(buildMessageSummary(translate, untitledMusic, true, 0, true)).toMatch(masked);
});

test('a spoken summary names each spoiler instead of its text, in any order', () => {
  // The offsets 11 and 0 cover `4712` and `4711`. The later one is listed first, so the result
  // can't depend on ascending entities.
  const entities = [11, 0].map((offset) => ({ type: 'MessageEntitySpoiler' as const, offset, length: 4 }));
  const message = makeMessage({ content: { text: { text: '4711 opens 4712', entities } } });
  expect(buildSpokenSummary(translate, message)).toBe('<Spoiler> opens <Spoiler>');
});

test('a spoken summary tells of a phone call', () => {
  // The `text` of an action is a translation key here, hence the angle brackets in the result.
  const action = { type: 'other' as const, text: 'CallMessageIncomingMissed', phoneCall: { isOutgoing: false } };
  expect(buildSpokenSummary(translate, makeMessage({ content: { action } }))).toBe('<CallMessageIncomingMissed>');
});

test('a summary can be shortened, starts with the transcription, and accepts an element as its text', () => {
  // `buildMessageSummary` takes no state as an argument, so the transcription has to be in the
  // global one. The spread keeps the settings and everything else that is there.
  setGlobal({ ...getGlobal(), transcriptions: { t: { transcriptionId: 't', text: 'Hello' } } });
  const voice = makeMessage({ transcriptionId: 't', content: { voice: { id: 'v', duration: 1 } } });
  expect(buildMessageSummary(translate, voice)).toBe('🎤 Hello');
  // The limit counts only the characters that are kept: 2 gives `Lo`, and the dots come on top.
  expect(buildMessageSummary(translate, makeMessage({ content: { text } }), false, 2)).toBe('Lo...');

  // `toBe` compares identity. The element must come back as it is, because joining it with a name
  // would turn it into a string.
  const element = { type: 'span' };
  expect(describeMessageContent(translate, makeMessage({ content: { photo, text } }), element)).toBe(element);
});

test('a login code is only hidden in the chat list, by the same object each time', () => {
  // The code takes up offsets 12 to 16 and `Keep` starts at 19. The full stop after the code
  // matters, as the pattern needs a character there that isn't a digit.
  const message = makeMessage({
    chatId: SERVICE_NOTIFICATIONS_USER_ID,
    content: {
      text: { text: 'Login code: 12345. Keep it.', entities: [{ type: 'MessageEntityBold', offset: 19, length: 4 }] },
    },
  });
  const covered = getMessageTextWithCodeSpoiler(message, true);
  // The spoiler comes first although it is added last, because the entities are sorted by offset.
  expect(covered?.entities).toEqual([
    { type: 'MessageEntitySpoiler', offset: 12, length: 5 },
    { type: 'MessageEntityBold', offset: 19, length: 4 },
  ]);
  // Compares identity, not content: a second call for the same text object must give the object of
  // the first call.
  expect(getMessageTextWithCodeSpoiler(message, true)).toBe(covered);

  // This state is passed as an argument and not stored, so the calls without it still use the
  // global settings.
  const { settings } = makeGlobal();
  const byKey = { ...settings.byKey, shouldShowLoginCodeInChatList: true };
  const shown = makeGlobal({ settings: { ...settings, byKey } });
  expect(getMessageTextWithCodeSpoiler(message, true, shown)).toBe(message.content.text);
  expect(getMessageTextWithCodeSpoiler(message)).toBe(message.content.text);
  expect(getMessageTextWithCodeSpoiler({ ...message, chatId: '2' }, true)).toBe(message.content.text);
});

test('a link behind a text comes before plain addresses', () => {
  const words = 'here or example.org/a';
  // The `ä` is there on purpose: the link pattern may stop at such a letter, but the whole address
  // of the entity has to be returned.
  const hidden = { type: 'MessageEntityTextUrl' as const, offset: 0, length: 4, url: 'https://www.example.com/Fähre' };
  const find = (entities: (typeof hidden)[]) => getFirstLinkInMessage({ content: { text: { text: words, entities } } });
  expect(find([hidden])).toEqual({ url: hidden.url, domain: 'www.example.com' });
  expect(find([])).toEqual({ url: 'example.org/a', domain: 'example.org' });
});

test('each tab of the shared media has its own types of messages', () => {
  // The index of each content becomes the id of its message. The GIF, with id 2, is expected in
  // none of the tabs, while the document with the media type `photo` is in two.
  const contents: AppMessageContent[] = [
    { photo },
    { video: { isRound: true } as AppVideo },
    { video: { isGif: true } as AppVideo },
    { document: { ...document, mediaType: 'photo' } },
    { text: { text: 'example.org' } },
  ];
  const byId = Object.fromEntries(contents.map((content, id) => [id, makeMessage({ id, content })]));
  // The results keep this descending order, as `[3, 0]` shows. No message has the id 99, so it
  // must be skipped without an error.
  const ids = [4, 3, 2, 1, 0, 99];
  expect(
    (['media', 'inlineMedia', 'documents', 'links', 'voice', 'audio'] as const).map((type) =>
      getMessageContentIds(byId, ids, type),
    ),
  ).toEqual([[0], [3, 0], [3], [4], [1], []]);
});

const customEmoji = { type: 'MessageEntityCustomEmoji' as const, offset: 0, length: 2, documentId: 'e' };

// The first row sets no content and relies on the text that `makeMessage` supplies, since without
// a text the count alone isn't enough.
test.each<[string, Partial<AppMessage>, boolean]>([
  ['emoji', { emojiOnlyCount: 1 }, true],
  ['custom emoji', { emojiOnlyCount: 1, content: { text: { text: '🙂', entities: [customEmoji] } } }, true],
  ['emoji beside a photo', { emojiOnlyCount: 1, content: { text, photo } }, false],
  ['words', {}, false],
  ['a round video', { content: { video: { isRound: true } as AppVideo } }, true],
])('%s: shown with or without a bubble', (_title, fields, expected) => {
  expect(isEmojiOnlyMessage(makeMessage(fields))).toBe(expected);
});

test('only messages of other people are translated, unless all are requested', () => {
  expect(isMessageTranslatable(makeMessage())).toBe(true);
  expect(isMessageTranslatable(makeMessage({ isOutgoing: true }))).toBe(false);
  expect(isMessageTranslatable(makeMessage({ isOutgoing: true }), true)).toBe(true);
  expect(isMessageTranslatable(makeMessage({ emojiOnlyCount: 2 }))).toBe(false);
});

// The chat id 2 from the call below is part of the names made up for photos. A file keeps its own
// name.
test.each<[string, AppMessageContent, string]>([
  ['file', { document }, 'plan.pdf'],
  ['photo', { photo }, 'msg2-1.jpg'],
  ['photo of a web page', { webPage: { id: 1, url: '', displayUrl: '', photo } }, 'msg2-1.jpg'],
  ['sticker', { sticker: { id: 's', isLottie: true } as AppMessageContent['sticker'] }, 's.vxs'],
])('a %s gets a file name', (_title, content, fileName) => {
  expect(getMessageContentFilename(makeMessage({ chatId: '2', content }))).toBe(fileName);
});
