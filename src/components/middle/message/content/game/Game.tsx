/*
 * Draws a game message as a clickable picture, a title and, when the message has no text of its
 * own, a description. The global state supplies one flag, whether media may load unasked; together
 * with the nearness of the element to the viewport it decides when the video and the photo are
 * fetched. The picture goes from skeleton to photo to video as their URLs arrive, and a click on
 * it acts as a press on the message's first inline button.
 */
import Vexel, {
  useIntersectionFlag,
  useMediaHashUrl,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../../../framework';
import { getActions, withGlobal } from '../../../../../global';
import { getGameDocumentHash, getGamePhotoHash, getMessageText } from '../../../../../global/helpers';
import { selectCanAutoLoadMedia } from '../../../../../global/selectors';
import { renderText } from '../../../../common/helpers/renderText';
import OptimizedVideo from '../../../../ui/OptimizedVideo';
import Skeleton from '../../../../ui/placeholders/Skeleton';
import type { ContentProps } from '../contentKind';
import './Game.scss';

type StateProps = { canAutoLoad?: boolean };

const PREVIEW_WIDTH = 480;
const PREVIEW_HEIGHT = 270;

/** The title, description and picture of a game. */
const Game = ({ message, list, canAutoLoad }: ContentProps & StateProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  const game = message.content.game!;
  // Two observers watch the same element: this one starts the downloads, the next one lets the
  // video play.
  const isNear = useIntersectionFlag(ref, list.observeIntersectionForLoading);
  const canPlay = useIntersectionFlag(ref, list.observeIntersectionForPlaying);
  const videoUrl = useMediaHashUrl(getGameDocumentHash(game), !canAutoLoad || !isNear);
  const photoUrl = useMediaHashUrl(getGamePhotoHash(game), !canAutoLoad || !isNear);

  const play = useStableCallback(() => {
    // Takes the first button of the first row. A message without buttons gives undefined here, and
    // the click does nothing.
    const button = message.inlineButtons?.[0]?.[0];
    if (button) getActions().clickBotInlineButton({ messageId: message.id, button });
  });

  function renderPreview() {
    // The video is checked first, so a photo that arrived earlier gives way to it. The skeleton
    // stays for as long as neither has a URL, which includes the case where media may not load by
    // itself.
    if (videoUrl) {
      return (
        <OptimizedVideo
          className="preview-content"
          src={videoUrl}
          canPlay={canPlay}
          muted
          loop
          playsInline
          disablePictureInPicture
        />
      );
    }
    if (photoUrl) return <img className="preview-content" src={photoUrl} alt="" draggable={false} />;
    return <Skeleton className="preview-content" width={PREVIEW_WIDTH} height={PREVIEW_HEIGHT} />;
  }

  return (
    <div ref={ref} className="Game">
      {(game.photo || game.document) && (
        <button
          type="button"
          className="preview"
          aria-label={`${translate('AttachGame')}: ${game.title}`}
          onClick={play}
        >
          {renderPreview()}
        </button>
      )}
      <div className="title" dir="auto">
        {renderText(game.title)}
      </div>
      {!getMessageText(message) && (
        <div className="description" dir="auto">
          {renderText(game.description, ['emoji', 'br'])}
        </div>
      )}
    </div>
  );
};

export default withGlobal<ContentProps>(
  (global, { message }): StateProps => ({ canAutoLoad: selectCanAutoLoadMedia(global, message) }),
)(Game);
