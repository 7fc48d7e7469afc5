import { getMediaFromMemory } from '../../app/media';
import { useEffectWithPrevious } from '../../framework';
import { getGlobal } from '../../global';
import { getPeerStoryHtmlId, getStoryMediaHash } from '../../global/helpers';
import { selectPeerStory } from '../../global/selectors';
import type { StoryViewerState } from '../../global/types/tabState/stories';
import { dropFalsy } from '../../shared/collections';
import { StoryViewerOrigin } from '../../shared/enums';
import { flyIn, flyOut } from '../common/flight/flyingPicture';

type Options = { isOpen: boolean; isAnimated: boolean; viewer: StoryViewerState };

const ORIGIN_SELECTORS = {
  [StoryViewerOrigin.StoryRibbon]: '#LeftColumn .StoryRibbon',
  [StoryViewerOrigin.MiddleHeaderAvatar]: '.MiddleHeader .Transition_slide-active .ChatInfo',
  [StoryViewerOrigin.ChatList]: '#LeftColumn .chat-list',
  [StoryViewerOrigin.SearchResult]: '#LeftColumn .LeftSearch-results',
};
const MEDIA_SELECTOR = '#StoryViewer .Story .story-media';

/** A story grows out of the avatar that was pressed, and the last one goes back into that of its author. */
export function useStoryFlight({ isOpen, isAnimated, viewer }: Options) {
  const { peerId, storyId, origin } = viewer;

  useEffectWithPrevious(
    ([wasOpen = false, previousPeerId, , previousOrigin]) => {
      if (!isAnimated || isOpen === wasOpen) return;

      const media = document.querySelector<HTMLElement>(MEDIA_SELECTOR);
      const avatar = findAvatar(isOpen ? origin : previousOrigin, isOpen ? peerId : previousPeerId);
      if (isOpen) {
        const { imageUrl, isThumbnail } = findStoryImage(peerId!, storyId!);
        if (media && avatar && imageUrl) flyIn(avatar, media.getBoundingClientRect(), imageUrl, true, isThumbnail);
      } else {
        const picture = media?.querySelector<HTMLElement>('.StoryMedia > :is(video, img):last-child');
        if (picture) flyOut(avatar, picture, true);
      }
    },
    [isOpen, peerId, storyId, origin],
  );
}

/** It may have left the screen meanwhile, as lists do. */
function findAvatar(origin: StoryViewerOrigin | undefined, peerId: string | undefined) {
  if (origin === undefined || !peerId) return undefined;
  const container = document.querySelector(ORIGIN_SELECTORS[origin]);
  return container?.querySelector<HTMLElement>(`[id="${getPeerStoryHtmlId(peerId)}"] .inner`) ?? undefined;
}

/** The best one that is here by now. */
function findStoryImage(peerId: string, storyId: number): { imageUrl?: string; isThumbnail?: boolean } {
  const story = selectPeerStory(getGlobal(), peerId, storyId);
  if (!story?.content) return {};

  const { video, photo } = story.content;
  const hashes = dropFalsy([!video && getStoryMediaHash(story, 'full'), getStoryMediaHash(story)]);
  const [loaded] = dropFalsy(hashes.map(getMediaFromMemory));
  return loaded ? { imageUrl: loaded } : { imageUrl: (video ?? photo)?.thumbnail?.dataUri, isThumbnail: true };
}
