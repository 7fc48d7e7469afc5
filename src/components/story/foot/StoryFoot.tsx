/*
 * Chooses what stands below a story, from its author and the state of the chat with them. Own
 * stories and those of channels get StoryFooter, other users' stories get a composer with a like
 * button inside, and some get nothing. The callbacks for busy state and text go straight from the
 * parent to the composer, so they are not called while the footer is shown.
 */
import Vexel, { memo, useStableCallback } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectChat, selectStoryViewersPeriod } from '../../../global/selectors';
import { isUserId } from '../../../shared/peerIds';
import { serverNowSeconds } from '../../../shared/serverTime';
import type { AppFullStory } from '../../../shared/types';
import { StoryComposer } from '../../composer';
import StoryFooter from './StoryFooter';
import StoryLikeButton from './StoryLikeButton';

type OwnProps = {
  story: AppFullStory;
  isCaptionExpanded: boolean;
  onBusyChange: (isBusy: boolean) => void;
  onTextChange: (hasText: boolean) => void;
};
type StateProps = { isChangelog: boolean; hasChat: boolean; viewersExpirePeriod: number };

/** The area below a story. It shows views and reactions for own stories, and a composer for those of others. */
const StoryFoot = ({
  story,
  isCaptionExpanded,
  isChangelog,
  hasChat,
  viewersExpirePeriod,
  onBusyChange,
  onTextChange,
}: OwnProps & StateProps) => {
  const { peerId, id: storyId, isOut, isPublic, noForwards, date } = story;
  // Both callbacks are created before the returns below, because hooks have to run in the same
  // order on each render.
  const forward = useStableCallback(() => getActions().openForwardMenu({ fromChatId: peerId, storyId }));
  const chooseReaction = useStableCallback((event: MouseEvent) => {
    // Keeps the browser's own context menu from covering the reaction picker, which opens at the
    // pointer.
    event.preventDefault();
    const position = { x: event.clientX, y: event.clientY };
    getActions().openStoryReactionPicker({ peerId, storyId, position, sendAsMessage: true });
  });

  if (isOut || !isUserId(peerId)) {
    // All values are in seconds. With a date of 1000 and a period of 500, the views expire once
    // the time passes 1500; at exactly 1500 they are still available. For a channel story that is
    // not the user's own, the result is false.
    const areViewsExpired = Boolean(isOut && date + viewersExpirePeriod < serverNowSeconds());
    return <StoryFooter story={story} areViewsExpired={areViewsExpired} />;
  }
  // The changelog account and users without a chat in the global state get no composer.
  if (isChangelog || !hasChat) return undefined;
  return (
    <StoryComposer
      // The key gives each author a composer of their own, so that no text is sent to another person.
      key={peerId}
      chatId={peerId}
      storyId={storyId}
      onForward={isPublic && !noForwards && !isCaptionExpanded ? forward : undefined}
      onBusyChange={onBusyChange}
      onTextChange={onTextChange}
    >
      <StoryLikeButton story={story} onContextMenu={chooseReaction} />
    </StoryComposer>
  );
};

export default memo(
  withGlobal<OwnProps>(
    (global, { story: { peerId } }): StateProps => ({
      isChangelog: peerId === global.appConfig?.storyChangelogUserId,
      hasChat: Boolean(selectChat(global, peerId)),
      viewersExpirePeriod: selectStoryViewersPeriod(global),
    }),
  )(StoryFoot),
);
