/*
 * Shows how many messages are selected and offers to forward, report, download, copy or delete
 * them, by button and partly by key. The wrapper at the end works out from the global state what
 * is selected and what is allowed, and the component turns clicks and keys into global actions.
 * Deleting and reporting first open a dialog, whose open state is kept here. Whether the bar is
 * active decides on its visibility, its keys and its dialogs, so all of them end together with the
 * selection.
 */
import { lateComponent } from '../../../app/lateComponent';
import Vexel, {
  attachKeyHandlers,
  type KeyHandler,
  memo,
  useBooleanState,
  useDeferredEffect,
  useKeyboardShortcuts,
  usePersistentRef,
  usePreviousWhileEmpty,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import {
  selectCanDeleteSelectedMessages,
  selectCanDownloadSelectedMessages,
  selectCanForwardMessages,
  selectCanReportSelectedMessages,
  selectHasProtectedMessage,
  selectIsCurrentMessageList,
  selectTabRecord,
} from '../../../global/selectors';
import type { MessageListType } from '../../../global/types';
import { joinClassNames } from '../../../shared/classNames';
import { formatInteger } from '../../../shared/formats/numberFormats';
import type { IconName } from '../../../shared/types';
import IconButton from '../../ui/IconButton';
import { followSelectionStart } from '../column/useMessageKeys';
import DeleteSelectedMessagesModal from '../dialogs/DeleteSelectedMessagesModal';
import './MessageSelectToolbar.scss';

const ReportModal = lateComponent('report', 'ReportModal');

type OwnProps = {
  chatId: string;
  threadId: number;
  messageListType: MessageListType;
  /** The composer is hidden while the toolbar is shown. */
  canPost: boolean;
};

type StateProps = {
  /** Whether the user is selecting messages of this list. */
  isActive: boolean;
  /**
   * Unset while the tab has no selection. Ids alone do not make the bar active, because the list
   * it belongs to must also be the current one.
   */
  selectedIds?: number[];
  canForward: boolean;
  canDownload: boolean;
  canCopy: boolean;
  canReport: boolean;
  canDelete?: boolean;
  /**
   * True while the forward menu is shown or a draft is requested. The bar then gives up its keys.
   */
  isAnyModalOpen: boolean;
};

const MessageSelectToolbar = ({
  messageListType,
  canPost,
  isActive,
  selectedIds,
  canForward,
  canDownload,
  canCopy,
  canReport,
  canDelete,
  isAnyModalOpen,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  const [isDeleting, askToDelete, stopDeleting] = useBooleanState();
  const [isReporting, startReport, stopReporting] = useBooleanState();
  const actions = getActions();
  // While the toolbar closes, it keeps showing the last count.
  const shownCount = usePreviousWhileEmpty(isActive ? selectedIds?.length : undefined, true) ?? 0;

  const exit = useStableCallback(() => actions.exitMessageSelectMode());
  const forward = useStableCallback(() => actions.openForwardMenuForSelectedMessages());
  // The action gets no ids and has to find the selection in the global state, so it must run
  // before exit ends the selection. The same order matters in copy.
  const download = useStableCallback(() => {
    actions.downloadSelectedMessages();
    exit();
  });
  // Used by the button, which confirms the copy with a notification and ends the selection. The
  // shortcut below copies without doing either, so the user can go on selecting.
  const copy = useStableCallback(() => {
    actions.copySelectedMessages();
    actions.showNotification({ message: translate('Share.Link.Copied') });
    exit();
  });

  // Without a handler, the key combination is left to the browser, so ordinary text can still be
  // copied when there is no selection or its messages are protected. With one, the browser's own
  // copy is prevented, as it could replace what the action writes.
  useKeyboardShortcuts({
    'Mod+C':
      isActive && canCopy
        ? (event) => {
            event.preventDefault();
            actions.copySelectedMessages();
          }
        : undefined,
  });

  // Closes open dialogs when the selection ends, for example because another chat opens. They must not apply to the
  // next selection.
  useDeferredEffect(() => {
    if (isActive) {
      followSelectionStart(ref.current!);
      return;
    }
    stopDeleting();
    stopReporting();
  }, [isActive]);

  // The handlers are detached while a dialog is open. Otherwise Escape would end the whole
  // selection when it was meant for the dialog, and the delete keys would act behind it.
  const hasKeys = isActive && !isDeleting && !isReporting && !isAnyModalOpen;
  useDeferredEffect(() => {
    if (!hasKeys) return undefined;
    const handleDeletionKey: KeyHandler = (event) => {
      // The result tells whether the key was used: false if deleting is not allowed or the user is
      // typing, true if the dialog was opened. Escape has no such check and ends the selection
      // from a text field too.
      if (!canDelete || isTyping(event)) return false;
      askToDelete();
      return true;
    };
    // The returned function is the cleanup of the effect and detaches the handlers. The effect
    // also depends on canDelete, since the handler would otherwise go on using the value from the
    // time it was attached.
    return attachKeyHandlers({ onBackspace: handleDeletionKey, onDelete: handleDeletionKey, onEsc: exit });
  }, [hasKeys, canDelete]);

  function renderButton(icon: IconName, label: string, onClick: () => void, isDestructive?: boolean) {
    return (
      <IconButton
        icon={icon}
        className={isDestructive ? 'destructive' : undefined}
        ariaLabel={label}
        onClick={onClick}
      />
    );
  }

  // The bar stays in the page when it is not active, which leaves room for a closing animation.
  // Being inert, it cannot take focus or clicks meanwhile. The action buttons depend on the kept
  // count rather than on isActive, so they do not vanish before the bar does.
  return (
    <div
      ref={ref}
      className={joinClassNames('MessageSelectToolbar', canPost && 'with-composer', isActive && 'shown')}
      inert={!isActive}
    >
      <div className="MessageSelectToolbar-inner" role="toolbar" dir={translate.isRtl ? 'rtl' : undefined}>
        {renderButton('close', translate('Exit select mode'), exit)}
        <span className="MessageSelectToolbar-count" aria-live="polite">
          {translate('VoiceOver.Chat.MessagesSelected', shownCount, 'i')}
        </span>
        <span className="MessageSelectToolbar-number" aria-hidden="true">
          {formatInteger(shownCount)}
        </span>
        {shownCount > 0 && (
          <div className="MessageSelectToolbar-actions">
            {canForward &&
              messageListType !== 'scheduled' &&
              renderButton('forward', translate('Chat.ForwardActionHeader'), forward)}
            {canReport &&
              messageListType !== 'scheduled' &&
              renderButton('flag', translate('Conversation.ReportMessages'), startReport)}
            {canDownload && renderButton('download', translate('lng_media_download'), download)}
            {canCopy && renderButton('copy', translate('lng_context_copy_selected_items'), copy)}
            {canDelete && renderButton('delete', translate('EditAdminGroupDeleteMessages'), askToDelete, true)}
          </div>
        )}
      </div>
      <ReportModal isOpen={isReporting} messageIds={selectedIds} onClose={stopReporting} />
      <DeleteSelectedMessagesModal
        isOpen={isDeleting}
        isSchedule={messageListType === 'scheduled'}
        onClose={stopDeleting}
      />
    </div>
  );
};

/** The fields of the other columns stay usable during a selection, and need the keys themselves. */
function isTyping({ target }: KeyboardEvent) {
  // Looks at the target itself and not at its parents. That is enough, because key events go to
  // the focused element, which is the field or the editable element as a whole.
  return (target as Element).matches('input, textarea, [contenteditable]');
}

export default memo(
  withGlobal<OwnProps>((global, { chatId, threadId, messageListType }): StateProps => {
    // The selection belongs to the tab, so the same chat can have different selections in two
    // tabs. If selectHasProtectedMessage finds a protected message, copying and downloading are
    // both ruled out for the whole selection, not just for that message.
    const { selectedMessages, forwardMessages, requestedDraft } = selectTabRecord(global);
    const messageIds = selectedMessages?.messageIds;
    const isProtected = selectHasProtectedMessage(global, chatId, messageIds);
    return {
      isActive: Boolean(messageIds) && selectIsCurrentMessageList(global, { chatId, threadId, type: messageListType }),
      selectedIds: messageIds,
      canForward: selectCanForwardMessages(global, chatId, messageIds),
      canDownload: !isProtected && selectCanDownloadSelectedMessages(global),
      canCopy: !isProtected,
      canReport: selectCanReportSelectedMessages(global),
      canDelete: selectCanDeleteSelectedMessages(global).canDelete,
      isAnyModalOpen: Boolean(forwardMessages.isModalShown || requestedDraft),
    };
  })(MessageSelectToolbar),
);
