/*
 * Renders the row for an event in a chat, either as plain text, as a gift card or as a suggested
 * profile photo. The prefix of the action's text and the presence of a suggested photo decide
 * which of these appear. All three share one element ref, through which the row is observed for
 * reading, pinning, scrolling and confetti. The hooks run before the early return for topic
 * creation, so their order is the same for every kind of row.
 */
import Vexel, {
  memo,
  useContextMenuTrigger,
  useIntersectionCallback,
  usePersistentRef,
  useStableCallback,
} from '../../../../../framework';
import { getActions, withGlobal } from '../../../../../global';
import { getMessageHtmlId, getMessageSuggestedProfilePhoto } from '../../../../../global/helpers';
import { selectChat } from '../../../../../global/selectors';
import type { GlobalState } from '../../../../../global/types';
import { joinClassNames } from '../../../../../shared/classNames';
import { CHAT_MAIN_THREAD_ID } from '../../../../../shared/constants';
import type { AppMessage, AppMessageAction } from '../../../../../shared/types';
import ActionMessageText from '../../../../common/formattedText/ActionMessageText';
import { preventMessageInputBlur } from '../../../../ui/helpers/preventMessageInputBlur';
import type { ActionMessageEntryProps } from '../../../messageList/entryProps';
import type { ListContext } from '../../../messageList/listContext';
import { listSeenMentions } from '../../../messageList/seenMentions';
import { useScrollToFocusedMessage } from '../../../messageList/useScrollToFocusedMessage';
import LazyContextMenu from '../../menu/LazyContextMenu';
import { type MessageFocus, selectMessageFocus } from '../../messageState';
import UnreadReactionMark from '../../reactions/UnreadReactionMark';
import { useAppearance } from '../../useAppearance';
import { useReportPinned } from '../../useReportPinned';
import ActionMessageGift from './ActionMessageGift';
import ActionMessageSuggestedAvatar from './ActionMessageSuggestedAvatar';
import './ActionMessage.scss';

type StateProps = MessageFocus & {
  /** The reactions aren't shown here, but count as unread until the user has seen this row. */
  hasUnreadReactions?: boolean;
};

/** A row between the messages that tells about an event in the chat. */
const ActionMessage = (props: ActionMessageEntryProps & StateProps) => {
  const { message, list, isJustAdded, isLastInList, isFocused, noFocusHighlight } = props;
  const ref = usePersistentRef<HTMLDivElement>();
  const action = message.content.action!;
  // The two prefixes exclude each other. A gift shows its sentence and the card, a gift code shows
  // the card alone, and a suggested photo receives the sentence as its children.
  const isGift = action.text.startsWith('ActionGift');
  const isGiftCode = action.text.startsWith('BoostingReceivedGift');
  const isSuggestedAvatar = Boolean(getMessageSuggestedProfilePhoto(message));

  const transitionClassNames = useAppearance(props.appearanceOrder, isJustAdded);
  // Registers the row without a callback of its own; the observer passed in by the list does the
  // work. The ref must therefore be attached in both returns below.
  useIntersectionCallback(ref, list.observeIntersectionForReading);
  useReportPinned(message.id, message.isPinned, list.onPinnedIntersectionChange);
  useScrollToFocusedMessage({ ...props, elementRef: ref, chatId: message.chatId });

  // Shows confetti when the user sees a gift for the first time.
  const isToCelebrateRef = usePersistentRef(isGift && !message.isOutgoing && isNewTo(list, message));
  // The flag is cleared before the request, so scrolling away and back doesn't start the confetti
  // again.
  useIntersectionCallback(ref, list.observeIntersectionForPlaying, ({ isIntersecting }) => {
    if (!isIntersecting || !isToCelebrateRef.current) return;
    isToCelebrateRef.current = false;
    getActions().requestConfetti();
  });

  // The menu is rendered as long as there is a position, while a separate flag opens and closes
  // it. This lets it stay in the page until its closing animation has ended.
  const menu = useContextMenuTrigger(ref);
  const { contextMenuPosition } = menu;
  // Both helpers need the same mouse event, and the element takes only one handler for it.
  const handleMouseDown = useStableCallback((event: MouseEvent) => {
    preventMessageInputBlur(event);
    menu.handleBeforeContextMenu(event);
  });

  // Both returns spread these attributes, so even an empty row carries its message id and its
  // mentions.
  const marks = {
    'data-message-id': message.id,
    'data-unread-mention-ids': listSeenMentions([message]),
    'data-is-pinned': message.isPinned || undefined,
  };
  // The topic's title is already shown above its messages, so the row is empty. It still has to be marked as read.
  if (list.threadId !== CHAT_MAIN_THREAD_ID && isTopicCreation(action)) return <div ref={ref} {...marks} />;

  // Built once and used in one of two places: in the row's own span, or inside the suggested
  // photo, which also repeats it in its dialog.
  const text = (
    <ActionMessageText
      message={message}
      observeIntersectionForLoading={list.observeIntersectionForLoading}
      observeIntersectionForPlaying={list.observeIntersectionForPlaying}
    />
  );

  return (
    <article
      ref={ref}
      id={getMessageHtmlId(message.id)}
      className={joinClassNames(
        'ActionMessage message-list-item',
        contextMenuPosition && 'has-menu-open',
        isFocused && !noFocusHighlight && 'focused',
        (isGift || isSuggestedAvatar) && 'centered-action',
        isLastInList && 'last-in-list',
        transitionClassNames,
      )}
      {...marks}
      // The row's own text is its label.
      aria-labelledby={getMessageHtmlId(message.id)}
      onMouseDown={handleMouseDown}
      onContextMenu={menu.handleContextMenu}
    >
      {!isSuggestedAvatar && !isGiftCode && (
        <span className="action-message-content" dir="auto">
          {text}
        </span>
      )}
      {(isGift || isGiftCode) && <ActionMessageGift message={message} isGiftCode={isGiftCode} />}
      {isSuggestedAvatar && <ActionMessageSuggestedAvatar message={message}>{text}</ActionMessageSuggestedAvatar>}
      {props.hasUnreadReactions && (
        <UnreadReactionMark messageId={message.id} observe={list.observeIntersectionForReading} />
      )}
      {contextMenuPosition && (
        <LazyContextMenu
          isOpen={menu.isContextMenuOpen}
          anchor={contextMenuPosition}
          message={message}
          threadId={list.threadId}
          messageListType="thread"
          onClose={menu.handleContextMenuClose}
          onCloseAnimationEnd={menu.handleContextMenuHide}
        />
      )}
    </article>
  );
};

/**
 * Without a first unread id, nothing counts as new. With a first unread id of 50, message 50 is
 * new and message 49 isn't. The id is read from the list's ref at the time of the call.
 */
function isNewTo({ memoFirstUnreadIdRef: { current: firstUnreadId } }: ListContext, { id }: AppMessage) {
  return firstUnreadId !== undefined && id >= firstUnreadId;
}

/**
 * Compares the whole text, unlike the gift checks, which accept any text with their prefix.
 */
function isTopicCreation({ text }: AppMessageAction) {
  return text === 'TopicWasCreatedAction';
}

function selectState(global: GlobalState, props: ActionMessageEntryProps): StateProps {
  // A chat without a list of unread reactions gives undefined, which renders no mark, just like
  // false.
  const { id, chatId } = props.message;
  return {
    ...selectMessageFocus(global, props),
    hasUnreadReactions: selectChat(global, chatId)?.unreadReactions?.includes(id),
  };
}

export default memo(withGlobal<ActionMessageEntryProps>(selectState)(ActionMessage));
