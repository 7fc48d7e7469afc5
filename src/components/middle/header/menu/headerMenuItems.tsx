/*
 * Builds the list of actions in the header's menu from a plain description of the chat and the
 * user's rights. The conditions stand next to their items, items that don't apply are falsy and
 * get dropped, and the order of the array is the order in the menu. Two places use the result: an
 * open chat and the list of a forum's topics. Beside the latter, another chat may be open, so
 * handlers whose actions take no chat ID have to open the right chat first, or their items are
 * left out there.
 */
import Vexel from '../../../../framework';
import { getActions } from '../../../../global';
import {
  getCanAddContact,
  getCanDeleteChat,
  isChatChannel,
  isDeletedUser,
  isUserBot,
} from '../../../../global/helpers';
import { dropFalsy } from '../../../../shared/collections';
import { CHAT_MAIN_THREAD_ID } from '../../../../shared/constants';
import { ManagementScreens } from '../../../../shared/enums';
import type { TranslateFunction } from '../../../../shared/translateFunction';
import type { AppChat, AppUser } from '../../../../shared/types';
import CounterBadge from '../../../ui/counters/CounterBadge';
import type { ContextMenuAction } from '../../../ui/menus/contextActions';
import type { ChatGate } from '../../footer/chatGate';
import { getChatGateTitle, passChatGate } from '../../footer/chatGateButtons';
import { openChatSearch } from '../../search/openChatSearch';

export type HeaderMenuState = {
  chat: AppChat;
  /** The other person in a private chat. */
  user?: AppUser;
  threadId: number;
  isMobile?: boolean;
  /** The menu belongs to the list of a forum's topics, not to an open chat. */
  isForForum?: boolean;
  /** What the user has to do before writing. Missing when the header has a button for it. */
  gate?: ChatGate;
  isMuted?: boolean;
  isBlocked?: boolean;
  hasLinkedChat?: boolean;
  /** The user has turned off translations for this chat, so the menu can turn them on again. */
  canOfferTranslation?: boolean;
  canViewInfo?: boolean;
  canManage?: boolean;
  /** The number of people who ask to join. */
  pendingJoinRequests?: number;
  canCreateTopic?: boolean;
  canEditTopic?: boolean;
  canSearch?: boolean;
  canCall?: boolean;
  canMute?: boolean;
  voiceChatDoor?: 'join' | 'start';
  canGiftPremium?: boolean;
  canViewBoosts?: boolean;
  canViewStatistics?: boolean;
  canReport?: boolean;
  canLeave?: boolean;
  /** The names of the commands without their slashes. */
  botCommands?: readonly string[];
};

/**
 * The order here is the order in the menu, whatever order the bot lists its commands in. Other
 * commands of the bot get no item.
 */
const COMMAND_ITEMS = [
  { command: 'settings', langKey: 'BotSettings', icon: 'settings' },
  { command: 'privacy', langKey: 'Privacy', icon: 'privacy-policy' },
  { command: 'help', langKey: 'BotHelp', icon: 'help' },
] as const;

/**
 * Only reads the state and dispatches nothing until a handler is called. Flags may be missing, and
 * a missing flag means that its item is left out. The helper functions stand below the return,
 * which works because function declarations are hoisted.
 */
export function getHeaderMenuItems(translate: TranslateFunction, state: HeaderMenuState): ContextMenuAction[] {
  const { chat, user, threadId, isMobile, isForForum, gate, botCommands = [] } = state;
  const chatId = chat.id;
  const actions = getActions();
  const isChannel = isChatChannel(chat);
  const isBot = Boolean(user && isUserBot(user));
  // The main thread of a forum isn't a topic, although it has a thread ID like the topics.
  const isTopic = Boolean(chat.isForum) && threadId !== CHAT_MAIN_THREAD_ID;

  return dropFalsy<ContextMenuAction>([
    // In wider windows, the header has a button for the search, so the menu needs no item for it.
    isMobile &&
      !isForForum &&
      state.canSearch && { title: translate('Search'), icon: 'search', handler: openChatSearch },
    isForForum &&
      state.canCreateTopic && {
        title: translate('lng_forum_create_topic'),
        icon: 'comments',
        handler: () => actions.openCreateTopicPanel({ chatId }),
      },
    isForForum && state.canCreateTopic && { isSeparator: true, key: 'topic' },
    state.canViewInfo && {
      title: translate(isTopic ? 'lng_context_view_topic' : 'lng_context_view_group'),
      icon: 'info',
      // For a topic, this opens the info of that topic; for the whole forum, threadId is that of
      // the main thread.
      handler: () => actions.openThreadWithInfo({ chatId, threadId }),
    },
    state.canManage &&
      !state.canEditTopic && {
        title: translate('Edit'),
        icon: 'edit',
        // toggleManagement gets no chat ID, so the chat must be on the screen before. The force
        // flag is passed because showChat may just have opened the info.
        handler: () => {
          showChat();
          actions.toggleManagement({ force: true });
        },
      },
    state.canEditTopic && {
      title: translate('lng_forum_topic_edit'),
      icon: 'edit',
      // The ID of a topic is the ID of its thread. This item replaces the general one for editing,
      // so there are never two of them.
      handler: () => actions.openEditTopicPanel({ chatId, topicId: threadId }),
    },
    isMobile &&
      !isForForum &&
      chat.isForum &&
      !isTopic && {
        title: translate('Chat.ContextViewAsTopics'),
        icon: 'comments',
        // The way back from the view as messages, for small screens: it leaves the open chat,
        // clears the setting and then opens the list of topics.
        handler: () => {
          actions.openChat({ id: undefined });
          actions.setViewForumAsMessages({ chatId, isEnabled: false });
          actions.openForumPanel({ chatId });
        },
      },
    isForForum &&
      state.pendingJoinRequests && {
        title: translate(isChannel ? 'SubscribeRequests' : 'MemberRequests'),
        icon: 'user',
        appendix: <CounterBadge text={String(state.pendingJoinRequests)} />,
        // The request for the next screen names no chat either, so the thread is opened first.
        // With zero requests, the item is missing, because 0 is falsy.
        handler: () => {
          actions.openThread({ chatId, threadId });
          actions.requestNextManagementScreen({ screen: ManagementScreens.JoinRequests });
        },
      },
    isForForum &&
      !isTopic &&
      !chat.isForumAsMessages && {
        title: translate('lng_forum_view_as_messages'),
        icon: 'message',
        // The reverse of the item for viewing as topics: it opens the forum as a chat and stores
        // the choice.
        handler: () => {
          actions.openChat({ id: chatId });
          actions.setViewForumAsMessages({ chatId, isEnabled: true });
        },
      },
    gate && {
      title: getChatGateTitle(translate, gate, isChannel),
      icon: gate === 'startBot' || gate === 'restartBot' ? 'bots' : gate === 'unblock' ? 'unlock' : 'add-user',
      // Runs the same step as the button that the header shows when there is room for it. In that
      // case gate is missing, and so is this item.
      handler: () => passChatGate(gate, chatId),
    },
    user &&
      getCanAddContact(user) &&
      !isDeletedUser(user) && {
        title: translate('AddContact'),
        icon: 'add-user',
        handler: () => actions.openAddContactDialog({ userId: user.id }),
      },
    isMobile &&
      state.canCall && {
        title: translate('Call'),
        icon: 'phone',
        // In a private chat, the chat and the person share one ID, so chatId can be passed as
        // userId. The item for voice calls is limited to mobile, the one for video calls isn't.
        handler: () => actions.requestMasterAndRequestCall({ userId: chatId }),
      },
    state.canCall && {
      title: translate('VideoCall'),
      icon: 'video-outlined',
      handler: () => actions.requestMasterAndRequestCall({ userId: chatId, isVideo: true }),
    },
    state.canMute &&
      (state.isMuted
        ? {
            title: translate('ChatsUnmute'),
            icon: 'unmute',
            // Unmuting takes effect at once, while muting opens a dialog first, hence the dots in
            // its title.
            handler: () => actions.updateChatMutedState({ chatId, isMuted: false }),
          }
        : {
            title: `${translate('ChatsMute')}...`,
            icon: 'mute',
            handler: () => actions.openChatDialog({ dialog: 'mute', chatId }),
          }),
    state.voiceChatDoor && {
      title: translate(state.voiceChatDoor === 'join' ? 'VoipGroupJoinCall' : 'StartVoipChat'),
      icon: 'microphone',
      // The same item either enters a voice chat that is already there or creates one.
      handler: () =>
        state.voiceChatDoor === 'join'
          ? actions.requestMasterAndJoinGroupCall({ chatId })
          : actions.createGroupCall({ chatId }),
    },
    state.hasLinkedChat && {
      title: translate(isChannel ? 'ViewDiscussion' : 'lng_profile_view_channel'),
      icon: isChannel ? 'comments' : 'channel',
      // The link works in both directions: from a channel to its discussion group, and from the
      // group to its channel.
      handler: () => actions.openLinkedChat({ id: chatId }),
    },
    !isForForum && {
      title: translate('ReportSelectMessages'),
      icon: 'select',
      // The action takes no chat ID, so the item is left out beside a list of topics, where it
      // could hit another chat.
      handler: () => actions.enterMessageSelectMode(),
    },
    state.canViewBoosts && {
      title: translate('Boosts'),
      icon: 'boost',
      handler: () => actions.openBoostStatistics({ chatId }),
    },
    state.canViewStatistics && {
      title: translate('Statistics'),
      icon: 'poll',
      // Like the management, the statistics are toggled without a chat ID, so the chat comes
      // first.
      handler: () => {
        showChat();
        actions.toggleStatistics();
      },
    },
    state.canOfferTranslation && {
      title: translate('lng_context_translate'),
      icon: 'language',
      handler: () => actions.togglePeerTranslations({ chatId, isEnabled: true }),
    },
    state.canReport && {
      title: translate('ReportPeer.Report'),
      icon: 'flag',
      handler: () => actions.openChatDialog({ dialog: 'report', chatId }),
    },
    ...COMMAND_ITEMS.filter(({ command }) => botCommands.includes(command)).map(
      ({ command, langKey, icon }): ContextMenuAction => ({
        title: translate(langKey),
        icon,
        // The state holds names without slashes, and the slash is added only for sending: "help"
        // becomes "/help".
        handler: () => actions.sendBotCommand({ command: `/${command}` }),
      }),
    ),
    state.canGiftPremium && {
      title: translate('GiftPremium'),
      icon: 'gift',
      handler: () => actions.openGiftPremiumModal({ forUserId: chatId }),
    },
    user && !user.isSelf && !gate && getBlockItem(),
    state.canLeave && { isSeparator: true, key: 'leave' },
    state.canLeave && {
      title: getLeaveTitle(),
      icon: 'delete',
      destructive: true,
      // Opens a dialog instead of leaving at once.
      handler: () => actions.openChatDialog({ dialog: 'delete', chatId }),
    },
  ]);

  /** Beside a forum's topic list, another chat may be open. */
  function showChat() {
    // Does nothing in the menu of an open chat, which is on the screen already.
    if (isForForum) actions.openThreadWithInfo({ chatId, threadId });
  }

  // Only called for private chats with someone else, so chatId is also the ID of the user. It
  // isn't used together with a gate, which would otherwise put two items for unblocking or
  // restarting into one menu. Bots and people get different words, and blocked bots are restarted
  // instead of just unblocked.
  function getBlockItem(): ContextMenuAction {
    const userId = chatId;
    if (!state.isBlocked) {
      return {
        title: translate(isBot ? 'Bot.Stop' : 'BlockUser'),
        icon: 'hand-stop',
        handler: () => actions.blockUser({ userId }),
      };
    }
    return isBot
      ? { title: translate('BotRestart'), icon: 'bots', handler: () => actions.restartBot({ chatId }) }
      : { title: translate('Unblock'), icon: 'unlock', handler: () => actions.unblockUser({ userId }) };
  }

  // The order of the checks matters: a private chat is handled first, and the words for leaving
  // are used only if the user can't delete the group or channel.
  function getLeaveTitle() {
    if (user) return translate('DeleteChatUser');
    if (getCanDeleteChat(chat)) return translate('GroupInfo.DeleteAndExit');
    return translate(isChannel ? 'LeaveChannel' : 'Group.LeaveGroup');
  }
}
