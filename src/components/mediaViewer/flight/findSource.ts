/*
 * Finds the element on the page that a picture in the viewer belongs to, so that the animation can
 * start or end there. The origin selects a list of CSS selectors, ordered by preference, and the
 * first one whose element is rendered wins. The selectors depend on class names and ids of other
 * components, so a change there can silently end the animation.
 */
import { getAlbumItemHtmlId, getMessageHtmlId } from '../../../global/helpers';
import { MediaViewerOrigin } from '../../../shared/enums';

/** Identifies the element from which a picture was opened. */
export type PicturePlace = { origin?: MediaViewerOrigin; mediaId: number };

/**
 * Restricted to the active slide, since another message list may still be in the page during a
 * transition.
 */
const MESSAGE_LIST = '.Transition_slide-active > .MessageList';
const MESSAGE_MEDIA = ['.message-content .full-media', '.message-content .thumbnail:not(.blurred-bg)'];
const PROFILE_PHOTO = [
  '.photo-area .Transition_slide-active .avatar-media',
  '.photo-area .Transition_slide-active img',
];

/** Finds the first visible element that shows the picture, depending on where it was opened. */
export function findSource({ origin, mediaId }: PicturePlace): HTMLElement | undefined {
  for (const selector of getSelectors(origin, mediaId)) {
    // Only the first match of each selector is tested. If it is hidden, the next selector is
    // tried, not the next match.
    const element = document.querySelector<HTMLElement>(selector);
    // An element with `display: none` has no rectangles. One that is merely scrolled out of view
    // has some and is accepted.
    if (element?.getClientRects().length) return element;
  }
  return undefined;
}

/**
 * The full media comes before the thumbnail wherever both are listed. For avatars, `mediaId` isn't
 * used.
 */
function getSelectors(origin: MediaViewerOrigin | undefined, mediaId: number) {
  const messageId = getMessageHtmlId(mediaId);

  switch (origin) {
    case MediaViewerOrigin.Album:
    case MediaViewerOrigin.ScheduledAlbum: {
      const item = `${MESSAGE_LIST} #${getAlbumItemHtmlId(mediaId)}`;
      return [`${item} .full-media`, `${item} .thumbnail`];
    }
    case MediaViewerOrigin.SharedMedia:
      // The prefix is put directly before the message's id, as the lists do with their `idPrefix`.
      return [`#shared-media${messageId} .full-media`, `#shared-media${messageId} img`];
    case MediaViewerOrigin.SearchResult:
      return [`#search-media${messageId} .full-media`, `#search-media${messageId} img`];
    case MediaViewerOrigin.SuggestedAvatar:
      return [`${MESSAGE_LIST} #${messageId} .action-message-suggested-avatar .avatar-media`];
    case MediaViewerOrigin.MiddleHeaderAvatar:
      return ['.MiddleHeader .Transition_slide-active .ChatInfo .avatar-media'];
    case MediaViewerOrigin.ProfileAvatar:
      return PROFILE_PHOTO.map((selector) => `#RightColumn .ProfileInfo ${selector}`);
    case MediaViewerOrigin.SettingsAvatar:
      return PROFILE_PHOTO.map((selector) => `#Settings .ProfileInfo ${selector}`);
    // Also covers an undefined origin: the picture is looked for in the open message list.
    default:
      return MESSAGE_MEDIA.map((selector) => `${MESSAGE_LIST} #${messageId} ${selector}`);
  }
}
