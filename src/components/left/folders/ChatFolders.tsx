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
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { selectCurrentLimit, selectIsForumPanelOpen, selectTabRecord } from '../../../global/selectors';
import type { GlobalState } from '../../../global/types';
import { ALL_FOLDER_ID } from '../../../shared/constants';
import type { LeftColumnContent } from '../../../shared/enums';
import { clampValue } from '../../../shared/numbers';
import type { AppChatFolder } from '../../../shared/types';
import TabList, { type TabItem } from '../../ui/tabs/TabList';
import Transition from '../../ui/transitions/Transition';
import ChatList from '../chatList/ChatList';
import './ChatFolders.scss';

type OwnProps = {
  /** Behind another screen the list keeps still. */
  isActive: boolean;
  onLeftColumnContentChange: (content: LeftColumnContent) => void;
};

type StateProps = {
  chatFoldersById: Record<number, AppChatFolder>;
  orderedFolderIds?: number[];
  activeChatFolder: number;
  currentUserId?: string;
  shouldSkipHistoryAnimations?: boolean;
  hasArchivedChats: boolean;
  maxFolders: number;
  archiveSettings: GlobalState['archiveSettings'];
};

const ONLY_ALL_CHATS = [ALL_FOLDER_ID];
const DIGIT_CODE = /^Digit(\d)$/;

/** The chat list of the chosen folder, under a tab for each folder. */
const ChatFolders = ({
  isActive,
  onLeftColumnContentChange,
  chatFoldersById,
  orderedFolderIds,
  activeChatFolder,
  currentUserId,
  shouldSkipHistoryAnimations,
  hasArchivedChats,
  maxFolders,
  archiveSettings,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const transitionRef = usePersistentRef<HTMLDivElement>();
  const unreadCounters = useFolderUnreadCounters();

  useMountEffect(() => getActions().loadChatFolders());

  const folderIds = useMemo(
    () => orderedFolderIds?.filter((id) => id === ALL_FOLDER_ID || chatFoldersById[id]),
    [orderedFolderIds, chatFoldersById],
  );
  const shownFolderIds = folderIds?.length ? folderIds : ONLY_ALL_CHATS;
  const lastTab = shownFolderIds.length - 1;
  const activeTab = activeChatFolder > lastTab ? 0 : activeChatFolder;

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
        };
      }),
    [shownFolderIds, chatFoldersById, unreadCounters, maxFolders],
  );

  const switchTab = useStableCallback((index: number) => {
    getActions().setActiveChatFolder({ activeChatFolder: index }, { forceOnHeavyAnimation: true });
  });
  const showFirstFolder = useStableCallback(() => switchTab(0));

  useDeferredEffect(() => {
    if (folderIds && activeChatFolder > lastTab) showFirstFolder();
  }, [folderIds, activeChatFolder, lastTab]);

  const isAwayFromFirst = isActive && activeTab > 0;
  useDeferredEffect(() => (isAwayFromFirst ? attachEscHandler(showFirstFolder) : undefined), [isAwayFromFirst]);
  useHistoryLayer({ isActive: isAwayFromFirst, onBack: showFirstFolder });

  const swipe = useStableCallback((direction: GestureDirection) => {
    const isHorizontal = direction === GestureDirection.Left || direction === GestureDirection.Right;
    if (!isHorizontal || !lastTab || selectIsForumPanelOpen(getGlobal())) return false;

    const isForwards = (direction === GestureDirection.Left) !== Boolean(translate.isRtl);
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
    const digit = event.ctrlKey && event.shiftKey && DIGIT_CODE.exec(event.code)?.[1];
    if (!digit) return;

    if (digit === '0') {
      getActions().openChat({ id: currentUserId, shouldReplaceHistory: true });
    } else if (isActive && Number(digit) - 1 <= lastTab) {
      switchTab(Number(digit) - 1);
      event.preventDefault();
    }
  });
  useMountEffect(() => {
    // Before the message field, in which the user may be writing.
    document.addEventListener('keydown', handleKeyDown, true);
    return () => document.removeEventListener('keydown', handleKeyDown, true);
  });

  // Lists that were shown before follow the new order as well: no folder may have two.
  const renderList = useStableCallback((isActiveTab: boolean, _isFrom: boolean, tab: number) => {
    const folderId = shownFolderIds[tab];
    return (
      <ChatList
        key={folderId}
        folderType={folderId === ALL_FOLDER_ID ? 'all' : 'folder'}
        folderId={folderId}
        isActive={isActive && isActiveTab}
        canDisplayArchive={hasArchivedChats && !archiveSettings.isHidden}
        archiveSettings={archiveSettings}
        onLeftColumnContentChange={onLeftColumnContentChange}
      />
    );
  });

  const slideName = translate.isRtl ? 'slideOptimizedRtl' : 'slideOptimized';

  return (
    <div className="ChatFolders">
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
        activeKey={activeTab}
        renderCount={shownFolderIds.length}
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
      hasArchivedChats: Boolean(global.chats.listIds.archived?.length),
      maxFolders: selectCurrentLimit(global, 'dialogFilters'),
      archiveSettings: global.archiveSettings,
    };
  })(ChatFolders),
);
