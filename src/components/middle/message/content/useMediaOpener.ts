import { useStableCallback } from '../../../../framework';
import { getActions } from '../../../../global';
import { MediaViewerOrigin } from '../../../../shared/enums';
import type { ContentProps } from './contentKind';

/** Gives what shows the photo or video of a message in full. Of an album it is told which one. */
export function useMediaOpener({ message, album, list }: Pick<ContentProps, 'message' | 'album' | 'list'>) {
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
