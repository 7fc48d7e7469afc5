import { useMediaHashUrl } from '../../framework';
import { getStoryMediaHash } from '../../global/helpers';
import { ApiMediaFormat } from '../../shared/constants';
import type { AppStory } from '../../shared/types';

export type StoryProps = ReturnType<typeof useStoryProps>;

/** Returns the media of a story as far as it is loaded. */
export function useStoryProps(story: AppStory | undefined) {
  const fullStory = story?.content ? story : undefined;
  const video = fullStory?.content.video;
  const format = video ? ApiMediaFormat.Progressive : ApiMediaFormat.BlobUrl;

  const fullUrl = useMediaHashUrl(fullStory && getStoryMediaHash(fullStory, 'full'), false, format);
  const previewUrl = useMediaHashUrl(fullStory && getStoryMediaHash(fullStory), Boolean(fullUrl && !video));
  const altHash = video && fullStory && getStoryMediaHash(fullStory, 'full', true);
  const altUrl = useMediaHashUrl(altHash, false, format);

  return {
    fullStory,
    isDeleted: Boolean(story?.isDeleted),
    video,
    thumbnail: (video ?? fullStory?.content.photo)?.thumbnail?.dataUri,
    previewUrl,
    fullUrl,
    altUrl,
    /** Both video formats are loaded, if there are two, so that the player can choose. */
    isMediaReady: Boolean(fullUrl && (altUrl || !altHash)),
    /** The sharpest still image. */
    bestImageUrl: (video ? undefined : fullUrl) ?? previewUrl,
  };
}
