import type { AppReaction, AppReportReason } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { toProtocolReaction } from '../../builders/input/inputObjects';
import { type PeerReference, toInputPeer } from '../../builders/input/inputPeers';
import { toInputReportReason } from '../../builders/input/inputPrivacy';
import { invokeRequest } from '../../client';

type StoryPlace = { peer: PeerReference; storyId: number };

/** For stories whose time is over: these count views and know no read mark. */
export function viewStory({ peer, storyId }: StoryPlace) {
  return invokeRequest(new Api.stories.IncrementStoryViews({ peer: toInputPeer(peer), id: [storyId] }));
}

/** Marks this story and the peer's earlier ones. */
export function markStoryRead({ peer, storyId }: StoryPlace) {
  return invokeRequest(new Api.stories.ReadStories({ peer: toInputPeer(peer), maxId: storyId }));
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

/** Hidden stories stand in the archive. */
export function toggleStoriesHidden({ peer, isHidden }: { peer: PeerReference; isHidden: boolean }) {
  return invokeRequest(new Api.stories.TogglePeerStoriesHidden({ peer: toInputPeer(peer), hidden: isHidden }));
}

/** Without a reaction the account takes its own back. */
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

/** Hides from the authors that the account has looked, in the past minutes or in those to come. */
export function activateStealthMode({ isForPast, isForFuture }: { isForPast?: boolean; isForFuture?: boolean }) {
  return invokeRequest(new Api.stories.ActivateStealthMode({ past: isForPast, future: isForFuture }), {
    shouldReturnTrue: true,
  });
}
