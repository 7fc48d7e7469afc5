import { preloadBundle } from '../../../../app/freeLine';
import { useMountEffect, useStableCallback } from '../../../../framework';
import { getActions } from '../../../../global';
import { MediaViewerOrigin } from '../../../../shared/enums';
import type { ContentProps } from './contentKind';

/**
 * Returns a function that opens the photo or video in the media viewer. In an album, it takes the id of the message.
 */
export function useMediaOpener({ message, album, list }: Pick<ContentProps, 'message' | 'album' | 'list'>) {
  useMountEffect(() => void preloadBundle('mediaViewer'));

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
