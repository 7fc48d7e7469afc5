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
  selectIsInSelectMode,
  selectTabRecord,
  selectTopicFromMessage,
} from '../../global/selectors';
import type { GlobalState, MessageListEntry, MessageListType } from '../../global/types';
import { joinClassNames } from '../../shared/classNames';
import { CHAT_MAIN_THREAD_ID, EDITABLE_INPUT_ID } from '../../shared/constants';
import type { AppChat, AppChatFullInfo, AppFormattedText, AppMessage } from '../../shared/types';
import { formattedTextFromHtml } from '../../text/formattedTextFromHtml';
import ComposerEmbeddedMessage from './bars/ComposerEmbeddedMessage';
import WebPagePreview from './bars/WebPagePreview';
import MainButton from './MainButton';
import MessageInput from './MessageInput';
import { useComposerDraft } from './useComposerDraft';
import { useComposerEditing } from './useComposerEditing';
import { useSendingLimits } from './useSendingLimits';
import { useTypingSender } from './useTypingSender';
import './Composer.scss';

type OwnProps = {
  chatId: string;
  threadId: number;
  messageListType: MessageListType;
  isReady: boolean;
};

type StateProps = {
  isForCurrentMessageList: boolean;
  isSelectModeActive: boolean;
  editedMessage?: AppMessage;
  draftText?: AppFormattedText;
  replyToMsgId?: number;
  /** Messages from elsewhere wait to be sent here. */
  isForwarding: boolean;
  canSendPlainText: boolean;
  canAttachEmbedLinks: boolean;
  slowMode?: AppChatFullInfo['slowMode'];
  captionLimit: number;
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
  isForCurrentMessageList,
  isSelectModeActive,
  editedMessage,
  draftText,
  replyToMsgId,
  isForwarding,
  canSendPlainText,
  canAttachEmbedLinks,
  slowMode,
  captionLimit,
  topicTitle,
  isInGeneralTopic,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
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

  const send = useStableCallback(() => {
    const { text, entities } = formattedTextFromHtml(getHtml());
    if (!(text || isForwarding) || !checkLength(text, false) || (text && !checkSlowMode())) return;

    if (text) getActions().sendMessage({ messageList, text, entities });
    if (isForwarding) getActions().forwardMessages({});
    noteSent();
    dropDraft();
    setHtml('');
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
          isDisabled={!canAttachEmbedLinks || !isForCurrentMessageList}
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
            isActive
            getHtml={getHtml}
            placeholder={getPlaceholder()}
            timedPlaceholderLangKey={slowMode?.nextSendDate ? 'SlowModeWait' : undefined}
            timedPlaceholderDate={slowMode?.nextSendDate}
            canSendPlainText={canSendPlainText || isEditing}
            canAutoFocus={isReady && isForCurrentMessageList}
            noFocusInterception={!isForCurrentMessageList}
            onUpdate={handleUpdate}
            onSend={isEditing ? completeEdit : send}
          />
        </div>
      </div>
      <MainButton
        state={isEditing ? 'edit' : 'send'}
        getHtml={getHtml}
        hasContent={isForwarding}
        onClick={isEditing ? completeEdit : send}
      />
    </div>
  );
};

/** Admins need not wait. */
function selectSlowMode(global: GlobalState, chat: AppChat | undefined) {
  return chat && !chat.isCreator && !isChatAdmin(chat) ? selectChatFullInfo(global, chat.id)?.slowMode : undefined;
}

export default memo(
  withGlobal<OwnProps>((global, { chatId, threadId, messageListType }): StateProps => {
    const chat = selectChat(global, chatId);
    const current = selectCurrentMessageList(global);
    const draft = selectDraft(global, chatId, threadId);
    const { canSendPlainText, canAttachEmbedLinks } = getAllowedAttachmentOptions(chat);
    const replyToMsgId = draft?.replyInfo?.replyToMsgId;
    const isForumAsMessages = Boolean(chat?.isForum && chat.isForumAsMessages && threadId === CHAT_MAIN_THREAD_ID);
    const replyMessage =
      isForumAsMessages && replyToMsgId ? selectChatMessage(global, chatId, replyToMsgId) : undefined;

    return {
      isForCurrentMessageList:
        current?.chatId === chatId && current.threadId === threadId && current.type === messageListType,
      isSelectModeActive: selectIsInSelectMode(global),
      editedMessage: selectEditingMessage(global, chatId, threadId, messageListType),
      draftText: draft?.text,
      replyToMsgId,
      isForwarding: selectTabRecord(global).forwardMessages.toChatId === chatId,
      canSendPlainText,
      canAttachEmbedLinks,
      slowMode: selectSlowMode(global, chat),
      captionLimit: selectCurrentLimit(global, 'captionLength'),
      topicTitle: replyMessage && selectTopicFromMessage(global, replyMessage)?.title,
      isInGeneralTopic: isForumAsMessages,
    };
  })(Composer),
);
