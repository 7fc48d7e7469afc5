import { getAllowedAttachmentOptions } from '../../global/helpers';
import {
  selectBotKeyboardMessage,
  selectChat,
  selectChatMessage,
  selectCurrentLimit,
  selectCurrentViewedStory,
  selectDraft,
  selectEditingMessage,
  selectIsChatWithBot,
  selectIsCurrentMessageList,
  selectIsCurrentUser,
  selectIsCurrentUserPremium,
  selectIsInCall,
  selectIsInSelectMode,
  selectIsReactionPickerOpen,
  selectIsStoryViewerOpen,
  selectRequestedDraftFiles,
  selectRequestedDraftText,
  selectSlowMode,
  selectTabRecord,
  selectTopicFromMessage,
  selectUserFullInfo,
  selectUserWasOnline,
} from '../../global/selectors';
import type { GlobalState, MessageListEntry, OutgoingContent } from '../../global/types';
import { CHAT_MAIN_THREAD_ID, MAX_UPLOAD_FILEPART_SIZE } from '../../shared/constants';
import type { AppChatFullInfo, AppFormattedText, AppMessage } from '../../shared/types';

type AttachmentOptions = ReturnType<typeof getAllowedAttachmentOptions>;

export type ComposerState = AttachmentOptions & {
  /** The list is open, and no story in front of it. */
  isForCurrentMessageList: boolean;
  isSelectModeActive: boolean;
  editedMessage?: AppMessage;
  draftText?: AppFormattedText;
  replyToMsgId?: number;
  /** A link or another program wants to have it sent here. */
  requestedDraftText?: string;
  requestedDraftFiles?: File[];
  /** Messages from elsewhere wait to be sent here. */
  isForwarding: boolean;
  isChatWithSelf: boolean;
  canScheduleUntilOnline: boolean;
  /** Was meant for the list of scheduled messages and lacks a time. */
  contentToBeScheduled?: OutgoingContent;
  slowMode?: AppChatFullInfo['slowMode'];
  /** In bytes. */
  fileSizeLimit: number;
  canUseCustomEmoji: boolean;
  /** A user may want to get no voice messages. */
  canSendVoiceByPrivacy: boolean;
  isInCall: boolean;
  /** What the keys of a bot ask for. */
  botKeyboardPlaceholder?: string;
  /** The topic that the answer goes to, where a forum shows all its messages in one list. */
  topicTitle?: string;
  isInGeneralTopic: boolean;
};

export function selectComposerState(global: GlobalState, messageList: MessageListEntry): ComposerState {
  const { chatId, threadId, type } = messageList;
  const chat = selectChat(global, chatId);
  const { forwardMessages, contentToBeScheduled } = selectTabRecord(global);
  const isChatWithSelf = selectIsCurrentUser(global, chatId);
  const draft = selectDraft(global, chatId, threadId);
  const replyToMsgId = draft?.replyInfo?.replyToMsgId;
  const isForumAsMessages = Boolean(chat?.isForum && chat.isForumAsMessages && threadId === CHAT_MAIN_THREAD_ID);
  const topicMessage = isForumAsMessages && replyToMsgId ? selectChatMessage(global, chatId, replyToMsgId) : undefined;

  return {
    ...getAllowedAttachmentOptions(chat, Boolean(chat && selectIsChatWithBot(global, chat))),
    isForCurrentMessageList: selectIsCurrentMessageList(global, messageList) && !selectIsStoryViewerOpen(global),
    isSelectModeActive: selectIsInSelectMode(global),
    editedMessage: selectEditingMessage(global, chatId, threadId, type),
    draftText: draft?.text,
    replyToMsgId,
    requestedDraftText: selectRequestedDraftText(global, chatId),
    requestedDraftFiles: selectRequestedDraftFiles(global, chatId),
    isForwarding: forwardMessages.toChatId === chatId,
    isChatWithSelf,
    canScheduleUntilOnline: selectUserWasOnline(global, chatId),
    contentToBeScheduled,
    slowMode: selectSlowMode(global, chatId),
    fileSizeLimit: selectCurrentLimit(global, 'uploadMaxFileparts') * MAX_UPLOAD_FILEPART_SIZE,
    canSendVoiceByPrivacy: !selectUserFullInfo(global, chatId)?.noVoiceMessages,
    isInCall: selectIsInCall(global),
    canUseCustomEmoji: selectIsCurrentUserPremium(global) || isChatWithSelf,
    botKeyboardPlaceholder: selectBotKeyboardMessage(global, chatId, threadId)?.keyboardPlaceholder,
    topicTitle: topicMessage && selectTopicFromMessage(global, topicMessage)?.title,
    isInGeneralTopic: isForumAsMessages,
  };
}

/** Of the replies to somebody's stories, for which the rules of their chat don't count. */
export type StoryReplyState = AttachmentOptions &
  Pick<
    ComposerState,
    | 'isForCurrentMessageList'
    | 'isChatWithSelf'
    | 'canScheduleUntilOnline'
    | 'fileSizeLimit'
    | 'canSendVoiceByPrivacy'
    | 'isInCall'
    | 'canUseCustomEmoji'
  > & {
    isReactionPickerOpen: boolean;
    /** While it lasts, the people whose stories are watched don't learn of it. */
    stealthModeUntil?: number;
  };

export function selectStoryReplyState(global: GlobalState, chatId: string): StoryReplyState {
  return {
    ...getAllowedAttachmentOptions(selectChat(global, chatId), false, true),
    isForCurrentMessageList: selectCurrentViewedStory(global).peerId === chatId,
    isChatWithSelf: false,
    canScheduleUntilOnline: selectUserWasOnline(global, chatId),
    fileSizeLimit: selectCurrentLimit(global, 'uploadMaxFileparts') * MAX_UPLOAD_FILEPART_SIZE,
    canSendVoiceByPrivacy: !selectUserFullInfo(global, chatId)?.noVoiceMessages,
    isInCall: selectIsInCall(global),
    canUseCustomEmoji: selectIsCurrentUserPremium(global),
    isReactionPickerOpen: selectIsReactionPickerOpen(global),
    stealthModeUntil: global.stories.stealthMode.activeUntil,
  };
}
