/*
 * Shows messages that carry photos, videos, albums, files, link previews and replies as chat
 * bubbles, and media and links again as lists of shared content. Small builders make the parts:
 * paint yields a picture as a data URL, makePhoto and makeVideo wrap it, and say puts the content
 * into a message of the group chat. Ids come from one counter, lastId, which also picks the
 * colours, so the order of the calls decides what each picture looks like. Bubble then gives
 * Message a list context in which every observed element counts as visible at once.
 */
import Media from '../../../../src/components/common/sharedMedia/Media';
import WebLink from '../../../../src/components/common/sharedMedia/WebLink';
import Message from '../../../../src/components/middle/message/Message';
import type { MessageAlbum } from '../../../../src/components/middle/messageList/groupMessages';
import { type ListContext, selectListChat } from '../../../../src/components/middle/messageList/listContext';
import Vexel from '../../../../src/framework';
import { getGlobal } from '../../../../src/global';
import type {
  AppDocument,
  AppMessage,
  AppMessageContent,
  AppPhoto,
  AppVideo,
  AppWebPage,
} from '../../../../src/shared/types';
import { makeListContext } from '../../../listContext';
import { makeMessage } from '../../../makers';
import { people } from '../people';
import type { KitSection } from '../section';

type Size = readonly [width: number, height: number];

const TEXT = 'The fog came in over the harbour before anybody had found the second glove.';

/** Draws a landscape in the colour `hue`. */
function paint([width, height]: Size, hue: number) {
  // The 100 by 100 drawing is stretched to the requested size because preserveAspectRatio is none,
  // so a wide strip shows a flattened landscape and not a cropped one. Hues above 360 are fine,
  // since hsl angles wrap around.
  const svg =
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 100 100" preserveAspectRatio="none">` +
    `<rect width="100" height="100" fill="hsl(${hue} 60% 78%)"/><circle cx="70" cy="25" r="9" fill="hsl(${hue + 40} 90% 92%)"/>` +
    `<path d="M0 62 30 40 55 60 80 44 100 58V100H0z" fill="hsl(${hue + 20} 35% 55%)"/>` +
    `<path d="M0 80 25 66 60 82 100 70V100H0z" fill="hsl(${hue + 40} 40% 32%)"/></svg>`;
  // Encoding is needed because the SVG holds percent signs and quotes, and a bare percent sign in
  // a URL would be read as the start of an escape.
  return `data:image/svg+xml,${encodeURIComponent(svg)}`;
}

/**
 * Shared by photos, videos, documents, web pages and messages, and never reset. Drawing an example
 * again therefore makes new ids and new colours.
 */
let lastId = 100;

function makePhoto(size: Size, fields: Partial<AppPhoto> = {}): AppPhoto {
  const [width, height] = size;
  // Read before the counter moves on: at 100 it gives 4700 % 360 = 20, and the photo made right
  // after it gets 67. The step of 47 keeps neighbours apart in colour.
  const hue = (lastId * 47) % 360;
  const thumbnail = { dataUri: paint([width / 20, height / 20], hue), width: width / 20, height: height / 20 };
  const blobUrl = paint(size, hue);
  // The fields come last, so an explicit undefined also wins: { blobUrl: undefined } leaves a
  // photo that has only its thumbnail.
  return { id: `photo${++lastId}`, sizes: [{ type: 'x', width, height }], thumbnail, blobUrl, ...fields };
}

/**
 * Borrows a photo for its thumbnail alone, so one video uses up two numbers: from 100 the
 * discarded photo takes 101 and the video becomes video102.
 */
function makeVideo([width, height]: Size, fields: Partial<AppVideo> = {}): AppVideo {
  const { thumbnail } = makePhoto([width, height]);
  const id = `video${++lastId}`;
  return { id, mimeType: 'video/mp4', duration: 83, fileName: 'a.mp4', size: 1, width, height, thumbnail, ...fields };
}

function say(content: AppMessageContent, fields: Partial<AppMessage> = {}) {
  // The content was built by the caller before this runs, so a photo's number is lower than that
  // of its message. An id in fields replaces the counted one, though the counter still advances.
  // The sender id stays Ada's for outgoing messages too, as only isOutgoing is changed.
  return makeMessage({ id: ++lastId, chatId: people.group.id, senderId: people.ada.id, content, ...fields });
}

/**
 * Each bubble is both first and last in its group, so it is drawn as a group of its own. The
 * observers are declared further down, which works because they are read only when a bubble is
 * rendered.
 */
const Bubble = ({ message, album }: { message: AppMessage; album?: MessageAlbum }) => (
  <Message
    message={message}
    album={album}
    list={makeListContext({
      ...selectListChat(getGlobal(), message.chatId),
      observeIntersectionForLoading: seeAtOnce,
      observeIntersectionForPlaying: seeAtOnce,
    })}
    appearanceOrder={0}
    isJustAdded={false}
    isLastInList={false}
    withAvatar={!message.isOutgoing}
    withSenderName={false}
    isFirstInGroup
    isLastInGroup
    isFirstInDocumentGroup={false}
    isLastInDocumentGroup={false}
  />
);

function ignore() {}

/**
 * Calls back synchronously with an entry that holds nothing but isIntersecting; a consumer that
 * reads another field of it would get undefined. The returned function takes the place of the one
 * that stops observing.
 */
const seeAtOnce: ListContext['observeIntersectionForLoading'] = (_element, callback) => {
  callback?.({ isIntersecting: true } as IntersectionObserverEntry, []);
  return ignore;
};

const Bubbles = ({ messages }: { messages: AppMessage[] }) => (
  <div className="chat-background conversation">
    {messages.map((message) => (
      <Bubble message={message} />
    ))}
  </div>
);

/**
 * Seven is prime, so the steps of 1, 2 and 3 used in Albums each reach all the shapes before one
 * repeats. With six entries, steps 2 and 3 would keep returning to the same few.
 */
const SHAPES: Size[] = [
  [1600, 1000],
  [900, 1200],
  [1000, 1000],
  [1280, 960],
  [600, 1200],
  [1900, 1000],
  [1080, 1350],
];

function makeAlbum(sizes: readonly Size[], fields: Partial<AppMessage> = {}, text?: string) {
  // Only the first message gets the text, and it is also the main message, so an album has at most
  // one caption.
  const messages = sizes.map((size, index) =>
    say(
      { photo: makePhoto(size), text: index || !text ? undefined : { text } },
      { groupedId: String(lastId), isInAlbum: true, ...fields },
    ),
  );
  return { albumId: String(lastId), messages, mainMessage: messages[0] };
}

const Albums = ({ counts }: { counts: number[] }) => (
  <div className="chat-background conversation">
    {counts.flatMap((count) =>
      [0, 1, 2].map((start) => {
        // With start 2 the indexes run 4, 0, 3, 6, 2, 5, 1 and then begin again at 4, so albums of
        // eight or more repeat shapes.
        const sizes = Array.from(
          { length: count },
          (_, index) => SHAPES[(start * 2 + index * (start + 1)) % SHAPES.length],
        );
        // The three variants of each count are incoming, outgoing, and incoming with a caption.
        const album = makeAlbum(sizes, { isOutgoing: start === 1 }, start === 2 ? TEXT : undefined);
        return <Bubble message={album.mainMessage} album={album} />;
      }),
    )}
  </div>
);

/**
 * The MIME type is the same whatever the extension, so the file name is what tells these documents
 * apart.
 */
function makeDocument(fileName: string, size = 48_000): AppDocument {
  return { id: `document${++lastId}`, fileName, size, mimeType: 'application/octet-stream' };
}

/**
 * Leaves out the photo's id and sizes, so spreading the result over a document keeps the
 * document's own identity.
 */
function makePicturePreview() {
  const { thumbnail, blobUrl } = makePhoto([800, 600]);
  return { thumbnail, previewBlobUrl: blobUrl };
}

function makeWebPage(fields: Partial<AppWebPage>): AppWebPage {
  return { id: ++lastId, url: 'https://example.org/garden', displayUrl: 'example.org/garden', ...fields };
}

/**
 * The offset skips the six characters of "Look: ", and 18 is the length of example.org/garden.
 * Both must be changed along with the text.
 */
const text = {
  text: 'Look: example.org/garden',
  entities: [{ type: 'MessageEntityUrl', offset: 6, length: 18 } as const],
};
const article = {
  siteName: 'Example Garden',
  title: 'Tomatoes on a north-facing balcony',
  description:
    'Nine things that went wrong, and the one that did not: water in the evening, talk to them in the morning.',
};

const answer = (replyInfo: AppMessage['replyInfo'], fields: Partial<AppMessage> = {}) =>
  say({ text: { text: 'Tomorrow is fine, after lunch.' } }, { replyInfo, ...fields });
const quoteText = { text: 'before anybody had found the second glove' };

/**
 * The examples are functions, so their messages are made when an example is drawn and not when the
 * module loads.
 */
export default {
  title: 'Media in messages',
  examples: {
    // The sizes go to extremes: tall, tiny, and a strip of 800 by 60. The pending message has the
    // id 90.5, which lies below the counter's start and so cannot collide with a counted id.
    Photos: () => (
      <Bubbles
        messages={[
          say({ photo: makePhoto([1600, 1000]) }),
          say({ photo: makePhoto([600, 1400]), text: { text: TEXT } }, { isOutgoing: true }),
          say({ photo: makePhoto([120, 60]) }),
          say({ photo: makePhoto([800, 60]) }, { isOutgoing: true }),
          say({ photo: makePhoto([140, 200]), text: { text: TEXT } }),
          say({ photo: makePhoto([1600, 1000], { isSpoiler: true }) }, { isOutgoing: true }),
          say({ photo: makePhoto([1200, 800], { blobUrl: undefined }) }),
          say(
            { photo: makePhoto([1200, 800]) },
            { id: 90.5, isOutgoing: true, sendingState: 'messageSendingStatePending' },
          ),
        ]}
      />
    ),
    Videos: () => (
      <Bubbles
        messages={[
          say({ video: makeVideo([1280, 720]) }),
          say(
            { video: makeVideo([320, 240], { isGif: true }), text: { text: 'Round and round' } },
            { isOutgoing: true },
          ),
          say({ video: makeVideo([720, 1280], { isSpoiler: true }) }),
        ]}
      />
    ),
    'Albums of 2 to 4': () => <Albums counts={[2, 3, 4]} />,
    'Albums of 5 to 7': () => <Albums counts={[5, 6, 7]} />,
    'Albums of 8 to 10': () => <Albums counts={[8, 9, 10]} />,
    Files: () => (
      <Bubbles
        messages={[
          say({ document: makeDocument('bread.txt') }),
          say(
            { document: makeDocument('Minutes of the meeting, second version, corrected by hand.pdf') },
            { isOutgoing: true },
          ),
          say({ document: makeDocument('allotments.xlsx'), text: { text: TEXT } }),
          say({ document: makeDocument('photos.zip', 3e9) }, { isOutgoing: true }),
          say({ document: makeDocument('settings.properties') }),
          say({ document: { ...makeDocument('harbour.png'), ...makePicturePreview() } }, { isOutgoing: true }),
          say(
            { document: makeDocument('song.mp3') },
            { id: 91.5, isOutgoing: true, sendingState: 'messageSendingStatePending' },
          ),
        ]}
      />
    ),
    'In lists of what was shared': () => (
      <div className="column">
        <div style="display: grid; grid-template-columns: repeat(4, 1fr); gap: 2px">
          <Media message={say({ photo: makePhoto([1600, 1000]) })} onClick={ignore} />
          <Media message={say({ photo: makePhoto([600, 1400], { isSpoiler: true }) })} onClick={ignore} />
          <Media message={say({ video: makeVideo([1280, 720]) })} onClick={ignore} />
          <Media message={say({ video: makeVideo([320, 240], { isGif: true }) })} isProtected />
        </div>
        <br />
        {[
          say({ webPage: makeWebPage({ ...article, photo: makePhoto([800, 800]) }) }),
          say({ webPage: makeWebPage({ ...article, title: undefined }) }),
          say({ text: { text: `www.example.org/fog ${TEXT}` } }),
        ].flatMap((message) => [
          <WebLink message={message} onMessageClick={ignore} />,
          <br />,
          <WebLink message={message} senderTitle="Ada Lovelace" onMessageClick={ignore} />,
          <br />,
        ])}
      </div>
    ),
    'Link previews': () => (
      <Bubbles
        messages={[
          say({ text, webPage: makeWebPage({ ...article, photo: makePhoto([1200, 630]) }) }),
          say({ text, webPage: makeWebPage({ ...article, photo: makePhoto([800, 800]) }) }, { isOutgoing: true }),
          say({
            text,
            webPage: makeWebPage({ siteName: 'Parlevox', title: 'Harbour News', type: 'parlevox_channel' }),
          }),
          say({ text, webPage: makeWebPage({ photo: makePhoto([1200, 630]) }) }),
          say({ text, webPage: makeWebPage({ ...article, video: makeVideo([1280, 720]) }) }, { isOutgoing: true }),
        ]}
      />
    ),
    // These replies carry their media or quote within replyInfo and name no message id, so nothing
    // has to be stored for them. The last quote has a line break and repeats the sentence to
    // become long.
    Answers: () => (
      <Bubbles
        messages={[
          answer({ type: 'message', replyMedia: { photo: makePhoto([400, 300]) } }),
          answer({
            type: 'message',
            isQuote: true,
            quoteText,
            replyFrom: { date: 0, isChannelPost: false, senderUserId: people.grace.id },
          }),
          answer(
            {
              type: 'message',
              isQuote: true,
              quoteText: { text: `${TEXT}\n${TEXT} ${TEXT} ${TEXT}` },
              replyFrom: { date: 0, isChannelPost: false, senderUserId: people.long.id },
            },
            { isOutgoing: true },
          ),
        ]}
      />
    ),
  },
} satisfies KitSection;
