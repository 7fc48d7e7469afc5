/*
 * Renders one entry of the story row: an avatar with a name that opens the story viewer on a press
 * and a menu on a context click. The entry reads its own peer from the global state by id, so the
 * row passes only ids. The menu's content depends on whether the peer is the current user, a chat
 * or another person, and on whether the row is the archived one. Its handlers call global actions
 * and keep nothing here.
 */
import Vexel, {
  memo,
  useContextMenuTrigger,
  useMemo,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getSenderTitle, isPeerChat } from '../../../global/helpers';
import { selectPeer } from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import { StoryViewerOrigin } from '../../../shared/enums';
import type { TranslateFunction } from '../../../shared/translateFunction';
import type { AppPeer } from '../../../shared/types';
import Avatar from '../../common/avatar/Avatar';
import { makePressable } from '../../common/helpers/makePressable';
import { renderText } from '../../common/helpers/renderText';
import { preventMessageInputBlur } from '../../ui/helpers/preventMessageInputBlur';
import ContextActionsMenu from '../../ui/menus/ContextActionsMenu';
import type { ContextMenuAction } from '../../ui/menus/contextActions';

type OwnProps = { peerId: string; isArchived: boolean };
type StateProps = { peer?: AppPeer; isCurrentUser: boolean };

/** A person or channel with stories. */
const RibbonPeer = ({ peerId, isArchived, peer, isCurrentUser }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  const menuTrigger = useContextMenuTrigger(ref);
  const { isContextMenuOpen, contextMenuPosition, handleBeforeContextMenu, handleContextMenu } = menuTrigger;

  const open = useStableCallback(() => {
    // While the menu is open, a press on the entry must not start the viewer behind it.
    if (!isContextMenuOpen) getActions().openStoryViewer({ peerId, origin: StoryViewerOrigin.StoryRibbon });
  });
  const handleMouseDown = useStableCallback((event: MouseEvent) => {
    preventMessageInputBlur(event);
    handleBeforeContextMenu(event);
  });

  // The actions are built only after the menu has been given a position, so a long row doesn't
  // make them for people whose menu was never used.
  const contextActions = useMemo(
    () => (peer && contextMenuPosition ? makeContextActions(translate, peer, isCurrentUser, isArchived) : undefined),
    [translate, peer, isCurrentUser, isArchived, contextMenuPosition],
  );

  // This return has to stay below the hooks, because they must run in the same order on each
  // render, whether or not the peer is loaded.
  if (!peer) return undefined;

  return (
    <div
      ref={ref}
      className="RibbonPeer"
      data-peer-id={peerId}
      onMouseDown={handleMouseDown}
      onContextMenu={handleContextMenu}
      {...makePressable(open)}
    >
      <Avatar peer={peer} withStory storyViewerMode="disabled" />
      <span className={joinClassNames('name', peer.hasUnreadStories && 'unread')} dir="auto">
        {isCurrentUser ? translate('MyStory') : renderText(getSenderTitle(translate, peer) || '\u00A0')}
      </span>
      {contextActions && (
        <ContextActionsMenu
          actions={contextActions}
          triggerRef={ref}
          trigger={menuTrigger}
          ariaLabel={translate('More actions')}
          className="story-peer-context-menu with-menu-transitions"
        />
      )}
    </div>
  );
};

function makeContextActions(
  translate: TranslateFunction,
  peer: AppPeer,
  isCurrentUser: boolean,
  isArchived: boolean,
): ContextMenuAction[] {
  const { openChat, openChatWithInfo, toggleStoriesHidden } = getActions();
  const chat = { id: peer.id, shouldReplaceHistory: true };

  // The user's own entry gets only the two story tabs of the profile, without the ways to write or
  // to hide.
  if (isCurrentUser) {
    return [
      {
        title: translate('StoryList.Context.SavedStories'),
        icon: 'play-story',
        handler: () => openChatWithInfo({ ...chat, profileTab: 'stories' }),
      },
      {
        title: translate('StoryList.Context.ArchivedStories'),
        icon: 'archive',
        handler: () => openChatWithInfo({ ...chat, profileTab: 'storiesArchive' }),
      },
    ];
  }

  const showInfo = () => openChatWithInfo(chat);
  // A chat gets a single action, which opens it together with its info. A person gets one for
  // writing and one for the profile.
  const ways: ContextMenuAction[] = isPeerChat(peer)
    ? [{ title: translate('ChatList.ContextOpenChannel'), icon: 'channel', handler: showInfo }]
    : [
        { title: translate('SendMessageTitle'), icon: 'message', handler: () => openChat(chat) },
        { title: translate('StoryList.Context.ViewProfile'), icon: 'user', handler: showInfo },
      ];
  return [
    ...ways,
    {
      ...(isArchived
        ? { title: translate('StoryList.Context.Unarchive'), icon: 'unarchive' }
        : { title: translate('StoryList.Context.Archive'), icon: 'archive' }),
      // `isArchived` tells which row this is, so the action moves the peer to the other one: in
      // the main row, false becomes `isHidden: true`.
      handler: () => toggleStoriesHidden({ peerId: peer.id, isHidden: !isArchived }),
    },
  ];
}

export default memo(
  withGlobal<OwnProps>(
    (global, { peerId }): StateProps => ({
      peer: selectPeer(global, peerId),
      isCurrentUser: peerId === global.currentUserId,
    }),
  )(RibbonPeer),
);
