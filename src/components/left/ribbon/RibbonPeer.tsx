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

/** Somebody with stories. */
const RibbonPeer = ({ peerId, isArchived, peer, isCurrentUser }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  const menuTrigger = useContextMenuTrigger(ref, isCurrentUser);
  const { isContextMenuOpen, contextMenuPosition, handleBeforeContextMenu, handleContextMenu } = menuTrigger;

  const open = useStableCallback(() => {
    if (!isContextMenuOpen) getActions().openStoryViewer({ peerId, origin: StoryViewerOrigin.StoryRibbon });
  });
  const handleMouseDown = useStableCallback((event: MouseEvent) => {
    preventMessageInputBlur(event);
    handleBeforeContextMenu(event);
  });

  const contextActions = useMemo(
    () => (peer && contextMenuPosition ? makeContextActions(translate, peer, isArchived) : undefined),
    [translate, peer, isArchived, contextMenuPosition],
  );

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
          ariaLabel="More actions"
          className="story-peer-context-menu with-menu-transitions"
          withPortal
        />
      )}
    </div>
  );
};

function makeContextActions(translate: TranslateFunction, peer: AppPeer, isArchived: boolean): ContextMenuAction[] {
  const { openChat, toggleStoriesHidden } = getActions();
  const { id } = peer;
  return [
    {
      ...(isPeerChat(peer)
        ? { title: translate('ChatList.ContextOpenChannel'), icon: 'channel' }
        : { title: translate('SendMessageTitle'), icon: 'message' }),
      handler: () => openChat({ id, shouldReplaceHistory: true }),
    },
    {
      ...(isArchived
        ? { title: translate('StoryList.Context.Unarchive'), icon: 'unarchive' }
        : { title: translate('StoryList.Context.Archive'), icon: 'archive' }),
      handler: () => toggleStoriesHidden({ peerId: id, isHidden: !isArchived }),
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
