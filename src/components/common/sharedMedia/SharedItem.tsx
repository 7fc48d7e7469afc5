/*
 * Chooses the component for a shared item by the type of its list, and connects it with the
 * actions that open or play it. `threadId` decides between two settings: in a thread, most senders
 * are left out and the origins name the shared media, while in lists from all chats the sender is
 * shown and the origins name the search. The theme and the states of protection and download come
 * from the global state through `withGlobal`.
 */
import Vexel, { memo, type ObserveFn, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { selectIsDownloading, selectIsMessageProtected, selectTheme } from '../../../global/selectors';
import type { SharedMediaType, ThemeKey } from '../../../global/types';
import { AudioOrigin, MediaViewerOrigin } from '../../../shared/enums';
import type { AppMessage } from '../../../shared/types';
import Audio from '../audio/Audio';
import { searchResultSenderTitle } from '../audio/searchResultSenderTitle';
import Document from '../media/Document';
import Media from './Media';
import WebLink from './WebLink';

type OwnProps = {
  type: SharedMediaType;
  message: AppMessage;
  observe: ObserveFn;
  /** Set if the list belongs to a single thread. In lists from all chats, each item shows its sender. */
  threadId?: number;
  onMessageSelect: (messageId: number, chatId: string) => void;
};
type StateProps = { theme: ThemeKey; isProtected: boolean; isDownloading: boolean };

/** A media file, document, link or sound in a list of shared items. */
const SharedItem = ({
  type,
  message,
  observe,
  threadId,
  onMessageSelect,
  theme,
  isProtected,
  isDownloading,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // The comparison is with `undefined` because a thread id of 0 would still mean a thread.
  const isInThread = threadId !== undefined;
  // Voice messages show their sender in a thread too. The chats and users are read during the
  // render instead of being mapped to props, so a change in them alone doesn't render the item
  // again.
  const getSenderTitle = () => {
    if (isInThread && type !== 'voice') return undefined;
    const { chats, users } = getGlobal();
    return searchResultSenderTitle(translate, message, chats.byId, users.byId);
  };

  // Takes the ids from `message` and ignores the arguments with which `Media` calls it. In a list
  // from all chats, `threadId` is passed on as undefined.
  const openMedia = () => {
    const origin = isInThread ? MediaViewerOrigin.SharedMedia : MediaViewerOrigin.SearchResult;
    getActions().openMediaViewer({ chatId: message.chatId, threadId, mediaId: message.id, origin });
  };

  const playSound = useStableCallback((messageId: number, chatId: string) => {
    getActions().openAudioPlayer({ chatId, threadId, messageId });
  });

  switch (type) {
    // The prefix keeps the HTML ids apart when the same message is in the shared media and in the
    // search results, since ids have to be unique in a page.
    case 'media':
      return (
        <Media
          message={message}
          idPrefix={isInThread ? 'shared-media' : 'search-media'}
          isProtected={isProtected}
          observeIntersection={observe}
          onClick={openMedia}
        />
      );
    case 'links':
      return (
        <WebLink
          message={message}
          senderTitle={getSenderTitle()}
          isProtected={isProtected}
          observeIntersection={observe}
          onMessageClick={onMessageSelect}
        />
      );
    // A message without a document renders nothing, even if it is in this list.
    case 'documents':
      return message.content.document ? (
        <Document
          message={message}
          observeIntersection={observe}
          smaller
          withDate
          datetime={message.date}
          className="scroll-item"
          sender={getSenderTitle()}
          isDownloading={isDownloading}
          isProtected={isProtected}
          onMediaClick={openMedia}
          onDateClick={onMessageSelect}
        />
      ) : undefined;
    // Takes voice messages and every other type without a case of its own, so a new type ends up
    // here unless it gets one.
    default:
      return (
        <Audio
          message={message}
          origin={isInThread ? AudioOrigin.SharedMedia : AudioOrigin.Search}
          theme={theme}
          senderTitle={getSenderTitle()}
          date={message.date}
          className="scroll-item"
          isDownloading={isDownloading}
          canDownload={!isProtected}
          onPlay={playSound}
          onDateClick={onMessageSelect}
        />
      );
  }
};

export default memo(
  withGlobal<OwnProps>(
    (global, { message }): StateProps => ({
      theme: selectTheme(global),
      isProtected: selectIsMessageProtected(global, message),
      isDownloading: selectIsDownloading(global, message),
    }),
  )(SharedItem),
);
