import { Bundles } from '../../app/bundles';
import Vexel, {
  memo,
  useBeforeUnload,
  useMutatePhaseEffect,
  usePersistentRef,
  useSignalRef,
  useStableCallback,
  useTranslateFunction,
  useWindowFocusCallbacks,
} from '../../framework';
import { getActions, withGlobal } from '../../global';
import { getAllowedAttachmentOptions, isChatAdmin } from '../../global/helpers';
import {
  selectChat,
  selectChatFullInfo,
  selectChatMessage,
  selectCurrentLimit,
  selectCurrentMessageList,
  selectDraft,
  selectEditingMessage,
  selectIsCurrentUser,
  selectIsCurrentUserPremium,
  selectIsInSelectMode,
  selectTabRecord,
  selectTopicFromMessage,
} from '../../global/selectors';
import type { GlobalState, MessageListEntry, MessageListType } from '../../global/types';
import { joinClassNames } from '../../shared/classNames';
import { CHAT_MAIN_THREAD_ID, EDITABLE_INPUT_ID, MAX_UPLOAD_FILEPART_SIZE } from '../../shared/constants';
import type { AppChat, AppChatFullInfo, AppFormattedText, AppMessage } from '../../shared/types';
import { formattedTextFromHtml } from '../../text/formattedTextFromHtml';
import { useBundleModule } from '../bundles';
import AttachMenu from './attachments/AttachMenu';
import { DropAreaState } from './attachments/dropAreaState';
import { toOutgoingAttachments, useComposerAttachments } from './attachments/useComposerAttachments';
import ComposerEmbeddedMessage from './bars/ComposerEmbeddedMessage';
import WebPagePreview from './bars/WebPagePreview';
import { useTextInsertion } from './input/useTextInsertion';
import MainButton from './MainButton';
import MessageInput from './MessageInput';
import { useClipboardPaste } from './paste/useClipboardPaste';
import { useComposerDraft } from './useComposerDraft';
import { useComposerEditing } from './useComposerEditing';
import { usePremiumEmojiHint } from './usePremiumEmojiHint';
import { useSendingLimits } from './useSendingLimits';
import { useTypingSender } from './useTypingSender';
import './Composer.scss';

type OwnProps = {
  chatId: string;
  threadId: number;
  messageListType: MessageListType;
  isReady: boolean;
  dropAreaState: DropAreaState;
  onDropHide: () => void;
};

type AttachmentOptions = ReturnType<typeof getAllowedAttachmentOptions>;

type StateProps = AttachmentOptions & {
  isForCurrentMessageList: boolean;
  isSelectModeActive: boolean;
  editedMessage?: AppMessage;
  draftText?: AppFormattedText;
  replyToMsgId?: number;
  /** Messages from elsewhere wait to be sent here. */
  isForwarding: boolean;
  slowMode?: AppChatFullInfo['slowMode'];
  captionLimit: number;
  /** In bytes. */
  fileSizeLimit: number;
  canUseCustomEmoji: boolean;
  /** The topic that the answer goes to, where a forum shows all its messages in one list. */
  topicTitle?: string;
  isInGeneralTopic?: boolean;
};

/** Where people write, below the messages. It belongs to one list of messages for its whole life. */
const Composer = ({
  chatId,
  threadId,
  messageListType: type,
  isReady,
  dropAreaState,
  onDropHide,
  isForCurrentMessageList,
  isSelectModeActive,
  editedMessage,
  draftText,
  replyToMsgId,
  slowMode,
  captionLimit,
  fileSizeLimit,
  isForwarding,
  canUseCustomEmoji,
  topicTitle,
  isInGeneralTopic,
  ...attachmentOptions
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const { canSendPlainText, canAttachEmbedLinks, canAttachMedia } = attachmentOptions;
  const inputRef = usePersistentRef<HTMLDivElement>();
  // Typing changes nothing but this, so that it renders only what shows it.
  const [getHtml, setHtml] = useSignalRef('');
  const messageListRef = usePersistentRef<MessageListEntry>({ chatId, threadId, type });
  const messageList = messageListRef.current;

  const { checkLength, checkSlowMode, noteSent } = useSendingLimits({ inputRef, captionLimit, slowMode });
  const sendTyping = useTypingSender(chatId, threadId);

  const { isEditing, loadEdit, keepEdit, completeEdit } = useComposerEditing({
    messageList,
    editedMessage,
    replyToMsgId,
    inputRef,
    getHtml,
    setHtml,
    checkLength,
  });
  const { loadDraft, saveDraft, dropDraft } = useComposerDraft({
    chatId,
    threadId,
    draftText,
    isActive: isForCurrentMessageList && !isEditing,
    getHtml,
    setHtml,
  });

  const keepText = useStableCallback(isEditing ? keepEdit : saveDraft);
  useMutatePhaseEffect(() => {
    if (!isForCurrentMessageList) return undefined;
    if (isEditing) loadEdit();
    else loadDraft();
    return isEditing ? keepEdit : saveDraft;
  }, [isForCurrentMessageList, isEditing && editedMessage?.id]);
  useWindowFocusCallbacks(keepText, undefined, !isForCurrentMessageList);
  useBeforeUnload(() => {
    if (isForCurrentMessageList) keepText();
  });

  const handleUpdate = useStableCallback((html: string) => {
    setHtml(html);
    if (!isEditing && html) sendTyping({ type: 'typing' });
  });

  const insertText = useTextInsertion(getHtml, setHtml);
  const {
    attachments,
    shouldSuggestCompression,
    shouldForceCompression,
    shouldForceAsFile,
    setAttachments,
    selectFiles,
    appendFiles,
    keepNextText,
    clearAttachments,
    handOverAttachments,
  } = useComposerAttachments({
    chatId,
    rights: attachmentOptions,
    fileSizeLimit,
    insertText: (text) => insertText(text, inputRef.current),
  });
  const hasAttachments = attachments.length > 0;
  const AttachmentModal = useBundleModule(Bundles.Extra, 'AttachmentModal', !hasAttachments);
  const DropArea = useBundleModule(Bundles.Extra, 'DropArea', dropAreaState === DropAreaState.None);
  const showPremiumEmojiHint = usePremiumEmojiHint();

  useClipboardPaste({
    isActive: isForCurrentMessageList,
    isEditing,
    shouldStripCustomEmoji: !canUseCustomEmoji,
    onCustomEmojiStripped: showPremiumEmojiHint,
    onText: (text) => insertText(text, findFocusedInput() ?? inputRef.current),
    onFiles(files, text) {
      if (text) keepNextText(text);
      void appendFiles(files);
    },
  });

  function finishSending() {
    noteSent();
    dropDraft();
    setHtml('');
    handOverAttachments();
  }

  const send = useStableCallback(() => {
    const { text, entities } = formattedTextFromHtml(getHtml());
    if ((!text && !isForwarding) || !checkLength(text, false)) return;
    if (text) {
      if (!checkSlowMode()) return;
      getActions().sendMessage({ messageList, text, entities });
    }
    // What the user writes about them goes first.
    if (isForwarding) getActions().forwardMessages({});
    finishSending();
  });

  const sendAttachments = useStableCallback((isCompressed: boolean, isGrouped: boolean) => {
    const { text, entities } = formattedTextFromHtml(getHtml());
    if (!checkLength(text, true) || !checkSlowMode()) return;

    getActions().sendMessage({
      messageList,
      text,
      entities,
      attachments: toOutgoingAttachments(attachments, isCompressed),
      shouldGroupMessages: isGrouped,
    });
    finishSending();
  });

  // New messages for that list need a time, which nobody can choose yet.
  if (type === 'scheduled' && !isEditing) return undefined;

  function getPlaceholder() {
    if (!canSendPlainText && !isEditing) return translate('Chat.PlaceholderTextNotAllowed');
    if (topicTitle) return translate('Chat.InputPlaceholderReplyInTopic', topicTitle);
    return translate(isInGeneralTopic ? 'Message.Placeholder.MessageInGeneral' : 'Message');
  }

  return (
    <div className={joinClassNames('Composer', isSelectModeActive && 'covered')} inert={isSelectModeActive}>
      <div className="composer-wrapper">
        <ComposerEmbeddedMessage
          chatId={chatId}
          threadId={threadId}
          messageListType={type}
          isEditing={isEditing}
          isActive={isForCurrentMessageList}
        />
        <WebPagePreview
          chatId={chatId}
          threadId={threadId}
          getHtml={getHtml}
          isDisabled={!canAttachEmbedLinks || !isForCurrentMessageList || hasAttachments}
        />
        <div className="message-input-wrapper">
          <MessageInput
            ref={inputRef}
            id="message-input-text"
            chatId={chatId}
            threadId={threadId}
            customEmojiPrefix="composer"
            editableInputId={EDITABLE_INPUT_ID}
            isReady={isReady}
            isActive={!hasAttachments}
            getHtml={getHtml}
            placeholder={getPlaceholder()}
            timedPlaceholderLangKey={slowMode?.nextSendDate ? 'SlowModeWait' : undefined}
            timedPlaceholderDate={slowMode?.nextSendDate}
            canSendPlainText={canSendPlainText || isEditing}
            canAutoFocus={isReady && isForCurrentMessageList && !hasAttachments}
            noFocusInterception={!isForCurrentMessageList || hasAttachments}
            onUpdate={handleUpdate}
            onSend={isEditing ? completeEdit : send}
          />
          {!isEditing && (
            <AttachMenu {...attachmentOptions} canAttachMedia={canAttachMedia} onFileSelect={selectFiles} />
          )}
        </div>
      </div>
      <MainButton
        state={isEditing ? 'edit' : 'send'}
        getHtml={getHtml}
        hasContent={isForwarding}
        onClick={isEditing ? completeEdit : send}
      />
      {DropArea && canAttachMedia && isReady && (
        <DropArea
          isOpen={dropAreaState !== DropAreaState.None && isForCurrentMessageList}
          withQuick={dropAreaState === DropAreaState.QuickFile}
          onFileSelect={selectFiles}
          onHide={onDropHide}
        />
      )}
      {AttachmentModal && (
        <AttachmentModal
          chatId={chatId}
          threadId={threadId}
          attachments={attachments}
          getHtml={getHtml}
          isReady={isReady}
          isForCurrentMessageList={isForCurrentMessageList}
          shouldSuggestCompression={shouldSuggestCompression}
          shouldForceCompression={shouldForceCompression}
          shouldForceAsFile={shouldForceAsFile}
          onCaptionUpdate={handleUpdate}
          onSend={sendAttachments}
          onFileAppend={appendFiles}
          onAttachmentsUpdate={setAttachments}
          onClear={clearAttachments}
        />
      )}
    </div>
  );
};

/** The caption has an input of its own. */
function findFocusedInput() {
  const { activeElement } = document;
  return activeElement instanceof HTMLElement && activeElement.isContentEditable ? activeElement : undefined;
}

/** Admins need not wait. */
function selectSlowMode(global: GlobalState, chat: AppChat | undefined) {
  return chat && !chat.isCreator && !isChatAdmin(chat) ? selectChatFullInfo(global, chat.id)?.slowMode : undefined;
}

export default memo(
  withGlobal<OwnProps>((global, { chatId, threadId, messageListType }): StateProps => {
    const chat = selectChat(global, chatId);
    const current = selectCurrentMessageList(global);
    const draft = selectDraft(global, chatId, threadId);
    const replyToMsgId = draft?.replyInfo?.replyToMsgId;
    const isForumAsMessages = Boolean(chat?.isForum && chat.isForumAsMessages && threadId === CHAT_MAIN_THREAD_ID);
    const replyMessage =
      isForumAsMessages && replyToMsgId ? selectChatMessage(global, chatId, replyToMsgId) : undefined;

    return {
      ...getAllowedAttachmentOptions(chat),
      isForCurrentMessageList:
        current?.chatId === chatId && current.threadId === threadId && current.type === messageListType,
      isSelectModeActive: selectIsInSelectMode(global),
      editedMessage: selectEditingMessage(global, chatId, threadId, messageListType),
      draftText: draft?.text,
      replyToMsgId,
      slowMode: selectSlowMode(global, chat),
      captionLimit: selectCurrentLimit(global, 'captionLength'),
      fileSizeLimit: selectCurrentLimit(global, 'uploadMaxFileparts') * MAX_UPLOAD_FILEPART_SIZE,
      isForwarding: selectTabRecord(global).forwardMessages.toChatId === chatId,
      canUseCustomEmoji: selectIsCurrentUserPremium(global) || selectIsCurrentUser(global, chatId),
      topicTitle: replyMessage && selectTopicFromMessage(global, replyMessage)?.title,
      isInGeneralTopic: isForumAsMessages,
    };
  })(Composer),
);
