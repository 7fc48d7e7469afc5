/*
 * Builds the entries of the context menu for one message, in the order in which they are shown.
 * The caller works out beforehand what is allowed and passes it in as rights; an entry whose
 * condition fails becomes a falsy value, which is dropped at the end. A chosen entry either closes
 * the menu and dispatches a global action, or names a dialog for the caller to open. Copy and
 * audience entries are built by their own modules, but their place among the others is fixed here.
 */
import { getActions } from '../../../../global';
import { dropFalsy } from '../../../../shared/collections';
import type { TranslateFunction } from '../../../../shared/translateFunction';
import type { AppFormattedText, AppMessage } from '../../../../shared/types';
import type { ContextMenuAction } from '../../../ui/menus/contextActions';
import { getAudienceMenuItem } from './audienceMenuItem';
import { getCopyMenuItems } from './copyMenuItems';

/** What the user may do with a message in the current list. */
export type MessageRights = {
  /** The message waits for its time, which can be changed. */
  isScheduled?: boolean;
  canReply?: boolean;
  canEdit?: boolean;
  /**
   * This and `canUnfaveSticker` have no effect on a message without a sticker, because the action
   * needs `content.sticker` as its argument.
   */
  canFaveSticker?: boolean;
  canUnfaveSticker?: boolean;
  canTranslate?: boolean;
  canShowOriginal?: boolean;
  canSelectLanguage?: boolean;
  /** The text and pictures of the message may be copied. */
  canCopyContent?: boolean;
  canPin?: boolean;
  canUnpin?: boolean;
  /**
   * Needs a video in the message content too, since that video is what the action saves.
   */
  canSaveGif?: boolean;
  canRevote?: boolean;
  canClosePoll?: boolean;
  canDownload?: boolean;
  canForward?: boolean;
  canSelect?: boolean;
  /**
   * Either this or `canShowReactors` is enough for the audience item. Both together still give one
   * call of `getAudienceMenuItem`, which gets all the rights.
   */
  canShowSeenBy?: boolean;
  canShowReactors?: boolean;
  canReport?: boolean;
  canDelete?: boolean;
};

/**
 * The dialogs that an item can ask for. These items leave the actual change to the dialog, so a
 * click on them dispatches no action here.
 */
export type MessageDialog = 'reschedule' | 'pin' | 'closePoll' | 'report' | 'delete';

export type MenuOptions = {
  message: AppMessage;
  /** The message, or all messages of its album. */
  messages: readonly AppMessage[];
  /** The message that has the reactions, which files of a group share. */
  reactedMessage: AppMessage;
  /** The message with the picture on which the menu was opened. */
  picturedMessage: AppMessage;
  /** Only set if the message has a link of its own. */
  messageLink?: string;
  /** The URL of the link on which the menu was opened. */
  targetHref?: string;
  /** The text that was selected in the message when the menu opened. */
  quote?: AppFormattedText;
  /** Text was selected in this message or in others. */
  hasMarkedText: boolean;
  /**
   * Zero and undefined both hide the item that opens the thread.
   */
  repliesCount?: number;
  /**
   * Decides both the title of the download item and whether a click starts or cancels the
   * downloads.
   */
  isDownloading: boolean;
  /** Closes the menu. */
  leave: () => void;
  /**
   * Items call this without calling `leave` first, so the implementation has to deal with the menu
   * that is still open.
   */
  openDialog: (dialog: MessageDialog) => void;
};

/** Returns the items of a message's menu in their order. */
export function getMessageMenuItems(translate: TranslateFunction, can: MessageRights, options: MenuOptions) {
  const { message, messages, reactedMessage, quote, repliesCount, isDownloading, leave, openDialog } = options;
  const { id: messageId, chatId } = message;
  const { sticker, video: gif } = message.content;
  // For an album with the ids 5, 6 and 7, sending, forwarding and selecting cover all three.
  // Replying, editing, pinning and translating use only `messageId`, the id of `message`.
  const messageIds = messages.map(({ id }) => id);
  const actions = getActions();

  // Returns a handler that closes the menu before it acts, so that anything the action opens comes
  // after the call of `leave`. Nothing runs while the items are being built.
  const thenDo = (act: () => void) => () => {
    leave();
    act();
  };

  // The action takes a single id, so an album is sent with one call for each of its messages.
  function sendNow() {
    for (const id of messageIds) actions.sendScheduledMessages({ chatId, id });
  }

  // Uses the `isDownloading` that was also used for the title. A click therefore does what the
  // item says, even if a download has ended since the items were built. All messages of an album
  // go the same way.
  function toggleDownload() {
    for (const current of messages) {
      if (isDownloading) actions.cancelMessageMediaDownload({ message: current });
      else actions.downloadMessageMedia({ message: current });
    }
  }

  // The position in this array is the position in the menu. A condition may yield false or
  // undefined instead of an item, and `dropFalsy` removes these. The copy items are spread because
  // there can be several of them.
  return dropFalsy<ContextMenuAction>([
    can.isScheduled && {
      icon: 'send-outline',
      title: translate('MessageScheduleSend'),
      handler: thenDo(sendNow),
    },
    can.isScheduled && {
      icon: 'schedule',
      title: translate('MessageScheduleEditTime'),
      // Not wrapped in `thenDo`, unlike the item above: the new time has yet to be picked in the
      // dialog.
      handler: () => openDialog('reschedule'),
    },
    can.canReply && {
      icon: 'reply',
      title: translate(quote ? 'lng_context_quote_and_reply' : 'Reply'),
      handler: thenDo(() => actions.updateDraftReplyInfo({ replyToMsgId: messageId, quoteText: quote })),
    },
    Boolean(repliesCount) && {
      icon: 'replies',
      title: translate('Conversation.ContextViewReplies', repliesCount, 'i'),
      handler: thenDo(() => actions.openThread({ chatId, threadId: messageId })),
    },
    can.canEdit && {
      icon: 'edit',
      title: translate('Edit'),
      handler: thenDo(() => actions.setEditingId({ messageId })),
    },
    can.canFaveSticker &&
      sticker && {
        icon: 'favorite',
        title: translate('AddToFavorites'),
        handler: thenDo(() => actions.faveSticker({ sticker })),
      },
    can.canUnfaveSticker &&
      sticker && {
        icon: 'favorite',
        title: translate('Stickers.RemoveFromFavorites'),
        handler: thenDo(() => actions.unfaveSticker({ sticker })),
      },
    can.canTranslate && {
      icon: 'language',
      title: translate('TranslateMessage'),
      handler: thenDo(() => actions.requestMessageTranslation({ chatId, id: messageId })),
    },
    can.canShowOriginal && {
      icon: 'language',
      title: translate('ShowOriginalButton'),
      handler: thenDo(() => actions.showOriginalMessage({ chatId, id: messageId })),
    },
    can.canSelectLanguage && {
      icon: 'web',
      title: translate('lng_settings_change_lang'),
      handler: thenDo(() => actions.openChatLanguageModal({ chatId, messageId })),
    },
    ...getCopyMenuItems(translate, can, options),
    can.canPin && { icon: 'pin', title: translate('DialogPin'), handler: () => openDialog('pin') },
    can.canUnpin && {
      icon: 'unpin',
      title: translate('DialogUnpin'),
      handler: thenDo(() => actions.pinMessage({ messageId, isUnpin: true })),
    },
    can.canSaveGif &&
      gif && {
        icon: 'gifs',
        title: translate('lng_context_save_gif'),
        handler: thenDo(() => actions.saveGif({ gif })),
      },
    can.canRevote && {
      icon: 'revote',
      title: translate('lng_polls_retract'),
      handler: thenDo(() => actions.cancelPollVote({ chatId, messageId })),
    },
    can.canClosePoll && { icon: 'stop', title: translate('lng_polls_stop'), handler: () => openDialog('closePoll') },
    can.canDownload && {
      icon: 'download',
      title: translate(isDownloading ? 'lng_context_cancel_download' : 'lng_media_download'),
      handler: thenDo(toggleDownload),
    },
    can.canForward && {
      icon: 'forward',
      title: translate('Forward'),
      handler: thenDo(() => actions.openForwardMenu({ fromChatId: chatId, messageIds })),
    },
    can.canSelect && {
      icon: 'select',
      title: translate('Common.Select'),
      handler: thenDo(() => actions.toggleMessageSelection({ messageId, childMessageIds: messageIds })),
    },
    can.canReport && { icon: 'flag', title: translate('lng_context_report_msg'), handler: () => openDialog('report') },
    (can.canShowSeenBy || can.canShowReactors) && getAudienceMenuItem(translate, can, message, reactedMessage, leave),
    can.canDelete && {
      icon: 'delete',
      title: translate('Delete'),
      destructive: true,
      handler: () => openDialog('delete'),
    },
  ]);
}
