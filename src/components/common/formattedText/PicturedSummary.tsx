/*
 * Puts a small picture of the media in front of a MessageSummary. The loaded picture is preferred,
 * with the thumbnail as a fallback, and the summary drops its media emoji exactly when a picture
 * is shown. Round videos and media under a spoiler get classes of their own, and videos get a play
 * icon.
 */
import { useThumbnailDataUri } from '../../../app/hooks/useThumbnailDataUri';
import Vexel, { memo, type ObserveFn, useMediaHashUrl } from '../../../framework';
import {
  getMessageMediaHash,
  getMessageRoundVideo,
  getMessageSticker,
  getMessageVideo,
  hasMessageMediaSpoiler,
} from '../../../global/helpers';
import { joinClassNames } from '../../../shared/classNames';
import type { AppMessage } from '../../../shared/types';
import Icon from '../../ui/Icon';
import MessageSummary from './MessageSummary';
import './PicturedSummary.scss';

type OwnProps = {
  message: AppMessage;
  /** The searched words, which are marked in the text. */
  highlight?: string;
  inChatList?: boolean;
  observeIntersection?: ObserveFn;
};

/** Summarizes a message in one line, with a small picture of its media. */
const PicturedSummary = ({ message, highlight, inChatList, observeIntersection }: OwnProps) => {
  const loadedUrl = useMediaHashUrl(getMessageMediaHash(message, 'micro'));
  const thumbUrl = useThumbnailDataUri(message);
  // A sticker gets no thumbnail as a fallback. Until its picture has loaded, pictureUrl is
  // undefined, so no image is rendered and the summary keeps the emoji. For other media the
  // thumbnail fills the gap and is replaced as soon as loadedUrl is set.
  const pictureUrl = loadedUrl ?? (getMessageSticker(message) ? undefined : thumbUrl);

  return (
    <>
      {pictureUrl && (
        <span className="PicturedSummary-picture" aria-hidden>
          <img
            src={pictureUrl}
            alt=""
            className={joinClassNames(
              getMessageRoundVideo(message) && 'round',
              hasMessageMediaSpoiler(message) && 'is-spoiler',
            )}
            draggable={false}
          />
          {getMessageVideo(message) && <Icon name="play" />}
        </span>
      )}
      <MessageSummary
        message={message}
        noEmoji={Boolean(pictureUrl)}
        highlight={highlight}
        observeIntersectionForLoading={observeIntersection}
        withTranslucentThumbs
        inChatList={inChatList}
      />
    </>
  );
};

export default memo(PicturedSummary);
