/*
 * Builds the menu for one message or album and keeps the dialogs that its items lead to. The
 * selector at the bottom turns global state into rights, getMessageMenuItems turns those rights
 * into items, and an item either acts and leaves or calls openDialog. A chosen dialog hides the
 * menu while isOpen stays true, so the parent must keep this component mounted until
 * onCloseAnimationEnd. Effects fetch readers, reactors and the chat's full info, and the items are
 * worked out again on each render.
 */
import { lateComponent } from '../../../../app/lateComponent';
import Vexel, {
  memo,
  useDeferredEffect,
  useOpenCloseTransition,
  usePersistentRef,
  useState,
  useTranslateFunction,
} from '../../../../framework';
import { getActions, withGlobal } from '../../../../global';
import { getAlbumItemHtmlId, isMessageLocal } from '../../../../global/helpers';
import {
  selectAllowedMessageActions,
  selectCanTranslateMessage,
  selectChatFullInfo,
  selectIsDownloading,
  selectIsMessageProtected,
  selectMessageLink,
  selectReactedMessage,
  selectRequestedChatTranslationLanguage,
  selectTranslatedText,
  selectUserWasOnline,
} from '../../../../global/selectors';
import type { GlobalState, MessageListType } from '../../../../global/types';
import { isUserId } from '../../../../shared/peerIds';
import type { AppMessage, AppReaction, AppThreadInfo } from '../../../../shared/types';
import ReactionSelector from '../../../common/reactions/ReactionSelector';
import { useScheduleCalendar } from '../../../modals/calendar/useScheduleCalendar';
import ConfirmPrompt from '../../../ui/dialogs/ConfirmPrompt';
import DeleteMessageModal from '../../dialogs/DeleteMessageModal';
import PinMessageModal from '../../dialogs/PinMessageModal';
import type { MessageAlbum } from '../../messageList/groupMessages';
import { hasMarkedMessageText } from './copyMenuItems';
import EmojiSetsMenuItem from './EmojiSetsMenuItem';
import MessageContextMenu from './MessageContextMenu';
import { selectCanReact, selectCanShowReactors, selectCanShowSeenBy } from './messageAudience';
import { getMessageMenuItems, type MenuOptions, type MessageDialog, type MessageRights } from './messageMenuItems';
import { getSelectedQuote } from './selectedQuote';

/**
 * Unlike the other dialogs here, this one isn't imported statically but comes through
 * lateComponent from the 'report' bundle.
 */
const ReportModal = lateComponent('report', 'ReportModal');

export type ContextMenuProps = {
  isOpen: boolean;
  /** The position in the window at which the menu opens. */
  anchor: { x: number; y: number };
  message: AppMessage;
  album?: MessageAlbum;
  /**
   * Both the allowed actions and the link to the message are worked out for this thread.
   */
  threadId: number;
  messageListType: MessageListType;
  /** The URL of the link on which the menu was opened. */
  targetHref?: string;
  /** The id of the media element on which the menu was opened. */
  targetMediaId?: string;
  repliesThreadInfo?: AppThreadInfo;
  /**
   * Leaves the count of replies out of the menu options even if repliesThreadInfo has one.
   */
  noReplies?: boolean;
  /** The language of the text, if it's known. */
  detectedLanguage?: string;
  /**
   * Asks the parent to set isOpen to false. onCloseAnimationEnd follows once the closing
   * transition is over.
   */
  onClose: () => void;
  onCloseAnimationEnd: () => void;
};

/**
 * The first two parts are passed on to getMessageMenuItems. The three flags below are used only by
 * this component, for the calendar, the reaction selector and the loading of the chat.
 */
type StateProps = MessageRights &
  Pick<MenuOptions, 'reactedMessage' | 'isDownloading' | 'messageLink'> & {
    canScheduleUntilOnline: boolean;
    canReact: boolean;
    isFullInfoMissing: boolean;
  };

/** The menu of a message, with the dialogs that some of its items open. */
const ContextMenuContainer = ({
  isOpen,
  anchor,
  message,
  album,
  messageListType,
  targetHref,
  targetMediaId,
  repliesThreadInfo,
  noReplies,
  onClose,
  onCloseAnimationEnd,
  reactedMessage,
  isDownloading,
  messageLink,
  canScheduleUntilOnline,
  canReact,
  isFullInfoMissing,
  ...rights
}: ContextMenuProps & StateProps) => {
  const translate = useTranslateFunction();
  // Nothing sets this back to undefined, so closing a dialog ends the whole menu instead of
  // returning to the items.
  const [dialog, setDialog] = useState<MessageDialog>();
  // The calendar opens at the message's present date. Cancelling it closes everything, because the
  // menu is already hidden by then.
  const [askForTime, calendar] = useScheduleCalendar(canScheduleUntilOnline, {
    openAt: message.date,
    onCancel: onClose,
  });
  // The end of closing is tracked here and not passed to MessageContextMenu, since that menu also
  // closes when a dialog takes its place. Reported from there, a press on an item that opens a
  // dialog would count as the end while the dialog is still open.
  useOpenCloseTransition(isOpen, onCloseAnimationEnd);

  // Keeps the selected text, since a press on an item may clear the selection.
  const markedRef = usePersistentRef<Pick<MenuOptions, 'quote' | 'hasMarkedText'>>();
  // Filled on the first render only. Later renders, such as those after readers have loaded, reuse
  // the stored values even if the selection is gone by then.
  markedRef.current ??= { quote: getSelectedQuote(message), hasMarkedText: hasMarkedMessageText() };

  const messages = album?.messages ?? [message];
  // The pictured message is the album item under the pointer. For an album with ids 11, 12 and 13,
  // a menu opened on the element of 12 gets message 12, and with no matching element it falls back
  // to the message itself.
  const items = getMessageMenuItems(translate, rights, {
    ...markedRef.current,
    message,
    messages,
    reactedMessage,
    picturedMessage: messages.find(({ id }) => getAlbumItemHtmlId(id) === targetMediaId) ?? message,
    messageLink,
    targetHref,
    repliesCount: noReplies ? undefined : repliesThreadInfo?.messagesCount,
    isDownloading,
    leave: onClose,
    openDialog,
  });

  const { canShowSeenBy, canShowReactors } = rights;
  // Readers are requested for the message itself, but reactors, in the next effect, for
  // reactedMessage, which can have another id. Each request is repeated only when its right or one
  // of its ids changes.
  useDeferredEffect(() => {
    if (canShowSeenBy) getActions().loadSeenBy({ chatId: message.chatId, messageId: message.id });
  }, [canShowSeenBy, message.chatId, message.id]);
  useDeferredEffect(() => {
    if (canShowReactors) getActions().loadReactors({ chatId: message.chatId, messageId: reactedMessage.id });
  }, [canShowReactors, message.chatId, reactedMessage.id]);
  // The menu offers the reactions that the chat allows, which are part of its full info.
  useDeferredEffect(() => {
    if (isFullInfoMissing) getActions().loadFullChat({ chatId: message.chatId });
  }, [isFullInfoMissing, message.chatId]);

  // This can happen if no right yields an item. The parent is told in an effect, after the render,
  // and the early return below has to stay under the hooks so that each render calls the same
  // ones.
  const isEmpty = !items.length;
  useDeferredEffect(() => {
    if (isEmpty) onClose();
  }, [isEmpty]);
  if (isEmpty) return undefined;

  const { id: messageId, chatId } = message;

  function toggleReaction(reaction: AppReaction) {
    onClose();
    getActions().toggleReaction({ chatId, messageId, reaction, shouldAddToRecent: true });
  }

  function showAllReactions(position: { x: number; y: number }) {
    onClose();
    getActions().openMessageReactionPicker({ chatId, messageId: reactedMessage.id, position });
  }

  // Used above its declaration, which works because function declarations are hoisted.
  // 'reschedule' has no modal in the markup below: setting it only hides the menu, and askForTime
  // brings up the calendar, which hands the chosen time to reschedule.
  function openDialog(next: MessageDialog) {
    setDialog(next);
    if (next === 'reschedule') askForTime(reschedule);
  }

  // All messages of an album move together: three photos give three calls with the same
  // scheduledAt.
  function reschedule(scheduledAt: number) {
    onClose();
    for (const { id } of messages) getActions().rescheduleMessage({ chatId, messageId: id, scheduledAt });
  }

  // Runs only after the user has agreed in the ConfirmPrompt, not on the press of the menu item.
  function closePoll() {
    onClose();
    getActions().closePoll({ chatId, messageId });
  }

  // The dialogs are siblings of the menu, not its children, so they can be open while it is
  // hidden. Each compares its own name with the dialog state, so at most one of them is open.
  return (
    <>
      <MessageContextMenu
        isOpen={isOpen && !dialog}
        anchor={anchor}
        items={items}
        footer={<EmojiSetsMenuItem message={message} onClose={onClose} />}
        onClose={onClose}
      >
        {canReact && (
          <ReactionSelector message={reactedMessage} onToggleReaction={toggleReaction} onShowMore={showAllReactions} />
        )}
      </MessageContextMenu>
      {calendar}
      <PinMessageModal isOpen={isOpen && dialog === 'pin'} messageId={messageId} chatId={chatId} onClose={onClose} />
      <ConfirmPrompt
        isOpen={isOpen && dialog === 'closePoll'}
        text={translate('lng_polls_stop_warning')}
        confirmLabel={translate('lng_polls_stop_sure')}
        confirmHandler={closePoll}
        onClose={onClose}
      />
      <ReportModal isOpen={isOpen && dialog === 'report'} messageIds={messages.map(({ id }) => id)} onClose={onClose} />
      <DeleteMessageModal
        isOpen={isOpen && dialog === 'delete'}
        isSchedule={messageListType === 'scheduled'}
        message={message}
        album={album}
        onClose={onClose}
      />
    </>
  );
};

/**
 * Combines what the message allows with the kind of list it's shown in. A scheduled list withholds
 * actions such as pinning, forwarding and reacting, while deleting and selecting stay as allowed.
 */
export default memo(
  withGlobal<ContextMenuProps>((global, props): StateProps => {
    const { message, album, threadId, messageListType } = props;
    const allowed = selectAllowedMessageActions(global, message, threadId);
    const isProtected = selectIsMessageProtected(global, message);
    const isInThread = messageListType === 'thread';
    const reactedMessage = selectReactedMessage(global, message);
    const isScheduled = messageListType === 'scheduled';

    // For a scheduled list the spread below gets false and adds nothing, so the translation rights
    // stay undefined. Full info counts as missing only for chats whose id isn't a user's, so
    // private chats don't trigger that request.
    return {
      reactedMessage,
      // A message that the server doesn't know yet can't be rescheduled or sent at once.
      isScheduled: isScheduled && !isMessageLocal(message),
      canReply: isInThread && allowed.canReply,
      canEdit: messageListType !== 'pinned' && allowed.canEdit,
      ...(!isScheduled && selectTranslationRights(global, props)),
      canCopyContent: !isProtected && allowed.canCopy,
      canFaveSticker: !isScheduled && allowed.canFaveSticker,
      canUnfaveSticker: !isScheduled && allowed.canUnfaveSticker,
      canSaveGif: !isProtected && allowed.canSaveGif,
      canPin: !isScheduled && allowed.canPin,
      canUnpin: !isScheduled && allowed.canUnpin,
      canRevote: allowed.canRevote,
      canClosePoll: !isScheduled && allowed.canClosePoll,
      canDownload: !isProtected && allowed.canDownload,
      canForward: !isScheduled && allowed.canForward,
      canSelect: allowed.canSelect,
      canShowSeenBy: !isScheduled && selectCanShowSeenBy(global, message),
      canShowReactors: !isScheduled && selectCanShowReactors(global, reactedMessage),
      canReact: !isScheduled && selectCanReact(global, message),
      isFullInfoMissing: !isUserId(message.chatId) && !selectChatFullInfo(global, message.chatId),
      canReport: !isScheduled && allowed.canReport,
      canDelete: allowed.canDelete,
      canScheduleUntilOnline: selectUserWasOnline(global, message.chatId),
      isDownloading: (album?.messages ?? [message]).some((current) => selectIsDownloading(global, current)),
      messageLink:
        !isScheduled && allowed.canCopyLink
          ? selectMessageLink(global, message.chatId, threadId, message.id)
          : undefined,
    };
  })(ContextMenuContainer),
);

/**
 * There are three cases. An untranslated message may offer canTranslate, one translated on its own
 * offers canShowOriginal and canSelectLanguage, and one translated as part of its chat offers none
 * of the three.
 */
function selectTranslationRights(
  global: GlobalState,
  { message, detectedLanguage }: ContextMenuProps,
): Pick<MessageRights, 'canTranslate' | 'canShowOriginal' | 'canSelectLanguage'> {
  const isTranslated = Boolean(selectTranslatedText(global, message));
  // A language requested for the whole chat rules out undoing the translation for a single
  // message.
  const isChosenAlone = isTranslated && !selectRequestedChatTranslationLanguage(global, message.chatId);
  return {
    canTranslate: !isTranslated && selectCanTranslateMessage(global, message, detectedLanguage),
    canShowOriginal: isChosenAlone,
    canSelectLanguage: isChosenAlone,
  };
}
