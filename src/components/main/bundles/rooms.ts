/*
 * Maps each room name to a dynamic import and to the component and action names that lead to it,
 * then derives types from the same table. `roomContainers` makes one container for each name in
 * `components`, and the browser test loads each room and compares the actions it newly handles
 * with `actions`. So an entry and the module it loads have to change together. Component names
 * must be unique across the rooms, because the containers end up in one object, where a later one
 * would replace an earlier one of the same name.
 */
import type { ActionPayloads } from '../../../global/actionPayloads';

/** A part of the page that loads by itself, when one of its components opens or one of its actions is called. */
export type Room = {
  /** The module exports the components, and imports what handles the actions. */
  load: () => Promise<object>;
  /** What the Extra bundle offers under the same names. */
  components?: readonly string[];
  /** What only this room handles. Updates of the server can't wait for a room, so their handlers load with the chats. */
  actions?: readonly (keyof ActionPayloads)[];
};

/**
 * `satisfies` checks each entry against `Room`, including that the action names exist, but keeps
 * the exact keys. With a type annotation instead, `RoomName` would be just `string`. An action
 * belongs to one entry only: the test loads the rooms in this order and leaves out actions that
 * were handled before, so a second entry with the same action would fail.
 */
export const ROOMS = {
  attachments: {
    // Importing this table loads no room, since `import()` runs only when `load` is called. The
    // path must stay a literal, from which TypeScript gets the module's type for `RoomModules`.
    load: () => import('../../composer/attachments/room'),
    components: ['AttachmentModal', 'DropArea'],
    actions: ['updateAttachmentSettings'],
  },
  bots: {
    load: () => import('../../composer/bots/room'),
    components: ['BotSuggestions'],
    actions: [
      'clickBotInlineButton',
      'loadTopInlineBots',
      'queryInlineBot',
      'resetAllInlineBots',
      'resetInlineBot',
      'startBot',
      'switchBotInline',
    ],
  },
  calendar: {
    // Both components come from one module, so once either has loaded it, the other needs no
    // further download.
    load: () => import('../../modals/calendar/room'),
    components: ['CalendarModal', 'HistoryCalendar'],
    actions: ['searchMessagesByDate'],
  },
  chat: {
    // Sending and loading reactions is handled here, while the `reactions` room handles only the
    // opening and closing of its picker and list. So `toggleReaction` needs this room and not that
    // one.
    load: () => import('../../middle/room'),
    components: ['OpenChat'],
    actions: [
      'animateUnreadReaction',
      'clearRecentReactions',
      'fetchUnreadReactions',
      'focusNextReaction',
      'interactWithAnimatedEmoji',
      'loadAvailableReactions',
      'loadMessageReactions',
      'loadReactors',
      'loadRecentReactions',
      'loadTopReactions',
      'readAllReactions',
      'sendDefaultReaction',
      'sendEmojiInteraction',
      'sendWatchingEmojiInteraction',
      'setDefaultReaction',
      'startActiveReaction',
      'stopActiveEmojiInteraction',
      'stopActiveReaction',
      'toggleReaction',
    ],
  },
  chatDialogs: { load: () => import('../../modals/chat/room'), components: ['ChatDialog'] },
  chatSearch: {
    load: () => import('../../middle/search/room'),
    components: ['MobileSearch'],
    actions: [
      'closeLocalTextSearch',
      'openLocalTextSearch',
      'searchMediaMessagesLocal',
      'searchTextMessagesLocal',
      'setLocalMediaSearchType',
      'setLocalTextSearchQuery',
    ],
  },
  confetti: {
    // A small example of a complete room: its module imports `actions/ui/confetti` for the handler
    // and exports `ConfettiContainer` under exactly the name listed here.
    load: () => import('../confetti/room'),
    components: ['ConfettiContainer'],
    actions: ['requestConfetti'],
  },
  forum: {
    load: () => import('../../left/forum/room'),
    components: ['ForumPanel'],
    actions: [
      'closeCreateTopicPanel',
      'closeEditTopicPanel',
      'createTopic',
      'deleteTopic',
      'editTopic',
      'leaveTopic',
      'markTopicRead',
      'openCreateTopicPanel',
      'openEditTopicPanel',
      'setViewForumAsMessages',
      'toggleForum',
      'toggleTopicPinned',
      'updateTopicMutedState',
    ],
  },
  language: { load: () => import('../../modals/language/room'), components: ['ChatLanguageModal'] },
  limits: { load: () => import('../../premium/limits/room'), components: ['PremiumLimitReachedModal'] },
  management: {
    // `toggleManagement`, `closeManagement` and `requestNextManagementScreen` are not among these
    // actions, because the `right` room handles them.
    load: () => import('../../management/room'),
    components: ['Management'],
    actions: [
      'checkPublicLink',
      'deleteExportedChatInvite',
      'deleteRevokedExportedChatInvites',
      'editExportedChatInvite',
      'exportChatInvite',
      'loadChatInviteImporters',
      'loadChatInviteRequesters',
      'loadExportedChatInvites',
      'resetManagementError',
      'setEditingExportedInvite',
      'setOpenedInviteInfo',
      'updatePrivateLink',
      'updatePublicLink',
    ],
  },
  map: {
    // The room handles the action that opens its own modal, so the first call of `openMapModal`
    // has to wait for this module.
    load: () => import('../../modals/map/room'),
    components: ['MapModal'],
    actions: ['openMapModal', 'closeMapModal'],
  },
  newChat: {
    load: () => import('../../left/newChat/room'),
    components: ['InviteViaLinkModal', 'NewChat'],
    actions: ['closeInviteViaLinkModal', 'createChannel', 'createGroupChat', 'resetChatCreation'],
  },
  newContact: {
    load: () => import('../../modals/newContact/room'),
    components: ['NewContactModal'],
    actions: ['closeNewContactDialog', 'openAddContactDialog', 'openNewContactDialog'],
  },
  reactions: {
    load: () => import('../../middle/message/reactions/room'),
    components: ['ReactionPicker', 'ReactorListModal'],
    actions: ['openMessageReactionPicker', 'closeReactionPicker', 'openReactorListModal', 'closeReactorListModal'],
  },
  symbols: {
    load: () => import('../../common/symbols/room'),
    components: ['StatusPickerMenu', 'SymbolMenu'],
    actions: ['addRecentEmoji', 'addRecentCustomEmoji', 'clearRecentCustomEmoji'],
  },
  stickerSet: { load: () => import('../../modals/stickerSet/room'), components: ['StickerSetModal'] },
  stickers: {
    // Without `components` the room gets no container, so only a call of one of its actions loads
    // it. `openStickerSet` and `closeStickerSetModal` are handled here, although `StickerSetModal`
    // itself belongs to the `stickerSet` room.
    load: () => import('../../../actions/stickers/room'),
    actions: [
      'addRecentSticker',
      'clearCustomEmojiForEmoji',
      'clearRecentStickers',
      'clearStickersForEmoji',
      'closeStickerSetModal',
      'faveSticker',
      'loadAddedStickers',
      'loadAnimatedEmojis',
      'loadCustomEmojiForEmoji',
      'loadDefaultStatusIcons',
      'loadDefaultTopicIcons',
      'loadEmojiKeywords',
      'loadFavoriteStickers',
      'loadFeaturedEmojiStickers',
      'loadFeaturedStickers',
      'loadGenericEmojiEffects',
      'loadGreetingStickers',
      'loadPremiumGifts',
      'loadPremiumSetStickers',
      'loadPremiumStickers',
      'loadRecentEmojiStatuses',
      'loadRecentStickers',
      'loadSavedGifs',
      'loadStickerSets',
      'loadStickers',
      'loadStickersForEmoji',
      'openStickerSet',
      'removeRecentSticker',
      'reorderStickerSets',
      'saveGif',
      'searchMoreGifs',
      'setEmojiStatus',
      'setGifSearchQuery',
      'setStickerSearchQuery',
      'toggleStickerSet',
      'unfaveSticker',
    ],
  },
  mediaViewer: { load: () => import('../../mediaViewer/room'), components: ['MediaViewer'] },
  poll: { load: () => import('../../composer/poll/room'), components: ['PollModal'] },
  releaseNote: {
    load: () => import('../../../actions/messages/releaseNote/room'),
    actions: ['checkVersionNotification'],
  },
  report: {
    load: () => import('../../modals/report/room'),
    components: ['ReportModal'],
    actions: ['reportMessages', 'reportPeer', 'reportProfilePhoto', 'reportStory'],
  },
  right: {
    load: () => import('../../right/room'),
    components: ['RightColumn'],
    actions: [
      'addChatMembers',
      'closeManagement',
      'closePollResults',
      'loadMoreMembers',
      'loadPollOptionResults',
      'openPollResults',
      'requestNextManagementScreen',
      'resetNextProfileTab',
      'setNewChatMembersDialogState',
      'toggleManagement',
    ],
  },
  search: { load: () => import('../../left/search/room'), components: ['LeftSearch'] },
  sendAs: { load: () => import('../../composer/sendAs/room'), components: ['SendAsMenu'] },
  story: {
    load: () => import('../../story/room'),
    components: ['StoryViewer'],
    actions: [
      'closeStoryViewer',
      'copyStoryLink',
      'openNextStory',
      'openPreviousStory',
      'openStoryViewer',
      'openStoryViewerByUsername',
      'setStoryViewerMuted',
    ],
  },
  suggestions: { load: () => import('../../composer/suggestions/room'), components: ['Suggestions'] },
  settings: {
    load: () => import('../../settings/room'),
    components: ['Settings'],
    actions: [
      'addChatFolder',
      'closeShareChatFolderModal',
      'createChatlistInvite',
      'deleteChatlistInvite',
      'editChatlistInvite',
      'foldersDispatch',
      'loadChatlistInvites',
      'loadRecommendedChatFolders',
      'openEditChatFolder',
      'openShareChatFolderModal',
      'saveEditedFolder',
      'sortChatFolders',
    ],
  },
  sharedFolders: {
    // The actions for chat folders are split between two rooms: `deleteChatFolder` is handled
    // here, next to its dialog, but `addChatFolder` and `sortChatFolders` in `settings`.
    load: () => import('../../modals/folders/room'),
    components: ['ChatlistModal', 'DeleteFolderDialog'],
    actions: [
      'checkChatlistInvite',
      'closeChatlistModal',
      'closeDeleteChatFolderModal',
      'deleteChatFolder',
      'joinChatlistInvite',
      'leaveChatlist',
      'openDeleteChatFolderModal',
    ],
  },
  userSearch: { load: () => import('../../../actions/search/people'), actions: ['setUserSearchQuery'] },
} satisfies Record<string, Room>;

/**
 * Grows with the table by itself. `Object.entries` gives the keys back as plain strings, which is
 * why `roomContainers` has to cast them to this type.
 */
export type RoomName = keyof typeof ROOMS;
/**
 * The types come from the modules themselves and not from the `components` lists, whose names are
 * ordinary strings to the compiler.
 */
export type RoomModules = { [Name in RoomName]: Awaited<ReturnType<(typeof ROOMS)[Name]['load']>> };

type AnyRoomModule = RoomModules[RoomName];
/**
 * The condition is applied to each module of the union separately. A plain `keyof` of a union
 * gives only the keys that all its members share, so for a module with `MapModal` and one with
 * `PollModal` it would give `never`, while this gives both names.
 */
type ExportName<Module> = Module extends object ? keyof Module : never;
/** The components of all rooms by name. */
export type RoomComponents = {
  /**
   * `Extract` keeps the modules that export this name, and the index then takes the type of that
   * export. For `MapModal` only the module of the `map` room is left.
   */
  [Name in ExportName<AnyRoomModule>]: Extract<AnyRoomModule, Record<Name, unknown>>[Name];
};
