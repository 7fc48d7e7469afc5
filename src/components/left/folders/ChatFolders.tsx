/*
 * Shows one tab for each folder and, below, the chat list of the active one. The global state
 * holds the active tab as a position, which is mapped to a folder id for the lists. Tab presses,
 * swipes, digit keys, Escape and the back action all go through switchTab, which changes that
 * position, and the new state then moves the Transition to another slot. The handlers are stable
 * callbacks, so listeners that are attached once still work with current values.
 */
import { useFolderUnreadCounters } from '../../../app/hooks/folderHooks';
import Vexel, {
  attachEscHandler,
  attachGestureCapture,
  GestureDirection,
  HAS_COARSE_POINTER,
  memo,
  useDeferredEffect,
  useHistoryLayer,
  useMemo,
  useMountEffect,
  usePersistentRef,
  usePreviousValue,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { getFolderIdsOfTabs } from '../../../global/helpers';
import { selectCurrentLimit, selectIsForumPanelOpen, selectTabRecord } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { ALL_FOLDER_ID } from '../../../shared/constants';
import type { LeftColumnContent } from '../../../shared/enums';
import { clampValue } from '../../../shared/numbers';
import type { AppChatFolder } from '../../../shared/types';
import TabList, { type TabItem } from '../../ui/tabs/TabList';
import Transition from '../../ui/transitions/Transition';
import ChatList from '../chatList/ChatList';
import StoryRibbon from '../ribbon/StoryRibbon';
import { makeFolderActions } from './makeFolderActions';
import './ChatFolders.scss';

type OwnProps = {
  /** False while another screen covers the list. It then ignores keys and doesn't update. */
  isActive: boolean;
  onLeftColumnContentChange: (content: LeftColumnContent) => void;
};

type StateProps = {
  chatFoldersById: Record<number, AppChatFolder>;
  /**
   * While this is undefined, a placeholder takes the room of the tabs, and an active position that
   * is out of range is not corrected.
   */
  orderedFolderIds?: number[];
  /**
   * A position in the row of tabs, not a folder id.
   */
  activeChatFolder: number;
  currentUserId?: string;
  shouldSkipHistoryAnimations?: boolean;
  /** Whether there are archived chats, or people whose stories are hidden. */
  hasArchive: boolean;
  /**
   * Compared with the position of a tab, in which the tab of all chats counts too.
   */
  maxFolders: number;
  archiveSettings: GlobalState['archiveSettings'];
};

/**
 * Tests the code of the key and not its character, because with Shift held a digit key gives a
 * symbol that depends on the layout.
 */
const DIGIT_CODE = /^Digit(\d)$/;

/** The tabs of the folders, and the chats of the chosen folder. */
const ChatFolders = ({
  isActive,
  onLeftColumnContentChange,
  chatFoldersById,
  orderedFolderIds,
  activeChatFolder,
  currentUserId,
  shouldSkipHistoryAnimations,
  hasArchive,
  maxFolders,
  archiveSettings,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const transitionRef = usePersistentRef<HTMLDivElement>();
  const unreadCounters = useFolderUnreadCounters();

  useMountEffect(() => getActions().loadChatFolders());

  const shownFolderIds = useMemo(
    () => getFolderIdsOfTabs({ byId: chatFoldersById, orderedIds: orderedFolderIds }),
    [orderedFolderIds, chatFoldersById],
  );
  const lastTab = shownFolderIds.length - 1;
  // Covers the renders between the loss of a folder and the effect below that corrects the stored
  // position. Without it, shownFolderId would be undefined there.
  const activeTab = activeChatFolder > lastTab ? 0 : activeChatFolder;

  // The first maxFolders positions are open and later ones are locked, except for the tab of all
  // chats, which stays open wherever it stands. That tab has no context menu either. Its short
  // title is used only in the first position.
  const tabs = useMemo(
    () =>
      shownFolderIds.map((id, index): TabItem => {
        const { chatsCount, notificationsCount } = unreadCounters[id] ?? {};
        const allChatsTitle = index ? 'FilterAllChats' : 'FilterAllChatsShort';
        return {
          id,
          title: id === ALL_FOLDER_ID ? allChatsTitle : chatFoldersById[id].title,
          badgeCount: chatsCount,
          isBadgeActive: Boolean(notificationsCount),
          isBlocked: id !== ALL_FOLDER_ID && index >= maxFolders,
          getContextActions: id === ALL_FOLDER_ID ? undefined : () => makeFolderActions(translate, id),
        };
      }),
    [shownFolderIds, chatFoldersById, unreadCounters, maxFolders, translate],
  );

  const switchTab = useStableCallback((index: number) => {
    getActions().setActiveChatFolder({ activeChatFolder: index }, { forceOnHeavyAnimation: true });
  });
  const showFirstFolder = useStableCallback(() => switchTab(0));

  // Writes the fallback of activeTab back to the state. It waits for the order of the folders,
  // since before that a remembered position may merely seem too high.
  useDeferredEffect(() => {
    if (orderedFolderIds && activeChatFolder > lastTab) showFirstFolder();
  }, [orderedFolderIds, activeChatFolder, lastTab]);

  // Escape and back return to the first tab, so they are claimed only while another tab is open
  // and nothing covers the list. Otherwise they are left to other handlers.
  const isAwayFromFirst = isActive && activeTab > 0;
  useDeferredEffect(
    () => (isAwayFromFirst ? attachEscHandler(showFirstFolder, '#LeftColumn') : undefined),
    [isAwayFromFirst],
  );
  useHistoryLayer({ isActive: isAwayFromFirst, onBack: showFirstFolder });

  // Returns false for a swipe that it leaves alone: a vertical one, one with a single tab, or one
  // while the forum panel is open. At either end it still returns true, although the position
  // doesn't change.
  const swipe = useStableCallback((direction: GestureDirection) => {
    const isHorizontal = direction === GestureDirection.Left || direction === GestureDirection.Right;
    if (!isHorizontal || !lastTab || selectIsForumPanelOpen(getGlobal())) return false;

    // A swipe to the left goes forwards in a left-to-right layout and backwards in a right-to-left
    // one.
    const isForwards = (direction === GestureDirection.Left) !== Boolean(translate.isRtl);
    // With three tabs, going forwards from position 2 gives 3, which is clamped to 2.
    switchTab(clampValue(activeTab + (isForwards ? 1 : -1), 0, lastTab));
    return true;
  });
  useDeferredEffect(() => {
    if (!HAS_COARSE_POINTER) return undefined;
    return attachGestureCapture(transitionRef.current!, {
      selectorToPreventScroll: '.chat-list',
      onSwipe: (_event, direction) => swipe(direction),
    });
  }, []);

  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    const digit = event.ctrlKey && event.shiftKey && !event.altKey && DIGIT_CODE.exec(event.code)?.[1];
    if (!digit) return;

    // The digit is a string, so '0' is truthy and gets past the check above. This key opens the
    // chat with the user's own id and works even while the list is covered. Digits 1 to 9 mean
    // positions 0 to 8.
    if (digit === '0') {
      getActions().openChat({ id: currentUserId, shouldReplaceHistory: true });
    } else if (isActive && Number(digit) - 1 <= lastTab) {
      switchTab(Number(digit) - 1);
      event.preventDefault();
    }
  });
  useMountEffect(() => {
    // The capture phase comes before the handlers of the composer, which may have the focus.
    document.addEventListener('keydown', handleKeyDown, true);
    // The capture flag has to be the same as when the listener was added, or the browser would not
    // find it and the listener would stay.
    return () => document.removeEventListener('keydown', handleKeyDown, true);
  });

  // The Transition passes its slot number as the folder id. Folder ids may have gaps, and a slot
  // without a folder renders nothing: with ids 0, 2 and 3 there are four slots, and slot 1 is
  // empty.
  const renderList = useStableCallback((isShown: boolean, _isFrom: boolean, folderId: number) => {
    if (!shownFolderIds.includes(folderId)) return undefined;
    return (
      <ChatList
        folderType={folderId === ALL_FOLDER_ID ? 'all' : 'folder'}
        folderId={folderId}
        isActive={isActive && isShown}
        canDisplayArchive={hasArchive && !archiveSettings.isHidden}
        archiveSettings={archiveSettings}
        onLeftColumnContentChange={onLeftColumnContentChange}
      />
    );
  });

  // The id of a folder is also the slot of its list, so lists stay in place when the order of the tabs changes.
  const shownFolderId = shownFolderIds[activeTab];
  // On the first render there is no former folder, so the shown one stands in and the direction is
  // forwards. The operator must be ?? because 0 is a valid id.
  const formerFolderId = usePreviousValue(shownFolderId) ?? shownFolderId;
  // Both positions are taken from the current order. A folder that has just been deleted has
  // position -1, so leaving it counts as forwards.
  const isBackwards = shownFolderIds.indexOf(formerFolderId) > activeTab;
  const slideName = translate.isRtl ? 'slideOptimizedRtl' : 'slideOptimized';

  return (
    <div className="ChatFolders">
      <StoryRibbon />
      {lastTab > 0 && (
        <TabList
          tabs={tabs}
          areFolders
          activeTab={activeTab}
          contextRootElementSelector="#LeftColumn"
          onSwitchTab={switchTab}
        />
      )}
      {!orderedFolderIds && <div className="tabs-placeholder" />}
      <Transition
        ref={transitionRef}
        name={shouldSkipHistoryAnimations ? 'none' : slideName}
        activeKey={shownFolderId}
        direction={isBackwards ? -1 : 1}
        renderCount={Math.max(...shownFolderIds) + 1}
        shouldWrap
      >
        {renderList}
      </Transition>
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    const { activeChatFolder, shouldSkipHistoryAnimations } = selectTabRecord(global);
    return {
      chatFoldersById: global.chatFolders.byId,
      orderedFolderIds: global.chatFolders.orderedIds,
      activeChatFolder,
      currentUserId: global.currentUserId,
      shouldSkipHistoryAnimations,
      hasArchive: Boolean(global.chats.listIds.archived?.length || global.stories.orderedPeerIds.archived.length),
      maxFolders: selectCurrentLimit(global, 'dialogFilters'),
      archiveSettings: global.archiveSettings,
    };
  })(ChatFolders),
);
