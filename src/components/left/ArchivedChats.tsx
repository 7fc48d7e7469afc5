/*
 * Shows the archive as a screen of the left column, with its stories above its chats. The parent
 * decides whether the screen is active and what going back does, while the global state tells how
 * the archive is set up and whether a forum is open. If the archive is hidden, a menu in the
 * header brings it back to the main list.
 */
import { useBundleModule } from '../../app/hooks/useBundleModule';
import Vexel, { memo, useHistoryLayer, useTranslateFunction } from '../../framework';
import { getActions, withGlobal } from '../../global';
import { selectIsForumPanelOpen } from '../../global/selectors';
import { joinClassNames } from '../../shared/classNames';
import type { LeftColumnContent } from '../../shared/enums';
import ScreenHeader from '../common/screens/ScreenHeader';
import DropdownMenu from '../ui/menus/DropdownMenu';
import MenuItem from '../ui/menus/MenuItem';
import type { ArchiveSettings } from './chatList/ArchiveRow';
import ChatList from './chatList/ChatList';
import StoryRibbon from './ribbon/StoryRibbon';
import StoryToggler from './ribbon/StoryToggler';

type OwnProps = {
  isActive: boolean;
  onReset: () => void;
  onLeftColumnContentChange: (content: LeftColumnContent) => void;
};
type StateProps = { archiveSettings: ArchiveSettings; hasOpenForum: boolean };

const ArchivedChats = ({
  isActive,
  onReset,
  onLeftColumnContentChange,
  archiveSettings,
  hasOpenForum,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // The global state doesn't know whether this screen is active. Without the check, an inactive
  // archive would open the panel as well.
  const isForumPanelOpen = isActive && hasOpenForum;
  // Loaded when a forum is first opened here. Until then there is no component, so both the class
  // and the panel below check for it. Later, the panel is closed through `isOpen`.
  const ForumPanel = useBundleModule('forum', 'ForumPanel', !isForumPanelOpen);
  // Going back in the history does the same as the button in the header.
  useHistoryLayer({ isActive, onBack: onReset });

  return (
    <div
      className={joinClassNames(
        'ArchivedChats with-screen-header with-forum-panel',
        isForumPanelOpen && ForumPanel && 'forum-panel-open',
      )}
    >
      <ScreenHeader title={translate('ArchivedChats')} onBack={onReset}>
        <StoryToggler isArchived canShow />
        {archiveSettings.isHidden && (
          <DropdownMenu positionX={translate.isRtl ? 'left' : 'right'}>
            <MenuItem icon="archive-from-main" onClick={() => getActions().updateArchiveSettings({ isHidden: false })}>
              {translate('lng_context_archive_to_list')}
            </MenuItem>
          </DropdownMenu>
        )}
      </ScreenHeader>
      <StoryRibbon isArchived />
      <ChatList
        folderType="archived"
        isActive={isActive}
        archiveSettings={archiveSettings}
        onLeftColumnContentChange={onLeftColumnContentChange}
      />
      {ForumPanel && <ForumPanel isOpen={isForumPanelOpen} onContentChange={onLeftColumnContentChange} />}
    </div>
  );
};

/**
 * Takes just two values from the global state, so other changes there give this screen no new
 * props.
 */
export default memo(
  withGlobal<OwnProps>(
    (global): StateProps => ({
      archiveSettings: global.archiveSettings,
      hasOpenForum: selectIsForumPanelOpen(global),
    }),
  )(ArchivedChats),
);
