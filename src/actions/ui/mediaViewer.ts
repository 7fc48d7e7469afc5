import { addActionHandler } from '../../global';
import { writeTabState } from '../../global/reducers';
import { selectTabRecord } from '../../global/selectors';
import type { GlobalState } from '../../global/types';
import type { MediaViewerState } from '../../global/types/tabState/media';
import type { MediaViewerOrigin } from '../../shared/enums';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Shows the photo or video of a message in full size. With `avatarOwnerId`, shows a profile photo. */
    openMediaViewer: {
      chatId?: string;
      threadId?: number;
      /** The id of the message, or the index of the profile photo. */
      mediaId?: number;
      avatarOwnerId?: string;
      profilePhotoIndex?: number;
      /** The element that was pressed, from which the picture is animated. */
      origin?: MediaViewerOrigin;
      volume?: number;
      playbackRate?: number;
      isMuted?: boolean;
      tabId?: number;
    };
    /** The volume and speed are kept for the next video. */
    closeMediaViewer: { tabId?: number } | undefined;
    /** From 0 to 1. */
    setMediaViewerVolume: { volume: number; tabId?: number };
    setMediaViewerPlaybackRate: { playbackRate: number; tabId?: number };
    setMediaViewerMuted: { isMuted: boolean; tabId?: number };
    /** Hides the viewer while its video plays in a window of its own (picture-in-picture). */
    setMediaViewerHidden: { isHidden: boolean; tabId?: number };
  }
}

function updateMediaViewer(global: GlobalState, update: Partial<MediaViewerState>, tabId?: number) {
  const tab = selectTabRecord(global, tabId);
  return tab && writeTabState(global, { mediaViewer: { ...tab.mediaViewer, ...update } }, tabId);
}

function closeViewer(global: GlobalState, tabId?: number) {
  const current = selectTabRecord(global, tabId)?.mediaViewer;
  if (!current) return undefined;

  const { volume, isMuted, isHidden, playbackRate } = current;
  return writeTabState(global, { mediaViewer: { volume, isMuted, isHidden, playbackRate } }, tabId);
}

/** Doesn't close the viewer while its video plays in a window of its own. */
function leaveViewer(global: GlobalState, tabId?: number) {
  return selectTabRecord(global, tabId)?.mediaViewer.isHidden ? undefined : closeViewer(global, tabId);
}

addActionHandler('openMediaViewer', (global, _actions, { tabId, volume, playbackRate, isMuted, ...target }) => {
  const current = selectTabRecord(global, tabId)?.mediaViewer;
  if (!current) return undefined;

  const { chatId, threadId, mediaId, avatarOwnerId, profilePhotoIndex, origin } = target;
  const mediaViewer: MediaViewerState = {
    chatId,
    threadId,
    mediaId,
    avatarOwnerId,
    profilePhotoIndex,
    origin,
    isHidden: false,
    volume: volume ?? current.volume,
    playbackRate: playbackRate || current.playbackRate || global.mediaViewer.lastPlaybackRate,
    isMuted: isMuted || current.isMuted,
  };
  return writeTabState(global, { mediaViewer, forwardMessages: {} }, tabId);
});

addActionHandler('closeMediaViewer', (global, _actions, payload) => closeViewer(global, payload?.tabId));
// Opening a chat closes the media viewer in front of it.
addActionHandler('processOpenChatOrThread', (global, _actions, { chatId, tabId }) =>
  chatId ? leaveViewer(global, tabId) : undefined,
);
addActionHandler('openChatByUsername', (global, _actions, { tabId }) => leaveViewer(global, tabId));

addActionHandler('setMediaViewerVolume', (global, _actions, { volume, tabId }) =>
  updateMediaViewer(global, { volume, isMuted: false }, tabId),
);

addActionHandler('setMediaViewerPlaybackRate', (global, _actions, { playbackRate, tabId }) =>
  updateMediaViewer({ ...global, mediaViewer: { lastPlaybackRate: playbackRate } }, { playbackRate }, tabId),
);

addActionHandler('setMediaViewerMuted', (global, _actions, { isMuted, tabId }) =>
  updateMediaViewer(global, { isMuted }, tabId),
);

addActionHandler('setMediaViewerHidden', (global, _actions, { isHidden, tabId }) =>
  updateMediaViewer(global, { isHidden }, tabId),
);
