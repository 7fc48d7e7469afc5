/*
 * Requests about the viewers, removal, pinning and privacy of a story. Each function builds one
 * request, with the peer converted by toInputPeer, and passes it to invokeRequest. Viewers come in
 * pages: the `nextOffset` of one page is the `offset` of the next.
 */
import { dropFalsy } from '../../../../shared/collections';
import type { AppInputPrivacyRules } from '../../../../shared/types';
import { Api } from '../../../kordex';
import { type PeerReference, toInputPeer } from '../../builders/input/inputPeers';
import { toInputPrivacyRules } from '../../builders/input/inputPrivacy';
import { toAppStoryView } from '../../builders/stories';
import { invokeRequest } from '../../client';
import { takePeers } from '../answeredPeers';

const VIEWERS_PAGE = 100;

export async function fetchStoryViewList({
  peer,
  storyId,
  areJustContacts,
  query,
  areReactionsFirst,
  limit = VIEWERS_PAGE,
  offset = '',
}: {
  peer: PeerReference;
  storyId: number;
  areJustContacts?: boolean;
  query?: string;
  areReactionsFirst?: boolean;
  limit?: number;
  offset?: string;
}) {
  const answer = await invokeRequest(
    new Api.stories.GetStoryViewsList({
      peer: toInputPeer(peer),
      id: storyId,
      justContacts: areJustContacts,
      q: query,
      reactionsFirst: areReactionsFirst,
      limit,
      offset,
    }),
  );
  // Entries for which toAppStoryView gives nothing are dropped, so a page can hold fewer views
  // than the server sent. `viewsCount` is the server's count and is not lowered to match.
  return (
    answer && {
      ...takePeers(answer),
      views: dropFalsy(answer.views.map(toAppStoryView)),
      nextOffset: answer.nextOffset,
      reactionsCount: answer.reactionsCount,
      viewsCount: answer.count,
    }
  );
}

export function deleteStory({ peer, storyId }: { peer: PeerReference; storyId: number }) {
  return invokeRequest(new Api.stories.DeleteStories({ peer: toInputPeer(peer), id: [storyId] }));
}

/** Pinned stories stay on the profile when their time is over. */
export function toggleStoryPinned({
  peer,
  storyId,
  isPinned,
}: {
  peer: PeerReference;
  storyId: number;
  isPinned: boolean;
}) {
  return invokeRequest(new Api.stories.TogglePinned({ peer: toInputPeer(peer), id: [storyId], pinned: isPinned }));
}

export function editStoryPrivacy({
  peer,
  id,
  privacy,
}: {
  peer: PeerReference;
  id: number;
  privacy: AppInputPrivacyRules;
}) {
  const privacyRules = toInputPrivacyRules(privacy);
  // Close friends need a rule of their own, added here to the converted list. It is left out when
  // `isUnspecified` is set, even if the visibility is `closeFriends`.
  if (privacy.visibility === 'closeFriends' && !privacy.isUnspecified) {
    privacyRules.push(new Api.InputPrivacyValueAllowCloseFriends());
  }
  // The new rules go out without any other change to the story. With `shouldReturnTrue`, success
  // reads as true rather than as the server's answer.
  return invokeRequest(new Api.stories.EditStory({ peer: toInputPeer(peer), id, privacyRules }), {
    shouldReturnTrue: true,
  });
}
