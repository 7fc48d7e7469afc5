/*
 * Requests the photos of a profile ahead of time, once waitForFreeLine resolves, and opens the
 * viewer on a press. Without an id, neither happens.
 */
import { waitForFreeLine } from '../../../app/freeLine';
import { useDeferredEffect, useStableCallback } from '../../../framework';
import { getActions } from '../../../global';
import { MediaViewerOrigin } from '../../../shared/enums';
import type { AvatarSize } from '../avatar/Avatar';

/** Returns the click handler that opens the photos of a profile. Undefined without an id. */
export function useAvatarViewer(peerId: string | undefined, avatarSize: AvatarSize) {
  useDeferredEffect(() => {
    if (peerId) void waitForFreeLine().then(() => getActions().loadProfilePhotos({ profileId: peerId }));
  }, [peerId]);

  const open = useStableCallback((event: MouseEvent | KeyboardEvent, hasMedia: boolean) => {
    if (!hasMedia) return;

    // Keeps the press from elements around the avatar. Without media the handler has already
    // returned, so they still receive it.
    event.stopPropagation();
    const origin = avatarSize === 'jumbo' ? MediaViewerOrigin.ProfileAvatar : MediaViewerOrigin.MiddleHeaderAvatar;
    // Opens at index 0 of the photos.
    getActions().openMediaViewer({ avatarOwnerId: peerId, mediaId: 0, origin });
  });
  return peerId ? open : undefined;
}
