/*
 * Links the opening and closing of the story viewer to a flying picture. An effect looks up both
 * ends in the page, the avatar in the list that the viewer was opened from and the media in the
 * viewer, and passes them to `flyIn` or `flyOut`. The way in uses an image that is already in
 * memory, or the thumbnail, so it never waits for a download. The way out uses the element on
 * display.
 */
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

/**
 * Animates a story from the pressed avatar into the viewer. When
 * the viewer closes, the last story returns to its author's avatar.
 */
export function useStoryFlight({ isOpen, isAnimated, viewer }: Options) {
  const { peerId, storyId, origin } = viewer;

  useEffectWithPrevious(
    ([wasOpen = false, previousPeerId, , previousOrigin]) => {
      // The effect also runs when the viewer moves to another story, but `isOpen` is the same then
      // and nothing flies. On the first run there are no previous values, so the viewer counts as
      // having been closed.
      if (!isAnimated || isOpen === wasOpen) return;

      const media = document.querySelector<HTMLElement>(MEDIA_SELECTOR);
      // On closing, the current state may no longer name a story, so the previous values tell
      // where to fly.
      const avatar = findAvatar(isOpen ? origin : previousOrigin, isOpen ? peerId : previousPeerId);
      if (isOpen) {
        const { imageUrl, isThumbnail } = findStoryImage(peerId!, storyId!);
        if (media && avatar && imageUrl) flyIn(avatar, media.getBoundingClientRect(), imageUrl, true, isThumbnail);
      } else {
        // This matches only if the last child is itself a video or an image. Unlike `flyIn`,
        // `flyOut` is also called without an avatar.
        const picture = media?.querySelector<HTMLElement>('.StoryMedia > :is(video, img):last-child');
        if (picture) flyOut(avatar, picture, true);
      }
    },
    [isOpen, peerId, storyId, origin],
  );
}

/** The avatar may have left the page in the meantime, for example by scrolling. */
function findAvatar(origin: StoryViewerOrigin | undefined, peerId: string | undefined) {
  if (origin === undefined || !peerId) return undefined;
  const container = document.querySelector(ORIGIN_SELECTORS[origin]);
  // The search stays inside the container, so the same person's avatar in another list isn't
  // taken. The attribute selector accepts ids that would need escaping after `#`.
  return container?.querySelector<HTMLElement>(`[id="${getPeerStoryHtmlId(peerId)}"] .inner`) ?? undefined;
}

/** Returns the best image of the story that is already loaded. */
function findStoryImage(peerId: string, storyId: number): { imageUrl?: string; isThumbnail?: boolean } {
  const story = selectPeerStory(getGlobal(), peerId, storyId);
  if (!story?.content) return {};

  const { video, photo } = story.content;
  // The order is the preference: a photo in full size, then the smaller preview. The full file of
  // a video is no still image, so only its preview is tried.
  const hashes = dropFalsy([!video && getStoryMediaHash(story, 'full'), getStoryMediaHash(story)]);
  const [loaded] = dropFalsy(hashes.map(getMediaFromMemory));
  return loaded ? { imageUrl: loaded } : { imageUrl: (video ?? photo)?.thumbnail?.dataUri, isThumbnail: true };
}
