import { getAllowedAttachmentOptions } from '../../global/helpers';
import {
  selectBotKeyboardMessage,
  selectChat,
  selectChatMessage,
  selectCurrentLimit,
  selectCurrentViewedStory,
  selectDraft,
  selectEditingMessage,
  selectForwardTo,
  selectIsChatWithBot,
  selectIsCurrentMessageList,
  selectIsCurrentUser,
  selectIsCurrentUserPremium,
  selectIsInCall,
  selectIsInSelectMode,
  selectIsReactionPickerOpen,
  selectIsStoryViewerOpen,
  selectRequestedDraft,
  selectSlowMode,
  selectTabRecord,
  selectTopicFromMessage,
  selectUserFullInfo,
  selectUserWasOnline,
} from '../../global/selectors';
import type { GlobalState, MessageListEntry, OutgoingContent, RequestedDraft } from '../../global/types';
import { CHAT_MAIN_THREAD_ID, MAX_UPLOAD_FILEPART_SIZE } from '../../shared/constants';
import type { AppChatFullInfo, AppFormattedText, AppMessage } from '../../shared/types';

type AttachmentOptions = ReturnType<typeof getAllowedAttachmentOptions>;

export type ComposerState = AttachmentOptions & {
  /** The message list is open, and not covered by a story. */
  isForCurrentMessageList: boolean;
  isSelectModeActive: boolean;
  editedMessage?: AppMessage;
  draftText?: AppFormattedText;
  replyToMsgId?: number;
  requestedDraft?: RequestedDraft;
  /** Messages are waiting to be forwarded to this chat or topic. */
  isForwarding: boolean;
  isChatWithSelf: boolean;
  canScheduleUntilOnline: boolean;
  /** Content that was sent in the list of scheduled messages, and for which the user still has to choose a time. */
  contentToBeScheduled?: OutgoingContent;
  slowMode?: AppChatFullInfo['slowMode'];
  /** The largest allowed file, in bytes. */
  fileSizeLimit: number;
  canUseCustomEmoji: boolean;
  /** False if the partner's privacy settings forbid voice messages. */
  canSendVoiceByPrivacy: boolean;
  isInCall: boolean;
  /** The placeholder that belongs to the keyboard of a bot. */
  botKeyboardPlaceholder?: string;
  /** The topic of the answered message, if a forum shows the messages of all topics in one list. */
  topicTitle?: string;
  isInGeneralTopic: boolean;
};

export function selectComposerState(global: GlobalState, messageList: MessageListEntry): ComposerState {
  const { chatId, threadId, type } = messageList;
  const chat = selectChat(global, chatId);
  const { contentToBeScheduled } = selectTabRecord(global);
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
    requestedDraft: selectRequestedDraft(global, chatId),
    isForwarding: Boolean(selectForwardTo(global, chatId, threadId)),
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

/** The state of a composer for replies to stories. The restrictions of the chat with the author don't apply to it. */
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
    /** Until this time, other people aren't told that the user has seen their stories. */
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
