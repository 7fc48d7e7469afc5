/*
 * Renders one found message in the form that suits the searched kind of media. The store wrapper
 * supplies the theme, the protection and the download state, and the component chooses the
 * matching element. Clicks go to the small functions below it, which pass the ids of the message
 * on to global actions.
 */
import Vexel, { memo, type ObserveFn, useTranslateFunction } from '../../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../../global';
import { selectIsDownloading, selectIsMessageProtected, selectTheme } from '../../../../global/selectors';
import type { SharedMediaType, ThemeKey } from '../../../../global/types';
import { AudioOrigin, MediaViewerOrigin } from '../../../../shared/enums';
import type { AppMessage } from '../../../../shared/types';
import Audio from '../../../common/audio/Audio';
import { searchResultSenderTitle } from '../../../common/audio/searchResultSenderTitle';
import Document from '../../../common/media/Document';
import Media from '../../../common/sharedMedia/Media';
import WebLink from '../../../common/sharedMedia/WebLink';

type OwnProps = { type: SharedMediaType; message: AppMessage; observe: ObserveFn };
/**
 * `isProtected` goes to pictures, links and documents as it is, but to sounds as its opposite,
 * `canDownload`.
 */
type StateProps = { theme: ThemeKey; isProtected: boolean; isDownloading: boolean };

/** A picture, file, link or sound that was found, with who has sent it. */
const FoundItem = ({ type, message, observe, theme, isProtected, isDownloading }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  // A function, so that pictures, which show no sender, don't cause the lookup. It reads the chats
  // and users at the time of rendering instead of taking them as props.
  const getSenderTitle = () => {
    const { chats, users } = getGlobal();
    return searchResultSenderTitle(translate, message, chats.byId, users.byId);
  };

  // The kind comes from the search, not from the message, so each case relies on the message
  // having fitting content.
  switch (type) {
    case 'media':
      return (
        <Media
          message={message}
          idPrefix="search-media"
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
          onMessageClick={focusMessage}
        />
      );
    case 'documents':
      // A message without a document yields no row. The click on the file is bound to this
      // message's ids here, whereas `Media` gets `openMedia` itself.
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
          onMediaClick={() => openMedia(message.id, message.chatId)}
          onDateClick={focusMessage}
        />
      ) : undefined;
    // Every kind without a case above is rendered as a sound, so a new kind with another look
    // needs its own case.
    default:
      return (
        <Audio
          message={message}
          origin={AudioOrigin.Search}
          theme={theme}
          senderTitle={getSenderTitle()}
          date={message.date}
          className="scroll-item"
          isDownloading={isDownloading}
          canDownload={!isProtected}
          onPlay={playSound}
          onDateClick={focusMessage}
        />
      );
  }
};

/**
 * Like the two functions below, it stands outside the component and so stays the same function
 * between renders. All three take the message id first and the chat id second.
 */
function openMedia(messageId: number, chatId: string) {
  getActions().openMediaViewer({ chatId, mediaId: messageId, origin: MediaViewerOrigin.SearchResult });
}

function focusMessage(messageId: number, chatId: string) {
  getActions().focusMessage({ chatId, messageId });
}

function playSound(messageId: number, chatId: string) {
  getActions().openAudioPlayer({ chatId, messageId });
}

export default memo(
  withGlobal<OwnProps>(
    (global, { message }): StateProps => ({
      theme: selectTheme(global),
      isProtected: selectIsMessageProtected(global, message),
      isDownloading: selectIsDownloading(global, message),
    }),
  )(FoundItem),
);
