import { ensureBundleLoaded } from '../../../../app/bundles';
import { runWhenIdle, useMountEffect, useStableCallback } from '../../../../framework';
import { getActions } from '../../../../global';
import { MediaViewerOrigin } from '../../../../shared/enums';
import type { ContentProps } from './contentKind';

/** Gives what shows the photo or video of a message in full. Of an album it is told which one. */
export function useMediaOpener({ message, album, list }: Pick<ContentProps, 'message' | 'album' | 'list'>) {
  useMountEffect(() => runWhenIdle(preloadViewer));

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

/** So that a press shows the picture at once. Should it fail, the press will try again. */
function preloadViewer() {
  ensureBundleLoaded('mediaViewer').catch(() => {});
}
