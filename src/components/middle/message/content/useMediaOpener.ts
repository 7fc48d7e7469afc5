import { ensureBundleLoaded } from '../../../../app/bundles';
import { waitForFreeLine } from '../../../../app/freeLine';
import { runWhenIdle, useMountEffect, useStableCallback } from '../../../../framework';
import { getActions } from '../../../../global';
import { MediaViewerOrigin } from '../../../../shared/enums';
import type { ContentProps } from './contentKind';

/**
 * Returns a function that opens the photo or video in the media viewer. In an album, it takes the id of the message.
 */
export function useMediaOpener({ message, album, list }: Pick<ContentProps, 'message' | 'album' | 'list'>) {
  useMountEffect(() => void preloadViewer());

  return useStableCallback((messageId: number = message.id) => {
    const isScheduled = list.messageListType === 'scheduled';
    const origin = album
      ? isScheduled
        ? MediaViewerOrigin.ScheduledAlbum
        : MediaViewerOrigin.Album
      : isScheduled
        ? MediaViewerOrigin.ScheduledInline
        : MediaViewerOrigin.Inline;
    getActions().openMediaViewer({ chatId: message.chatId, threadId: list.threadId, mediaId: messageId, origin });
  });
}

/** Loads the code of the viewer in advance. If this fails, the viewer loads it when it opens. */
async function preloadViewer() {
  await waitForFreeLine();
  runWhenIdle(() => ensureBundleLoaded('mediaViewer').catch(() => {}));
}
