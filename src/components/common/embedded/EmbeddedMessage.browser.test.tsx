/*
 * Renders embedded messages in a real page and checks their titles, icons, texts, pictures and
 * links. The tests share a helper that renders the component and collects what a reader would see.
 * Layout matters for the last test, which asks the page what lies under a point.
 */
import { expect, test } from 'vitest';
import { makeChat, makeGlobal, makeMessage, makeUser } from '../../../../test/makers';
import { renderInPage } from '../../../../test/page';
import Vexel, { configureFramework } from '../../../framework';
import { setGlobal } from '../../../global';
import EmbeddedMessage from './EmbeddedMessage';

// No media file loads in these tests, so a picture can come only from the thumbnail inside the
// message.
configureFramework({ getMediaFromMemory: () => undefined, fetchMedia: async () => undefined });

const ada = makeUser({ id: '2', firstName: 'Ada' });
const grace = makeUser({ id: '3', firstName: 'Grace' });
const channel = makeChat({ id: '-1001', type: 'chatTypeChannel', title: 'Harbour News' });
const group = makeChat({ id: '-1002', title: 'Book Club' });
const thumbnail = { dataUri: 'data:image/gif;base64,R0lGODlhAQABAAAAACwAAAAAAQABAAA=', width: 1, height: 1 };
/**
 * Covers "butler" in "The butler", which starts at offset 4 and is 6 long.
 */
const spoiler = { type: 'MessageEntitySpoiler', offset: 4, length: 6 } as const;

type Props = Parameters<typeof EmbeddedMessage>[0];
const read = (props: Props) => {
  const element = renderInPage(<EmbeddedMessage {...props} />).firstElementChild!;
  const [title, text] = ['.message-title', '.embedded-text-wrapper'].map((it) => element.querySelector(it)!);
  // Takes the part of the class name after the first "icon-", so "icon-group-filled" gives
  // "group-filled". The match ends at a space.
  const icons = Array.from(title.querySelectorAll('.icon'), (icon) => icon.className.match(/icon-([\w-]+)/)![1]);
  return { element, title: title.textContent, text: text.textContent, icons };
};

// The expected titles join the names without a space, because icons stand between them and have no
// text. "AdaBook Club" is the sender, the group icon and the name of the group.
test.each<[string, Props, string, string[]]>([
  ['a person', { message: makeMessage(), sender: ada }, 'Ada', []],
  [
    'a person in another group',
    { message: makeMessage(), sender: ada, senderChat: group },
    'AdaBook Club',
    ['group-filled'],
  ],
  [
    'a person in a private chat',
    { message: makeMessage(), sender: ada, senderChat: makeChat({ id: ada.id, type: 'chatTypePrivate' }) },
    'Ada',
    [],
  ],
  [
    'a channel, named once',
    { message: makeMessage(), sender: channel, senderChat: channel },
    'Harbour News',
    ['channel-filled'],
  ],
  [
    'a person who forwarded a message of another one',
    { message: makeMessage(), sender: ada, forwardSender: grace },
    'AdaGrace',
    ['share-filled'],
  ],
  [
    'a person who hides their account, in a missing message',
    { replyInfo: { type: 'message', replyFrom: { date: 0, isChannelPost: false, hiddenUserName: 'Nobody' } } },
    'Nobody',
    [],
  ],
  ['a fixed title', { message: makeMessage(), sender: ada, title: 'Pinned Message' }, 'Pinned Message', []],
])('the title shows %s', (_what, props, title, icons) => {
  // The rows give the icons in the order of the page, so a changed order fails as well.
  expect(read(props)).toMatchObject({ title, icons });
});

test('a missing message shows its picture, and a quote replaces the whole text', () => {
  const { element, text } = read({
    message: makeMessage(),
    replyInfo: { type: 'message', isQuote: true, quoteText: { text: 'only this' } },
  });
  // The message given here has no picture, so no thumbnail may appear beside the quote.
  expect(text).toBe('only this');
  expect(element.querySelector('.embedded-thumb')).toBeNull();

  // Without a message, the thumbnail has to come from the media in the reply info.
  const replyMedia = { photo: { id: '1', sizes: [], thumbnail } };
  const { element: unseen } = read({ replyInfo: { type: 'message', replyMedia } });
  expect(unseen.querySelector<HTMLImageElement>('.embedded-thumb img')!.src).toBe(thumbnail.dataUri);
});

test('spoilers stay hidden in an embedded message', () => {
  const photo = { id: '1', sizes: [], thumbnail, isSpoiler: true };
  const message = makeMessage({ content: { photo, text: { text: 'The butler', entities: [spoiler] } } });
  const { element } = read({ message, sender: ada });
  // The text outside the entity, "The ", must not be part of the spoiler.
  expect(element.querySelector('.Spoiler')!.textContent).toBe('butler');
  expect(element.querySelector('.MediaSpoiler')).not.toBeNull();
  // The image has to be absent, not just covered by the spoiler.
  expect(element.querySelector('.embedded-thumb img')).toBeNull();
});

test('an embedded service message contains no links', () => {
  // The action text names its origin through a placeholder, and the message has just the sender's
  // id, so the user must be in the global state before rendering.
  setGlobal(makeGlobal({ users: [ada], chats: [makeChat({ id: ada.id })] }));
  const action = { type: 'other', text: '%action_origin% has joined' } as const;
  const { element, text } = read({ message: makeMessage({ senderId: ada.id, content: { action } }), sender: ada });
  expect(text).toBe('Ada has joined');
  expect(element.querySelector('a')).toBeNull();
});

test('links in a quote can not be pressed', () => {
  const quoteText = { text: 'example.org', entities: [{ type: 'MessageEntityUrl', offset: 0, length: 11 } as const] };
  const { element } = read({ message: makeMessage(), sender: ada, replyInfo: { type: 'message', quoteText } });
  // The link is still in the page, so its position can be measured.
  const { left, top } = element.querySelector('a')!.getBoundingClientRect();
  // A point 5 pixels inside the link hits the paragraph around it, which shows that the link takes
  // no presses.
  expect(document.elementFromPoint(left + 5, top + 5)!.className).toContain('embedded-text-wrapper');
});
