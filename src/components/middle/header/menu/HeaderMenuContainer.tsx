/*
 * Collects from the global state what the user may do in a chat, and renders the matching menu
 * items. The selector works out the flags, getHeaderMenuItems turns them into actions with titles
 * and handlers, and renderContextActions draws these. Many flags hold only in the main thread of a
 * chat, so the menu of a single topic or another kind of message list is shorter. Without an
 * accessible chat, nothing is rendered.
 */
import Vexel, { memo, useTranslateFunction } from '../../../../framework';
import { withGlobal } from '../../../../global';
import {
  getCanManageTopic,
  getHasAdminRight,
  getIsChatMuted,
  isChatChannel,
  isUserRightBanned,
} from '../../../../global/helpers';
import {
  selectCanCall,
  selectCanManage,
  selectCanReportChat,
  selectCanTranslateChat,
  selectChat,
  selectChatFullInfo,
  selectCurrentMessageList,
  selectIsCurrentUser,
  selectIsPremiumPurchaseBlocked,
  selectIsUserBlocked,
  selectNotifyExceptions,
  selectPeerFullInfo,
  selectTabRecord,
  selectUser,
  selectUserFullInfo,
  selectVoiceChatDoor,
} from '../../../../global/selectors';
import type { GlobalState, MessageListEntry } from '../../../../global/types';
import { CHAT_MAIN_THREAD_ID } from '../../../../shared/constants';
import type { AppBotCommand, AppChat } from '../../../../shared/types';
import { renderContextActions } from '../../../ui/menus/contextActions';
import { selectChatGate } from '../../footer/chatGate';
import { getHeaderMenuItems, type HeaderMenuState } from './headerMenuItems';

type OwnProps = MessageListEntry & Pick<HeaderMenuState, 'isMobile' | 'isForForum'>;
/**
 * Everything is optional because the selector returns an empty object when there is no chat to
 * show. The commands have their own type here: they arrive as whole objects and are reduced to
 * names during rendering.
 */
type StateProps = Partial<Omit<HeaderMenuState, 'botCommands' | keyof OwnProps>> & {
  botCommands?: readonly AppBotCommand[];
};

/** The items of the header's menu. */
const HeaderMenuContainer = ({ chat, botCommands, ...state }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  if (!chat) return undefined;
  // Done here and not in the selector, where map would build a new array on every run.
  const commands = botCommands?.map(({ command }) => command);
  return <>{renderContextActions(getHeaderMenuItems(translate, { ...state, chat, botCommands: commands }))}</>;
};

export default memo(
  withGlobal<OwnProps>((global, { isMobile, isForForum, ...list }): StateProps => {
    const { chatId, threadId, type } = list;
    const chat = selectChat(global, chatId);
    // A restricted chat is treated like a missing one: without the chat prop, the component
    // returns early.
    if (!chat || chat.isRestricted) return {};

    const gate = selectChatGate(global, list);
    // The other kinds of message lists don't count as the main thread, even if their thread ID is
    // the same.
    const isMainThread = type === 'thread' && threadId === CHAT_MAIN_THREAD_ID;
    const canViewStatistics = isMainThread && selectChatFullInfo(global, chatId)?.canViewStatistics;
    // Someone who still has to join or ask to join gets neither the item for muting nor the one
    // for leaving. The other gates, such as starting a bot, don't matter for this.
    const isMember = gate !== 'join' && gate !== 'askToJoin';
    return {
      chat,
      user: selectUser(global, chatId),
      gate: isMobile || isForForum ? gate : undefined,
      isMuted: getIsChatMuted(chat, global.settings.byKey, selectNotifyExceptions(global)),
      isBlocked: selectIsUserBlocked(global, chatId),
      hasLinkedChat: Boolean(selectChatFullInfo(global, chatId)?.linkedChatId),
      canOfferTranslation:
        selectCanTranslateChat(global, chatId) && selectPeerFullInfo(global, chatId)?.isTranslationDisabled,
      canManage: selectCanManage(global, chatId),
      canViewInfo: chat.isForum && !selectIsProfileOpen(global, chatId, threadId),
      ...(chat.isForum && getTopicRights(chat, threadId)),
      pendingJoinRequests: isMainThread ? selectChatFullInfo(global, chatId)?.requestsPending : undefined,
      canSearch: type === 'thread',
      canCall: selectCanCall(global, chatId),
      voiceChatDoor: isMainThread ? selectVoiceChatDoor(global, chatId) : undefined,
      canMute: isMainThread && isMember && !selectIsCurrentUser(global, chatId),
      canViewBoosts:
        isMainThread && isChatChannel(chat) && (canViewStatistics || getHasAdminRight(chat, 'postStories')),
      canViewStatistics,
      canGiftPremium: Boolean(
        selectUserFullInfo(global, chatId)?.premiumGifts?.length && !selectIsPremiumPurchaseBlocked(global),
      ),
      canReport: isMainThread && selectCanReportChat(global, chatId),
      canLeave: isMainThread && isMember,
      botCommands: selectUserFullInfo(global, chatId)?.botInfo?.commands,
    };
  })(HeaderMenuContainer),
);

/**
 * True only if the info panel is shown and the current list is this very thread. The panel of
 * another topic in the same forum doesn't count, so the item for the info stays available.
 */
function selectIsProfileOpen(global: GlobalState, chatId: string, threadId: number) {
  const list = selectCurrentMessageList(global);
  const isOpen = list?.chatId === chatId && list.threadId === threadId;
  return isOpen && selectTabRecord(global).isChatInfoShown;
}

/**
 * Used for forums only; for other chats, the spread in the selector adds nothing. Creating a topic
 * takes one of three things: being the creator, no ban on managing topics, or the admin right for
 * it. Editing needs a topic that is known, so it is false as long as the thread ID isn't found
 * among the chat's topics.
 */
function getTopicRights(chat: AppChat, threadId: number) {
  const topic = chat.topics?.[threadId];
  return {
    canCreateTopic: Boolean(
      chat.isCreator || !isUserRightBanned(chat, 'manageTopics') || getHasAdminRight(chat, 'manageTopics'),
    ),
    canEditTopic: Boolean(topic && getCanManageTopic(chat, topic)),
  };
}
