/*
 * Draws whole conversations, with one person, in a group and in a channel, from short lists of
 * message fields. Conversation turns the fields into full messages, writes them to the global
 * state, and only then reads the chat back for the list context and renders the rows. Position
 * within a group decides which row shows a name or an avatar, while service messages go to
 * ActionMessage. The small helpers below it build text, entities, senders and pictures that the
 * examples spread into those fields.
 */
import ActionMessage from '../../../../src/components/middle/message/content/action/ActionMessage';
import Message from '../../../../src/components/middle/message/Message';
import { isServiceRow } from '../../../../src/components/middle/messageList/groupMessages';
import { selectListChat } from '../../../../src/components/middle/messageList/listContext';
import Vexel from '../../../../src/framework';
import { getGlobal, setGlobal } from '../../../../src/global';
import { addChatMessagesById } from '../../../../src/global/reducers';
import type { AppFormattedText, AppMessage, AppMessageEntity } from '../../../../src/shared/types';
import { makeListContext } from '../../../listContext';
import { makeMessage } from '../../../makers';
import { people } from '../people';
import type { KitSection } from '../section';

/**
 * One run of messages by the same sender. Nothing checks this, and a mixed group would show the
 * name of its first sender and the avatar of its last.
 */
type Group = Partial<AppMessage>[];

/** Shows groups of messages, each by one sender, as in an open chat. */
const Conversation = ({
  chatId,
  groups,
  isPinnedList,
}: {
  chatId: string;
  groups: Group[];
  /**
   * Left out, the list counts as an ordinary thread.
   */
  isPinnedList?: boolean;
}) => {
  // Group and channel ids begin with a minus sign and ids of people do not, so the chat's kind can
  // be told from the id alone.
  const isPrivate = !chatId.startsWith('-');
  // Recognises just the one channel of the sample people; another channel's id would be treated as
  // a group and get names and avatars.
  const isChannel = chatId === people.channel.id;
  // Starts afresh on every render, so drawing again writes the same ids instead of piling up
  // messages. For the same reason each example has a chat of its own: two in one chat would both
  // use the ids from 1 up.
  let id = 0;
  const built = groups.map((group) =>
    group.map((fields) => {
      id++;
      // Messages lie a minute apart: the first gets 1_700_000_060, the second 1_700_000_120.
      // Sender '1' is the user, which makes a message outgoing. The fields are spread last and can
      // override any of these values.
      return makeMessage({ id, chatId, date: 1_700_000_000 + id * 60, isOutgoing: fields.senderId === '1', ...fields });
    }),
  );
  const messages = built.flat();
  // All groups are stored before any row is drawn, so a message may point to a later one. In the
  // channel example the pinned-message notice replies to id 5, which is the post in the fifth and
  // last group.
  setGlobal(
    addChatMessagesById(getGlobal(), chatId, Object.fromEntries(messages.map((message) => [message.id, message]))),
  );

  // Built after the messages are stored, so the chat is selected from the updated state. These
  // props are the same for service rows and ordinary messages.
  const common = {
    list: makeListContext({
      ...selectListChat(getGlobal(), chatId),
      messageListType: isPinnedList ? 'pinned' : 'thread',
      noAvatars: isPrivate || isChannel,
    }),
    appearanceOrder: 0,
    isJustAdded: false,
    isLastInList: false,
  };

  // In a group chat an incoming run shows the sender's name on its first message and the avatar on
  // its last; a single message has both. Private chats, the channel and outgoing messages show
  // neither.
  return (
    <div className="chat-background conversation">
      {built.map((group) =>
        group.map((message, index) =>
          isServiceRow(message) ? (
            <ActionMessage {...common} message={message} />
          ) : (
            <Message
              {...common}
              message={message}
              withAvatar={!isPrivate && !isChannel && !message.isOutgoing && index === group.length - 1}
              withSenderName={!isPrivate && !isChannel && !message.isOutgoing && index === 0}
              isFirstInGroup={index === 0}
              isLastInGroup={index === group.length - 1}
              isFirstInDocumentGroup={false}
              isLastInDocumentGroup={false}
            />
          ),
        ),
      )}
    </div>
  );
};

/**
 * Returns the content wrapped in an object, ready to be spread next to a sender. A content
 * property written after it would replace the text altogether, not add to it.
 */
const text = (value: string, ...entities: AppMessageEntity[]): { content: { text: AppFormattedText } } => ({
  content: { text: { text: value, entities } },
});

const LONG_TEXT =
  'The Analytical Engine has no pretensions whatever to originate anything. It can do whatever we know how to order it to perform.';
/**
 * Has no space or hyphen, so a bubble finds no ordinary place to break the line. It also serves as
 * a file name.
 */
const LONG_WORD = 'Donaudampfschifffahrtselektrizitätenhauptbetriebswerkbauunterbeamtengesellschaft';

/**
 * Marks the first occurrence of the address: in wordWithLink that is offset 8 and length 11. The
 * address must occur in the text, or the offset becomes -1.
 */
const link = (value: string, url: string) =>
  ({ type: 'MessageEntityUrl', offset: value.indexOf(url), length: url.length }) as AppMessageEntity;

/**
 * The length is 2 because offsets count UTF-16 units and the emoji used here is a surrogate pair.
 * That is why the second of two neighbours starts at offset 2.
 */
const drawnEmoji = (offset: number) =>
  ({ type: 'MessageEntityCustomEmoji', documentId: '500', offset, length: 2 }) as AppMessageEntity;

/**
 * The id must stay '1', as Conversation compares with it to mark messages as outgoing.
 */
const own = { senderId: '1' };
const ada = { senderId: '2' };

/**
 * Kept in a constant because the text and the link's offset must come from the same string. The
 * backticks remain plain characters, since no entity covers them.
 */
const wordWithLink = 'Look at example.org and tell me `what` you think';

/**
 * With preserveAspectRatio set to none, the drawing fills whatever box it is given, so one picture
 * serves photos of all proportions.
 */
const landscape =
  '<svg xmlns="http://www.w3.org/2000/svg" width="160" height="100" viewBox="0 0 160 100" preserveAspectRatio="none"><rect width="160" height="100" fill="#8cc4e8"/>' +
  '<circle cx="124" cy="26" r="10" fill="#ffe08a"/><path d="M0 70l40-36 34 30 26-18 60 46v8H0z" fill="#4b7f62"/>' +
  '<path d="M0 84c40-12 90 10 160-6v22H0z" fill="#2f5942"/></svg>';

const photo = (width: number, height: number) => {
  // The colours contain number signs, which would cut the URL off as a fragment if they were not
  // encoded.
  const blobUrl = `data:image/svg+xml,${encodeURIComponent(landscape)}`;
  // Width and height change only the declared size. The id, the drawing and the 40 by 25 thumbnail
  // are the same for every photo.
  return {
    id: '1',
    sizes: [{ type: 'x', width, height }],
    thumbnail: { dataUri: blobUrl, width: 40, height: 25 },
    blobUrl,
  };
};

/**
 * The emoji counts are written by hand and mean visible emoji, not characters: the string with the
 * face, the astronaut and the flag has 11 UTF-16 units but counts as 3. Anyone who changes such a
 * text must change its count too.
 */
export default {
  title: 'Messages',
  examples: {
    'With one person': () => (
      <Conversation
        chatId="2"
        groups={[
          [
            { ...ada, ...text('Hi') },
            { ...ada, ...text('Are you there?') },
            { ...ada, ...text(LONG_TEXT) },
          ],
          [
            { ...own, ...text('Yes') },
            { ...own, ...text(LONG_TEXT), isEdited: true },
            { ...own, ...text(wordWithLink, link(wordWithLink, 'example.org')) },
          ],
          [{ ...ada, ...text(LONG_WORD) }],
          [{ ...own, ...text(LONG_WORD), sendingState: 'messageSendingStatePending' }],
          [{ ...own, ...text('😀'), emojiOnlyCount: 1 }],
          [{ ...ada, ...text('😀👩‍🚀🇩🇪'), emojiOnlyCount: 3 }],
          [{ ...own, ...text('🙂', drawnEmoji(0)), emojiOnlyCount: 1 }],
          [{ ...ada, ...text('🙂🙂', drawnEmoji(0), drawnEmoji(2)), emojiOnlyCount: 2 }],
          [{ ...own, ...text('مرحبا كيف حالك اليوم؟'), sendingState: 'messageSendingStateFailed' }],
          [{ ...ada, ...text('مرحبا') }],
        ]}
      />
    ),
    'In a group': () => (
      <Conversation
        chatId={people.group.id}
        groups={[
          [
            { ...ada, ...text('Who brings the cake?') },
            { ...ada, ...text('It is your turn, I think.') },
          ],
          [{ senderId: '3', ...text('Me!') }],
          [{ senderId: '7', ...text('A short one') }],
          [{ senderId: '8', ...text('مرحبا') }],
          [{ ...own, ...text('Perfect') }],
          [{ senderId: '9', ...text('Rain at noon'), viaBotId: '9' }],
          [
            {
              senderId: '3',
              ...text(LONG_TEXT),
              forwardInfo: { date: 0, isChannelPost: false, senderUserId: '7' },
            },
          ],
          [{ ...own, ...text('See here'), forwardInfo: { date: 0, isChannelPost: false, hiddenUserName: 'Nobody' } }],
          [
            {
              senderId: '4',
              ...text('News'),
              forwardInfo: {
                date: 0,
                isChannelPost: true,
                fromChatId: people.channel.id,
                channelPostId: 3,
                fromMessageId: 3,
              },
            },
          ],
        ]}
      />
    ),
    // Covers a photo alone, two in one run, a narrow one above a long text, a very tall one, a
    // spoiler, and forwards with and without a caption. The spoiler flag is added by spreading, as
    // the helper takes only a size.
    Pictures: () => (
      <Conversation
        chatId="3"
        groups={[
          [{ ...ada, content: { photo: photo(800, 500) } }],
          [
            { ...own, content: { photo: photo(800, 500) } },
            { ...own, content: { photo: photo(1280, 720), text: { text: 'With a word below it' } } },
          ],
          [{ ...ada, content: { photo: photo(120, 200), text: { text: LONG_TEXT } } }],
          [{ ...own, content: { photo: photo(600, 1400) } }],
          [{ ...ada, content: { photo: { ...photo(800, 500), isSpoiler: true } } }],
          [
            {
              ...ada,
              content: { photo: photo(800, 500) },
              forwardInfo: { date: 0, isChannelPost: false, senderUserId: '7' },
            },
          ],
          [
            {
              ...own,
              content: { photo: photo(800, 500), text: { text: 'Forwarded with a text' } },
              forwardInfo: { date: 0, isChannelPost: false, senderUserId: '3' },
            },
          ],
        ]}
      />
    ),
    'Told in words': () => (
      <Conversation
        chatId="4"
        groups={[
          [
            {
              ...ada,
              content: {
                document: { id: '1', size: 1, mimeType: 'text/plain', fileName: `${LONG_WORD}.txt` },
                text: { text: LONG_TEXT },
              },
            },
          ],
          [{ ...own, content: { contact: { firstName: 'Ada', lastName: '', phoneNumber: '1', userId: '2' } } }],
          [{ ...ada, content: { voice: { id: '1', duration: 3 } } }],
          [{ ...own, content: {} }],
          [
            {
              ...ada,
              content: {
                action: {
                  text: 'CallMessageIncomingMissed',
                  type: 'other',
                  phoneCall: { isOutgoing: false },
                },
              },
            },
          ],
        ]}
      />
    ),
    'From the service': () => (
      <Conversation
        chatId={people.channel.id}
        groups={[
          [
            {
              ...ada,
              content: {
                action: {
                  text: 'Chat.Service.Group.UpdatedPinnedMessage1',
                  type: 'other',
                  translationValues: ['%action_origin%', '%message%'],
                },
              },
              replyInfo: { type: 'message', replyToMsgId: 5 },
            },
          ],
          [
            {
              senderId: '7',
              content: {
                action: {
                  text: 'ActionGiftInbound',
                  type: 'other',
                  months: 3,
                  amount: 999,
                  currency: 'EUR',
                  translationValues: ['%action_origin%', '%gift_payment_amount%'],
                },
              },
            },
          ],
          [
            {
              ...ada,
              content: {
                action: {
                  text: 'BoostingReceivedGiftNoName',
                  type: 'other',
                  months: 12,
                  targetChatId: people.channel.id,
                },
              },
            },
          ],
          [{ ...ada, content: { action: { text: 'Hi', type: 'suggestProfilePhoto', photo: people.ada.photos![0] } } }],
          [{ ...ada, ...text('A post of a channel'), viewsCount: 1500, postAuthorTitle: 'Grace Hopper' }],
        ]}
      />
    ),
  },
} satisfies KitSection;
