/*
 * Chooses the picture for the system's media controls. One that is large enough is used directly;
 * a smaller cover, or one of unknown size, is enlarged in an effect, with the logo in its place
 * until then. The enlarged pictures are object URLs that belong to this hook, which revokes them
 * when the source changes or the component is unmounted.
 */
import { resizeImage, scaleImage } from '../../../app/media';
import logoUrl from '../../../assets/pictures/logoFilled.png';
import { useDeferredEffect, useMediaHashUrl, useState } from '../../../framework';
import { getChatAvatarHash, getMessageMediaHash } from '../../../global/helpers';
import type { AppMessage, AppPeer } from '../../../shared/types';

/** Some systems ignore smaller pictures. */
const MIN_SIZE = 115;

/** Returns the picture that the system shows for an audio: the cover of the track, or the avatar of the sender. */
export function useArtwork(message: AppMessage, sender: AppPeer | undefined) {
  const { audio } = message.content;
  const hash = audio ? getMessageMediaHash(message, 'pictogram') : sender && getChatAvatarHash(sender, 'big');
  const url = useMediaHashUrl(hash);
  const size = audio?.thumbnailSizes?.find(({ type }) => type === 'm') ?? audio?.thumbnailSizes?.[0];
  // Avatars count as infinitely large, so they are never enlarged. For a cover of 90 × 120 this is
  // 90, and it is undefined if the audio lists no sizes.
  const smallerSide = audio ? size && Math.min(size.width, size.height) : Number.POSITIVE_INFINITY;

  const [enlarged, setEnlarged] = useState<{ from: string; url: string } | undefined>(undefined);
  const isLargeEnough = smallerSide !== undefined && smallerSide >= MIN_SIZE;
  useDeferredEffect(() => {
    if (!url || isLargeEnough) return undefined;

    let enlargedUrl: string | undefined;
    let isWanted = true;
    // A smaller side of 90 gives the factor 115 / 90, about 1.28. Without a usable size there is
    // no factor, so the picture is resized to 115 × 115 instead.
    const enlarging = smallerSide ? scaleImage(url, MIN_SIZE / smallerSide) : resizeImage(url, MIN_SIZE, MIN_SIZE);
    enlarging.then(
      (result) => {
        // The cleanup ran before this URL existed and couldn't revoke it, so it is released here.
        if (!isWanted) {
          URL.revokeObjectURL(result);
          return;
        }
        enlargedUrl = result;
        setEnlarged({ from: url, url: result });
      },
      // If the picture can't be enlarged, the logo remains.
      () => {},
    );
    return () => {
      isWanted = false;
      if (enlargedUrl) URL.revokeObjectURL(enlargedUrl);
    };
  }, [url, isLargeEnough, smallerSide]);

  if (!url) return logoUrl;
  if (isLargeEnough) return url;
  // After a change of url, the state still holds the picture made from the previous one, whose
  // object URL has been revoked. Comparing the source keeps it from being shown.
  return enlarged?.from === url ? enlarged.url : logoUrl;
}
