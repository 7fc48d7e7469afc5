/*
 * Draws the row that stands for the archive, either as a slim line or at the full height of a chat
 * with a preview of the first titles. The order and the unread counter come from the folder hooks,
 * and the settings from the parent. The context menu changes the settings through a global action
 * rather than in local state, so the row changes when new settings are passed in.
 */
import { useFolderOrderedIds, useFolderUnreadCounters } from '../../../app/hooks/folderHooks';
import Vexel, { memo, scaleWithText, useMemo, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions } from '../../../global';
import type { GlobalState } from '../../../global/types';
import { joinClassNames } from '../../../shared/classNames';
import { ARCHIVED_FOLDER_ID, CHAT_HEIGHT_PX } from '../../../shared/constants';
import { getComma } from '../../../shared/formats/comma';
import { formatIntegerCompact } from '../../../shared/formats/numberFormats';
import CounterBadge from '../../ui/counters/CounterBadge';
import Icon from '../../ui/Icon';
import ListItem, { type ContextMenuAction } from '../../ui/lists/ListItem';
import ArchivedChatTitle from './ArchivedChatTitle';
import './ArchiveRow.scss';

const ARCHIVE_MINIMIZED_HEIGHT = 36;

export type ArchiveSettings = GlobalState['archiveSettings'];

type OwnProps = {
  settings: ArchiveSettings;
  onClick: () => void;
  onDragEnter: () => void;
};

const PREVIEW_COUNT = 5;

/**
 * Depends on the same flag as the markup below, and both have to agree. Otherwise a list that
 * positions its rows by this height would leave a gap or let rows overlap. The result is scaled
 * with the text size, so it can differ from the constants.
 */
export function getArchiveRowHeight({ isMinimized }: ArchiveSettings) {
  return scaleWithText(isMinimized ? ARCHIVE_MINIMIZED_HEIGHT : CHAT_HEIGHT_PX);
}

/** The row at the top of the chat list that opens the archive. */
const ArchiveRow = ({ settings, onClick, onDragEnter }: OwnProps) => {
  const { isMinimized } = settings;
  const translate = useTranslateFunction();
  // Undefined as long as the order isn't known, which the preview shows as loading. An empty array
  // gives an empty preview.
  const orderedIds = useFolderOrderedIds(ARCHIVED_FOLDER_ID);
  // A folder without an entry counts as 0, and for 0 the badge gets no text instead of showing the
  // number.
  const unreadCount = useFolderUnreadCounters()[ARCHIVED_FOLDER_ID]?.chatsCount ?? 0;

  // Cancelling this event is how the browser's drag and drop learns that the row accepts what is
  // dragged over it. What happens then is up to the parent.
  const handleDragEnter = useStableCallback((event: DragEvent) => {
    event.preventDefault();
    onDragEnter();
  });

  // The first action is the opposite of the current state, so the menu is built again when the
  // flag changes, and also when the language does.
  const contextActions = useMemo((): ContextMenuAction[] => {
    const { updateArchiveSettings } = getActions();
    return [
      isMinimized
        ? {
            title: translate('lng_context_archive_expand'),
            icon: 'expand',
            handler: () => updateArchiveSettings({ isMinimized: false }),
          }
        : {
            title: translate('lng_context_archive_collapse'),
            icon: 'collapse',
            handler: () => updateArchiveSettings({ isMinimized: true }),
          },
      {
        title: translate('lng_context_archive_to_menu'),
        icon: 'archive-to-main',
        handler: () => updateArchiveSettings({ isHidden: true }),
      },
    ];
  }, [isMinimized, translate]);

  // Puts a comma before every title but the first: three ids become an empty string, title, comma,
  // title, comma, title. The empty string gives the first chat two children like the others. With
  // seven chats, the last two are left out. The titles are components, so they follow changes of
  // their chats by themselves.
  function renderPreview() {
    if (!orderedIds) return translate('Loading');
    return orderedIds
      .slice(0, PREVIEW_COUNT)
      .flatMap((id, i) => [i ? getComma(translate) : '', <ArchivedChatTitle chatId={id} />]);
  }

  // Built once here because both layouts use it, in different places.
  const badge = <CounterBadge text={unreadCount ? formatIntegerCompact(unreadCount) : undefined} />;

  return (
    <ListItem
      className={joinClassNames('ArchiveRow chat-item-clickable chat-item-archive', isMinimized && 'minimized')}
      contextActions={contextActions}
      onClick={onClick}
      onDragEnter={handleDragEnter}
    >
      {isMinimized ? (
        <>
          <Icon name="archive" />
          <span className="name">{translate('ArchivedChats')}</span>
          {badge}
        </>
      ) : (
        <>
          <div className="archive-icon" aria-hidden>
            <Icon name="archive" />
          </div>
          <div className="info">
            <h3>{translate('ArchivedChats')}</h3>
            <div className="second-line">
              <p className="preview" dir="auto">
                {renderPreview()}
              </p>
              {badge}
            </div>
          </div>
        </>
      )}
    </ListItem>
  );
};

export default memo(ArchiveRow);
