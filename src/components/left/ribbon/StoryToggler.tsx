/*
 * Draws a small stack of avatars as a button that opens the story row. It takes the same flag and
 * list from the global state as the row does, but shows itself when the flag is off, so the two
 * take turns. Meanwhile it prefetches stories for the first people in the list, before the row is
 * opened.
 */
import { useStoryPrefetch } from '../../../app/hooks/useStoryPrefetch';
import Vexel, { memo, useMemo, useOpenCloseTransition, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectPeer, selectTabRecord } from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import { STORY_TOGGLER_PREVIEW_COUNT } from '../../../shared/constants';
import type { AppPeer } from '../../../shared/types';
import Avatar from '../../common/avatar/Avatar';
import './StoryToggler.scss';

type OwnProps = { isArchived?: boolean; canShow: boolean };
type StateProps = { isShown: boolean; currentUserId?: string; peerIds: readonly string[] };

const PREFETCHED_PEERS = 5;

/** Avatars of the first people with stories. It is shown while the row of all of them is closed, and opens that row. */
const StoryToggler = ({ isArchived, canShow, isShown, currentUserId, peerIds }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // While the row is open, this list is empty, since the row prefetches for itself.
  const firstIds = useMemo(() => (isShown ? peerIds.slice(0, PREFETCHED_PEERS) : []), [isShown, peerIds]);
  useStoryPrefetch(firstIds);

  const { shouldRender, transitionClassNames } = useOpenCloseTransition(
    canShow && isShown && peerIds.length > 0,
    undefined,
    true,
    'slow',
  );

  // The list is reversed, so that the avatar of the first person covers the others.
  const shownIds = useMemo(() => {
    // The user's own avatar is left out unless it is the only one. For a user `me`, the list me,
    // A, B becomes A, B and, if both fit, B, A after the reversal.
    const otherIds = peerIds.length > 1 ? peerIds.filter((id) => id !== currentUserId) : peerIds;
    // `reverse` works in place, so it must act on the copy from `slice`, not on the list in the
    // global state.
    return otherIds.slice(0, STORY_TOGGLER_PREVIEW_COUNT).reverse();
  }, [peerIds, currentUserId]);

  if (!shouldRender) return undefined;
  return (
    <button
      type="button"
      id={isArchived ? undefined : 'StoryToggler'}
      className={joinClassNames('StoryToggler', transitionClassNames)}
      dir={translate.isRtl ? 'rtl' : undefined}
      onClick={() => getActions().toggleStoryRibbon({ isShown: true, isArchived })}
    >
      <span className="visually-hidden">{translate('Chat.Context.Peer.OpenStory')}</span>
      {shownIds.map((peerId) => (
        <TogglerAvatar key={peerId} peerId={peerId} />
      ))}
    </button>
  );
};

/**
 * Each avatar subscribes to its own peer, so a change of one doesn't render the whole stack again.
 */
const TogglerAvatar = memo(
  withGlobal<{ peerId: string }>((global, { peerId }): { peer?: AppPeer } => ({ peer: selectPeer(global, peerId) }))(
    ({ peer }: { peerId: string; peer?: AppPeer }) => peer && <Avatar peer={peer} size="tiny" withStorySolid />,
  ),
);

export default memo(
  withGlobal<OwnProps>((global, { isArchived }): StateProps => {
    const { isRibbonShown, isArchivedRibbonShown } = selectTabRecord(global).storyViewer;
    const { active, archived } = global.stories.orderedPeerIds;
    return {
      isShown: !(isArchived ? isArchivedRibbonShown : isRibbonShown),
      currentUserId: global.currentUserId,
      peerIds: isArchived ? archived : active,
    };
  })(StoryToggler),
);
