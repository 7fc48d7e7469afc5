import type { AppReaction, AppReportReason } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toProtocolReaction } from '../../builders/input/inputObjects';
import { type PeerReference, toInputPeer } from '../../builders/input/inputPeers';
import { toInputReportReason } from '../../builders/input/inputPrivacy';
import { invokeRequest } from '../../client';

type StoryPlace = { peer: PeerReference; storyId: number };

/** Counts a view of an expired story. Such stories can't be marked as read. */
export function viewStory({ peer, storyId }: StoryPlace) {
  return invokeRequest(new Api.stories.IncrementStoryViews({ peer: toInputPeer(peer), id: [storyId] }), {
    shouldIgnoreErrors: true,
  });
}

/** Marks this story and all earlier ones of the same peer as read. */
export function markStoryRead({ peer, storyId }: StoryPlace) {
  return invokeRequest(new Api.stories.ReadStories({ peer: toInputPeer(peer), maxId: storyId }), {
    shouldIgnoreErrors: true,
  });
}

export async function fetchStoryLink({ peer, storyId }: StoryPlace) {
  const answer = await invokeRequest(new Api.stories.ExportStoryLink({ peer: toInputPeer(peer), id: storyId }));
  return answer?.link;
}

export function reportStory({
  peer,
  storyId,
  reason,
  description,
}: StoryPlace & { reason: AppReportReason; description: string }) {
  return invokeRequest(
    new Api.stories.Report({
      peer: toInputPeer(peer),
      id: [storyId],
      reason: toInputReportReason(reason),
      message: description,
    }),
  );
}

/** Moves the stories of a peer to the archive or back. */
export function toggleStoriesHidden({ peer, isHidden }: { peer: PeerReference; isHidden: boolean }) {
  return invokeRequest(new Api.stories.TogglePeerStoriesHidden({ peer: toInputPeer(peer), hidden: isHidden }));
}

/** Reacts to a story. Without `reaction`, the account's reaction is removed. */
export function sendStoryReaction({
  peer,
  storyId,
  reaction,
  shouldAddToRecent,
}: StoryPlace & { reaction?: AppReaction; shouldAddToRecent?: boolean }) {
  return invokeRequest(
    new Api.stories.SendReaction({
      peer: toInputPeer(peer),
      storyId,
      reaction: toProtocolReaction(reaction),
      addToRecent: shouldAddToRecent,
    }),
    { shouldReturnTrue: true },
  );
}

/** Hides views of stories from their authors: those of the past minutes, of the next minutes, or both. */
export function activateStealthMode({ isForPast, isForFuture }: { isForPast?: boolean; isForFuture?: boolean }) {
  return invokeRequest(new Api.stories.ActivateStealthMode({ past: isForPast, future: isForFuture }), {
    shouldReturnTrue: true,
  });
}
