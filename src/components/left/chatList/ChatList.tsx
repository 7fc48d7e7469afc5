/*
 * Renders the chats of one folder, of the archive or of all chats, and opens chats from it by key
 * or by a file held over a row. The ordered ids from the folder hook feed the rows, the shortcuts
 * and the choice between the loading and the empty notice. What stands above the rows varies in
 * height, so its height is added up and passed to the row list. Both intersection pools watch the
 * same scroll container, and their observe functions go to each row. Keys and drags end in global
 * actions, or in the callback that switches the column to the archive.
 */
import { useFolderOrderedIds } from '../../../app/hooks/folderHooks';
import Vexel, {
  memo,
  PLATFORM_IS_MACOS,
  RUNS_AS_APP,
  useDebouncedFunction,
  useDeferredEffect,
  useIntersectionPool,
  useKeyboardShortcuts,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions } from '../../../global';
import { getChatOrder, getPinnedChatsCount } from '../../../global/folderManager';
import { ALL_FOLDER_ID, ARCHIVED_FOLDER_ID, CHAT_HEIGHT_PX } from '../../../shared/constants';
import { LeftColumnContent } from '../../../shared/enums';
import RowList from '../../common/rows/RowList';
import Loading from '../../ui/placeholders/Loading';
import Chat from '../chatRow/Chat';
import { useStoryRibbonOverscroll } from '../ribbon/useStoryRibbonOverscroll';
import ArchiveRow, { type ArchiveSettings, getArchiveRowHeight } from './ArchiveRow';
import EmptyFolderNotice from './EmptyFolderNotice';
import UnconfirmedSessionNotice from './UnconfirmedSessionNotice';

type OwnProps = {
  folderType: 'all' | 'archived' | 'folder';
  /** The id of a folder that the user has created. */
  folderId?: number;
  /** Whether the list is visible. Other lists ignore keys, and don't follow changes of the chats. */
  isActive: boolean;
  /**
   * Only has an effect if `folderType` is 'all'.
   */
  canDisplayArchive?: boolean;
  archiveSettings: ArchiveSettings;
  onLeftColumnContentChange: (content: LeftColumnContent) => void;
};

const INTERSECTION_THROTTLE_MS = 200;
const NEAR_ROWS = 2;
const DRAG_OPEN_DELAY_MS = 500;
/**
 * Digits 1 to 8 can open a row, while 9 and 0 are ignored.
 */
const LAST_DIGIT_KEY = 8;
/**
 * There is no entry for 'folder', whose list gets no label.
 */
const LABELS = { all: 'FilterAllChats', archived: 'ArchivedChats' };

/** The chats of a folder. Only rows near the visible part are rendered. */
const ChatList = ({
  folderType,
  folderId = folderType === 'archived' ? ARCHIVED_FOLDER_ID : ALL_FOLDER_ID,
  isActive,
  canDisplayArchive,
  archiveSettings,
  onLeftColumnContentChange,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const isArchiveShown = folderType === 'all' && Boolean(canDisplayArchive);
  const orderedIds = useFolderOrderedIds(folderId, isActive);
  // Stays 0 until the notice reports its height, and returns to 0 when the notice goes.
  const [noticeHeight, setNoticeHeight] = useState(0);

  const containerRef = usePersistentRef<HTMLDivElement>();
  const { observe } = useIntersectionPool({ rootRef: containerRef, throttleMs: INTERSECTION_THROTTLE_MS });
  // The margin widens the watched area by two row heights, so a row is reported before it scrolls
  // into view.
  const { observe: observeNearness } = useIntersectionPool({
    rootRef: containerRef,
    margin: NEAR_ROWS * CHAT_HEIGHT_PX,
  });

  useStoryRibbonOverscroll(containerRef, folderType === 'archived', !isActive);

  const openArchive = useStableCallback(() => onLeftColumnContentChange(LeftColumnContent.Archived));

  // A hidden or empty list leaves the event alone, so the key keeps its default effect there.
  const openNextChat = useStableCallback((event: KeyboardEvent, targetIndexDelta: number) => {
    if (!isActive || !orderedIds?.length) return;
    event.preventDefault();
    getActions().openNextChat({ targetIndexDelta, orderedIds });
  });
  useKeyboardShortcuts({
    'Alt+ArrowUp': (event) => openNextChat(event, -1),
    'Alt+ArrowDown': (event) => openNextChat(event, 1),
  });

  // The listener sits on the document, so it must go when the list is hidden, or several lists
  // would answer the same key. The handler reads the ids and the archive settings from this
  // closure. They have to be dependencies, or the digits would point to an outdated order.
  useDeferredEffect(() => {
    if (!isActive || !orderedIds?.length || !RUNS_AS_APP) return undefined;

    function handleKeyDown(event: KeyboardEvent) {
      // `code` names the physical key, so 'Digit3' gives 3 in any keyboard layout. Other keys give
      // 0, as 'Digit0' does, and the check below drops them.
      const digit = event.code.startsWith('Digit') ? Number(event.code.slice(-1)) : 0;
      const hasControlKey = PLATFORM_IS_MACOS ? event.metaKey : event.ctrlKey;
      if (!hasControlKey || event.shiftKey || event.altKey || !digit || digit > LAST_DIGIT_KEY) return;

      // The archive counts as the first row, unless it is minimized.
      const isArchiveFirst = isArchiveShown && !archiveSettings.isMinimized;
      if (isArchiveFirst && digit === 1) {
        openArchive();
        return;
      }
      // With the archive first, digit 2 gives index 0 and digit 8 gives index 6. Without it, digit
      // 1 gives index 0. Past the end of the list the id is undefined, and nothing opens.
      const id = orderedIds![isArchiveFirst ? digit - 2 : digit - 1];
      if (id) getActions().openChat({ id, shouldReplaceHistory: true });
    }

    document.addEventListener('keydown', handleKeyDown);
    return () => document.removeEventListener('keydown', handleKeyDown);
  }, [isActive, orderedIds, isArchiveShown, archiveSettings]);

  // If the user holds a dragged file over a row, its chat opens, so that the file can be dropped there.
  const hoveredIdRef = usePersistentRef<string>();
  const openHovered = useDebouncedFunction(
    () => {
      // The id is read when the delayed function runs, not when it is requested, so clearing the
      // ref in the meantime cancels the opening. Emptying it here keeps a later run from opening
      // the same chat again.
      const id = hoveredIdRef.current;
      hoveredIdRef.current = undefined;
      if (id) getActions().openChat({ id, shouldReplaceHistory: true });
    },
    [],
    DRAG_OPEN_DELAY_MS,
    true,
  );
  // Entering another row replaces the id, so the last row entered wins.
  const handleChatDragEnter = useStableCallback((chatId: string) => {
    hoveredIdRef.current = chatId;
    openHovered();
  });
  const handleDragLeave = useStableCallback((event: DragEvent) => {
    // Only leaving at the sides cancels. With edges at 70 and 370, a `clientX` of 370 clears the
    // id and 369 keeps it, because moving up or down from row to row must not cancel the hover.
    const { left, right } = containerRef.current!.getBoundingClientRect();
    // The pointer crosses other rows on its way to the open chat. These must not open.
    if (event.clientX >= right || event.clientX <= left) hoveredIdRef.current = undefined;
  });

  // The pinned chats lead the ids. With 3 of them, the indexes 0 to 2 are pinned and serve as
  // their own order keys, while later rows use the order of the chat.
  const pinnedCount = getPinnedChatsCount(folderId);

  // Rows of the archive get no `folderId`, so they follow the state whichever folder is shown.
  // Missing ids mean that the list is loading and an empty array means an empty folder, so the two
  // notices can't appear together.
  return (
    <RowList
      ref={containerRef}
      className="chat-list"
      label={folderType === 'folder' ? undefined : translate(LABELS[folderType])}
      ids={orderedIds}
      isInSight={isActive}
      rowHeight={CHAT_HEIGHT_PX}
      headHeight={noticeHeight + (isArchiveShown ? getArchiveRowHeight(archiveSettings) : 0)}
      renderRow={(chatId, index) => (
        <Chat
          chatId={chatId}
          isPinned={index < pinnedCount}
          folderId={folderType === 'archived' ? undefined : folderId}
          observeIntersection={observe}
          observeNearness={observeNearness}
          onDragEnter={handleChatDragEnter}
        />
      )}
      getOrderKey={(chatId, index) => (index < pinnedCount ? index : getChatOrder(chatId))}
      onDragLeave={handleDragLeave}
    >
      {folderType === 'all' && <UnconfirmedSessionNotice onHeightChange={setNoticeHeight} />}
      {isArchiveShown && <ArchiveRow settings={archiveSettings} onClick={openArchive} onDragEnter={openArchive} />}
      {!orderedIds && <Loading />}
      {orderedIds?.length === 0 && <EmptyFolderNotice folderId={folderType === 'folder' ? folderId : undefined} />}
    </RowList>
  );
};

export default memo(ChatList);
