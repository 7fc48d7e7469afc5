/*
 * Turns a text and its entities into nodes for display. The text is first organized into a tree in
 * which plain strings and entities alternate with nested content. `renderParts` walks this tree:
 * strings go through the text filters, entities become elements, and their content comes back to
 * `renderParts`. One options object is passed down unchanged, so a choice made for the whole text
 * holds at each depth. The handlers of commands and hashtags read the global state when they are
 * pressed, not when the text is rendered.
 */
import { translate } from '../../../app/localization';
import Vexel, { type ObserveFn, type Ref, type VexelNode } from '../../../framework';
import { getActions, getGlobal } from '../../../global';
import { selectCurrentMessageList, selectIsChatOpen, selectIsStoryViewerOpen } from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import { ApiMessageEntityTypes } from '../../../shared/constants';
import { EMOJI_REGEX } from '../../../shared/emoji/emojiRegex.generated';
import type { NoneToVoid } from '../../../shared/schedulers';
import type { AppFormattedText, AppMessageEntity } from '../../../shared/types';
import { type OrganizedEntity, type OrganizedText, organizeEntities } from '../../../text/organizeEntities';
import CustomEmojiView from '../customEmoji/CustomEmojiView';
import { copyText } from '../helpers/copyText';
import { makeWordsPressable } from '../helpers/makePressable';
import { renderText, type TextFilter } from '../helpers/renderText';
import { checkSlowMode } from '../helpers/sendPicked';
import CodeBlock from './CodeBlock';
import MentionLink from './MentionLink';
import { renderContactLink } from './renderContactLink';
import SafeLink from './SafeLink';
import Spoiler from './Spoiler';
import './formattedText.scss';

type TextRenderOptions = {
  /** The searched words, which are marked in the text. */
  highlight?: string;
  /**
   * Marked like `highlight`, but with the look of a quote. It's searched after `highlight` and in
   * each plain part separately, so a quote that crosses the border of an entity isn't marked.
   */
  focusedQuote?: string;
  /** In px. */
  emojiSize?: number;
  /** The chat of the text. Hashtags and commands of the text are used in this chat. */
  chatId?: string;
  /** All spoilers of a container open together. */
  containerId?: string;
  /** The text is a summary in a single line, in which only spoilers and custom emoji keep their look. */
  isSimple?: boolean;
  /** The text can't be copied. */
  isProtected?: boolean;
  /**
   * Keeps the line breaks as characters instead of `<br />`. `isSimple` does the same.
   */
  noLineBreaks?: boolean;
  /**
   * Only custom emoji use this one, while spoilers also get the observer for playing.
   */
  observeIntersectionForLoading?: ObserveFn;
  observeIntersectionForPlaying?: ObserveFn;
  withTranslucentThumbs?: boolean;
  sharedCanvasRef?: Ref<HTMLCanvasElement | undefined>;
  sharedCanvasHqRef?: Ref<HTMLCanvasElement | undefined>;
  /** A new value creates the custom emoji again. */
  cacheBuster?: string;
  forcePlayback?: boolean;
  /**
   * `renderTextWithEntities` replaces this with the result of its own count, so a value has an
   * effect only in direct calls of `renderMessagePart`.
   */
  areEmojiText?: boolean;
  onSpoilersOpen?: () => void;
};

/**
 * In px, inclusive: 64 still uses the filter "emoji", and 65 uses "hq_emoji" with its larger
 * images.
 */
const MAX_SMALL_EMOJI_SIZE = 64;
/** With more emoji, all of them stay text. A chat full of such messages would otherwise block the page for seconds. */
const MAX_EMOJI_PICTURES = 300;
/**
 * The entities that need nothing but a tag around their content. `renderEntity` looks them up
 * without a fallback, so its shared case has to list the same types.
 */
const SIMPLE_TAGS = {
  [ApiMessageEntityTypes.Bold]: 'strong',
  [ApiMessageEntityTypes.Italic]: 'em',
  [ApiMessageEntityTypes.Underline]: 'ins',
  [ApiMessageEntityTypes.Strike]: 'del',
} as const;

export function renderTextWithEntities({
  text,
  entities,
  ...options
}: AppFormattedText & TextRenderOptions): VexelNode[] {
  // The cheap comparison comes first: a text of up to 300 characters can't have more than 300
  // emoji, so the regex is skipped. The count covers the whole text, because the parts would each
  // stay below the limit when, for example, 200 emoji are bold and 200 are not.
  const areEmojiText = text.length > MAX_EMOJI_PICTURES && countEmoji(text) > MAX_EMOJI_PICTURES;
  // Filtering before the text is organized makes bold or linked words part of the plain strings
  // around them, so no elements are created for them.
  const shownEntities = options.isSimple ? entities?.filter(isDrawnEntity) : entities;
  return renderParts(organizeEntities({ text, entities: shownEntities }), { ...options, areEmojiText });
}

/** Whether the entity can't be shown as plain text. */
export function isDrawnEntity({ type }: AppMessageEntity) {
  // A spoiler as plain text would show what it hides, and a custom emoji is found by its
  // `documentId`, which the text doesn't contain.
  return type === ApiMessageEntityTypes.Spoiler || type === ApiMessageEntityTypes.CustomEmoji;
}

function countEmoji(text: string) {
  // `match` lists all matches only for a regex with the global flag. It returns null if there are
  // none.
  return text.match(EMOJI_REGEX)?.length ?? 0;
}

function renderParts(parts: OrganizedText[], options: TextRenderOptions): VexelNode[] {
  // The result for an entity is wrapped because it can be an array itself, which then stays a
  // single node.
  return parts.flatMap((part) =>
    typeof part === 'string' ? renderMessagePart(part, options) : [renderEntity(part, options)],
  );
}

/** Renders a part of the text that has no entities. */
export function renderMessagePart(text: string, options: TextRenderOptions): VexelNode[] {
  const { highlight, focusedQuote, emojiSize = 0, isSimple, noLineBreaks, areEmojiText } = options;
  // The order matters, as each filter only gets the strings that are left. Line breaks are cut
  // before the search, which marks one match per string: with the highlight "ab", both lines of
  // "ab\nab" are marked.
  const filters: TextFilter[] = [];
  if (!areEmojiText) filters.push(emojiSize > MAX_SMALL_EMOJI_SIZE ? 'hq_emoji' : 'emoji');
  if (!isSimple && !noLineBreaks) filters.push('br');
  if (highlight) filters.push('highlight');
  if (focusedQuote) filters.push('quote');
  return renderText(text, filters, { highlight, quote: focusedQuote });
}

function renderEntity(part: OrganizedEntity, options: TextRenderOptions): VexelNode {
  const { entity, text } = part;
  const { type } = entity;
  const { isSimple, isProtected } = options;
  // These types have components that only need the text.
  if (type === ApiMessageEntityTypes.CustomEmoji) return renderCustomEmoji(entity, options);
  if (type === ApiMessageEntityTypes.Pre) {
    return <CodeBlock text={text} language={entity.language} noCopy={isProtected} />;
  }

  // This comes after the types above, whose nested entities would be rendered for nothing.
  const content = renderParts(part.content, options);
  switch (type) {
    // In a summary, the spoiler gets no container and so isn't tied to the other spoilers of the
    // message.
    case ApiMessageEntityTypes.Spoiler:
      return (
        <Spoiler
          containerId={isSimple ? undefined : options.containerId}
          observeIntersection={options.observeIntersectionForPlaying}
          onOpen={options.onSpoilersOpen}
        >
          {content}
        </Spoiler>
      );
    case ApiMessageEntityTypes.Bold:
    case ApiMessageEntityTypes.Italic:
    case ApiMessageEntityTypes.Underline:
    case ApiMessageEntityTypes.Strike: {
      const Tag = SIMPLE_TAGS[type];
      return <Tag data-entity-type={type}>{content}</Tag>;
    }
    case ApiMessageEntityTypes.Blockquote:
      return (
        <span className="text-entity-blockquote-wrapper">
          <blockquote data-entity-type={type}>{content}</blockquote>
        </span>
      );
    case ApiMessageEntityTypes.Code:
      return renderCode(text, content, isProtected);
    case ApiMessageEntityTypes.Email:
      return renderContactLink(type, `mailto:${text}`, content);
    case ApiMessageEntityTypes.Phone:
      return renderContactLink(type, `tel:${text}`, content);
    case ApiMessageEntityTypes.BotCommand:
      return renderActionLink(type, content, () => sendCommand(text, options.chatId));
    case ApiMessageEntityTypes.Hashtag:
    case ApiMessageEntityTypes.Cashtag:
      return renderActionLink(type, content, () => searchInChat(text, options.chatId));
    // The text itself is the user name here. With `MentionName` it can be any name, so the user is
    // found by id.
    case ApiMessageEntityTypes.Mention:
      return <MentionLink username={text}>{content}</MentionLink>;
    case ApiMessageEntityTypes.MentionName:
      return <MentionLink userId={entity.userId}>{content}</MentionLink>;
    case ApiMessageEntityTypes.Url:
      return (
        <SafeLink url={text} text={text}>
          {content}
        </SafeLink>
      );
    // The shown text can differ from the address, so `SafeLink` gets both. An entity with an empty
    // address links to its text.
    case ApiMessageEntityTypes.TextUrl:
      return (
        <SafeLink url={entity.url || text} text={text}>
          {content}
        </SafeLink>
      );
    // Types without a case lose their look but not their text.
    default:
      return content;
  }
}

function renderActionLink(type: string, content: VexelNode[], onPress: NoneToVoid) {
  return (
    <a className="text-entity-link" dir="auto" data-entity-type={type} {...makeWordsPressable(onPress)}>
      {content}
    </a>
  );
}

/**
 * Opens the chat of the text, unless it's already visible. A story can cover it, and search results can come from
 * another chat.
 */
function bringToFront(chatId?: string) {
  const global = getGlobal();
  const isInFront = selectIsChatOpen(global, chatId) && !selectIsStoryViewerOpen(global);
  // Without a chat id, nothing is opened, and the caller's action applies to the current chat.
  if (chatId && !isInFront) getActions().openChat({ id: chatId });
}

function searchInChat(query: string, chatId?: string) {
  bringToFront(chatId);
  // Neither action is told the chat, so it has to be in front by now. The query has to be set
  // before the search, which is called without it.
  getActions().setLocalTextSearchQuery({ query });
  getActions().searchTextMessagesLocal();
}

function sendCommand(command: string, writtenInId?: string) {
  bringToFront(writtenInId);
  // Read only after `bringToFront`, because that can change the current chat. Slow mode is checked
  // for the chat that is current now, and without one nothing is sent.
  const { chatId } = selectCurrentMessageList(getGlobal()) ?? {};
  if (chatId && checkSlowMode(chatId)) getActions().sendBotCommand({ command });
}

/**
 * Copies the text of the whole entity, since `content` consists of nodes. For protected text,
 * `makeWordsPressable` returns undefined, and spreading that adds no props, so the element is no
 * button.
 */
function renderCode(text: string, content: VexelNode[], isProtected?: boolean) {
  return (
    <code
      {...makeWordsPressable(isProtected ? undefined : () => copyText(text, translate('TextCopied')))}
      className={joinClassNames('text-entity-code', !isProtected && 'clickable')}
      data-entity-type={ApiMessageEntityTypes.Code}
    >
      {content}
    </code>
  );
}

function renderCustomEmoji(
  { documentId, offset }: { documentId: string; offset: number },
  {
    emojiSize,
    observeIntersectionForLoading,
    observeIntersectionForPlaying,
    withTranslucentThumbs,
    sharedCanvasRef,
    sharedCanvasHqRef,
    cacheBuster,
    forcePlayback,
  }: TextRenderOptions,
) {
  // With a `cacheBuster`, the key also has the offset, because the same emoji can occur several
  // times in a text: "x" at offset 5 gives "x-5". Without a size, the grid fix is on.
  return (
    <CustomEmojiView
      key={cacheBuster && `${cacheBuster}-${offset}`}
      documentId={documentId}
      size={emojiSize}
      withSharedAnimation
      sharedCanvasRef={sharedCanvasRef}
      sharedCanvasHqRef={sharedCanvasHqRef}
      withGridFix={!emojiSize}
      observeIntersectionForLoading={observeIntersectionForLoading}
      observeIntersectionForPlaying={observeIntersectionForPlaying}
      withTranslucentThumb={withTranslucentThumbs}
      forceAlways={forcePlayback}
    />
  );
}
