/*
 * Shows the miniature of a photo or video and lays the loaded pictogram over it once there is a
 * URL for it. Whether the element is in view controls the loading of the pictogram. A spoiler
 * covers both pictures until the user clicks, which also reports the message to the caller.
 * Without `onClick`, the element gets no click handler or label, so it is a plain picture whose
 * spoiler can't be lifted here.
 */
import Vexel, {
  cancelEvent,
  memo,
  type ObserveFn,
  useBooleanState,
  useIntersectionFlag,
  useMediaHashUrl,
  useOpenClassNames,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import {
  getMessageHtmlId,
  getMessageMediaHash,
  getMessageMediaThumbDataUri,
  hasMessageMediaSpoiler,
} from '../../../global/helpers';
import { joinClassNames } from '../../../shared/classNames';
import { getComma } from '../../../shared/formats/comma';
import { formatFullDateTime } from '../../../shared/formats/dateFormats';
import { formatMediaDuration } from '../../../shared/formats/durationFormats';
import type { AppMessage } from '../../../shared/types';
import { makePressable } from '../helpers/makePressable';
import { describeVideo } from '../media/describeVideo';
import MediaSpoiler from '../media/MediaSpoiler';
import './Media.scss';

type OwnProps = {
  message: AppMessage;
  /** Distinguishes lists that contain the same message. */
  idPrefix?: string;
  isProtected?: boolean;
  observeIntersection?: ObserveFn;
  onClick?: (messageId: number, chatId: string) => void;
};

/** A photo or video in a grid. */
const Media = ({ message, idPrefix = 'shared-media', isProtected, observeIntersection, onClick }: OwnProps) => {
  const ref = usePersistentRef<HTMLDivElement>();
  const translate = useTranslateFunction();
  const isIntersecting = useIntersectionFlag(ref, observeIntersection);
  const thumbDataUri = getMessageMediaThumbDataUri(message);
  // The second argument is true while the element is out of view, which holds back the pictogram.
  // The miniature needs no such condition, since its data is part of the message.
  const pictogramUrl = useMediaHashUrl(getMessageMediaHash(message, 'pictogram'), !isIntersecting);
  const pictogramClassNames = useOpenClassNames(pictogramUrl);
  const [isCovered, , uncover] = useBooleanState(hasMessageMediaSpoiler(message));

  const { video } = message.content;
  // Photos have no duration and so no badge, and a GIF shows the word instead of its length.
  const duration = video && (video.isGif ? 'GIF' : formatMediaDuration(video.duration));
  // The message has its date in seconds and the formatter takes milliseconds, so 1000 becomes
  // 1000000.
  const date = formatFullDateTime(message.date * 1000, translate.code, true, translate.timeFormat);
  const label = [video ? describeVideo(translate, video) : translate('AttachPhoto'), date];
  // The assertion on `onClick` holds because this handler is only attached if `onClick` was
  // passed.
  const handleClick = useStableCallback(() => {
    uncover();
    onClick!(message.id, message.chatId);
  });
  // Both images get these props, since the pictogram lies over the miniature and either can be the
  // one that the user drags or opens a menu on.
  const imageProps = {
    draggable: !isProtected,
    onContextMenu: isProtected ? cancelEvent : undefined,
  };

  return (
    <div
      ref={ref}
      id={`${idPrefix}${getMessageHtmlId(message.id)}`}
      className="Media scroll-item"
      {...(onClick && {
        ...makePressable(handleClick),
        'aria-label': label.join(getComma(translate)),
      })}
    >
      <img src={thumbDataUri} className="media-miniature" alt="" {...imageProps} />
      {pictogramUrl && (
        <img
          src={pictogramUrl}
          className={joinClassNames('media-miniature full-media', pictogramClassNames)}
          alt=""
          {...imageProps}
        />
      )}
      <MediaSpoiler
        className="media-spoiler"
        isVisible={isCovered}
        withAnimation
        thumbDataUri={pictogramUrl ?? thumbDataUri}
      />
      {duration && <span className="video-duration">{duration}</span>}
      {isProtected && <span className="protector" />}
    </div>
  );
};

export default memo(Media);
