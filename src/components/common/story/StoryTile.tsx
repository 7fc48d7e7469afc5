/*
 * Shows one story as a pressable tile with its picture, its inactive media areas and, for the
 * user's own stories, a context menu. A story can arrive without its content; the tile then
 * requests the skipped stories of the peer and fills in once the loaded story comes back through
 * its props. The press handler and the menu share the state of the menu trigger, so that a press
 * doesn't open the viewer while the menu is open.
 */
import Vexel, {
  memo,
  useContextMenuTrigger,
  useDeferredEffect,
  useMediaHashUrl,
  useMemo,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions } from '../../../global';
import { getStoryMediaHash } from '../../../global/helpers';
import { joinClassNames } from '../../../shared/classNames';
import type { TranslateFunction } from '../../../shared/translateFunction';
import type { AppStory } from '../../../shared/types';
import { preventMessageInputBlurWithBubbling } from '../../ui/helpers/preventMessageInputBlur';
import Icon from '../../ui/Icon';
import ContextActionsMenu from '../../ui/menus/ContextActionsMenu';
import type { ContextMenuAction } from '../../ui/menus/contextActions';
import { makePressable } from '../helpers/makePressable';
import StoryMediaAreas from './StoryMediaAreas';
import './StoryTile.scss';

type OwnProps = {
  story: AppStory;
  isProtected?: boolean;
  /** The story is in the archive of the user, not on a profile. */
  isArchive?: boolean;
};

/** A story in the grid of a profile. */
const StoryTile = ({ story, isProtected, isArchive = false }: OwnProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  const { id: storyId, peerId } = story;
  const fullStory = story.content ? story : undefined;

  // A deleted story has no content either, but there is nothing to load for it. Without the second
  // check, an expired tile would ask for data too.
  const isSkipped = !fullStory && !story.isDeleted;
  useDeferredEffect(() => {
    // The request names the peer and not the story, so the tiles of one peer all ask for the same
    // thing.
    if (isSkipped) getActions().loadPeerSkippedStories({ peerId });
  }, [isSkipped, peerId]);

  const mediaUrl = useMediaHashUrl(fullStory && getStoryMediaHash(fullStory));
  // The thumbnail that comes with a video stands in until the media has a URL. A story with
  // neither shows no picture.
  const pictureUrl = mediaUrl ?? fullStory?.content.video?.thumbnail?.dataUri;

  // The second argument turns the menu off. It's also true while the content is missing, since it
  // isn't known yet whether the story is the user's own.
  const menuTrigger = useContextMenuTrigger(ref, !fullStory?.isOut);
  const { contextMenuPosition, isContextMenuOpen } = menuTrigger;
  const contextActions = useMemo(
    () => [makePinAction(translate, peerId, storyId, isArchive)],
    [translate, peerId, storyId, isArchive],
  );

  const open = useStableCallback(() => {
    if (isContextMenuOpen) return;
    getActions().openStoryViewer({ peerId, storyId, isSinglePeer: true, isPrivate: true, isArchive });
  });
  const handleMouseDown = useStableCallback((event: MouseEvent) => {
    preventMessageInputBlurWithBubbling(event);
    menuTrigger.handleBeforeContextMenu(event);
  });

  return (
    <div
      ref={ref}
      className={joinClassNames('StoryTile', story.isDeleted && 'expired')}
      onMouseDown={handleMouseDown}
      onContextMenu={menuTrigger.handleContextMenu}
      {...{ ...makePressable(open), 'aria-label': translate('Story') }}
    >
      {story.isDeleted && (
        <>
          <Icon name="story-expired" />
          {translate('ExpiredStory')}
        </>
      )}
      {pictureUrl && <img src={pictureUrl} alt="" draggable={false} />}
      {fullStory && <StoryMediaAreas story={fullStory} isActive={false} />}
      {isProtected && <span className="protector" />}
      {contextMenuPosition && (
        <ContextActionsMenu
          actions={contextActions}
          triggerRef={ref}
          trigger={menuTrigger}
          ariaLabel={translate('More actions')}
          className="story-context-menu with-menu-transitions"
        />
      )}
    </div>
  );
};

/**
 * Here `isPinned` is the state that the action will set, not the present one. A tile in the
 * archive passes true and offers to save the story to the profile; a tile on a profile passes
 * false and offers to remove it.
 */
function makePinAction(
  translate: TranslateFunction,
  peerId: string,
  storyId: number,
  isPinned: boolean,
): ContextMenuAction {
  return {
    title: translate(isPinned ? 'StoryList.SaveToProfile' : 'Story.Context.RemoveFromProfile'),
    icon: isPinned ? 'pin' : 'unpin',
    handler: () => getActions().toggleStoryPinned({ peerId, storyId, isPinned }),
  };
}

export default memo(StoryTile);
