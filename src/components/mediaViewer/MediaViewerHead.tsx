/*
 * Draws the bar at the top of the viewer: who sent the picture, when, and what can be done with
 * it. The sender comes from the message, or is the owner if a profile photo is shown. The same
 * data feeds three places: a hidden text for screen readers, the visible `SenderInfo` inside a
 * transition, and `MediaViewerActions`. The report dialog is also kept here, and its opening
 * function is handed to the actions only when reporting makes sense.
 */
import { lateComponent } from '../../app/lateComponent';
import Vexel, {
  useBooleanState,
  useDesktopWindowDrag,
  useImmediateEffect,
  useLayoutFlags,
  usePersistentRef,
  useTranslateFunction,
} from '../../framework';
import { getGlobal } from '../../global';
import { getSenderTitle } from '../../global/helpers';
import { selectSender } from '../../global/selectors';
import { dropFalsy } from '../../shared/collections';
import { getComma } from '../../shared/formats/comma';
import { formatHumanDateWithTime } from '../../shared/formats/dateFormats';
import type { AppPhoto } from '../../shared/types';
import IconButton from '../ui/IconButton';
import Transition from '../ui/transitions/Transition';
import type { ViewedItem } from './item/selectViewedItem';
import type { ViewedMedia } from './item/useViewedMedia';
import MediaViewerActions from './MediaViewerActions';
import SenderInfo from './SenderInfo';
import './MediaViewerHead.scss';

const ReportModal = lateComponent('report', 'ReportModal');

/**
 * `ViewedItem` contributes `message` and `avatarOwner`; the rest comes from the viewer.
 */
type OwnProps = ViewedItem & {
  media: ViewedMedia;
  /** Position among the items that the viewer can show. */
  index: number;
  /**
   * Compared by id with the shown photo, to label it as the public one.
   */
  fallbackPhoto?: AppPhoto;
  canUpdateMedia: boolean;
  /**
   * Turns off reporting, since nobody reports their own photo.
   */
  isOwnPhoto: boolean;
  withAnimation: boolean;
  selectMedia: (mediaId: number) => void;
  onBeforeDelete: () => void;
  onForward: () => void;
  onSenderClick: () => void;
  /**
   * Serves the close button of this bar on mobile and the one in `MediaViewerActions` otherwise,
   * so there is one of them in either layout.
   */
  onClose: () => void;
};

/** The sender of the picture, and the buttons for its actions. */
const MediaViewerHead = ({
  message,
  avatarOwner,
  media,
  index,
  fallbackPhoto,
  canUpdateMedia,
  isOwnPhoto,
  withAnimation,
  selectMedia,
  onBeforeDelete,
  onForward,
  onSenderClick,
  onClose,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const { isMobile } = useLayoutFlags();
  const ref = usePersistentRef<HTMLDivElement>();
  useDesktopWindowDrag(ref);

  const { avatarPhoto } = media;
  // The global state is read during rendering, without a subscription. A changed sender is
  // therefore picked up the next time this component renders.
  const sender = message ? selectSender(getGlobal(), message) : avatarOwner;
  // The key only changes with the sender, so that the name doesn't slide between pictures of the same person.
  const senderKeyRef = usePersistentRef(0);
  // `Transition` reads the ref further down, so the key has to be written before that. If one
  // person sent the pictures 3 to 5, the key remains 3 while moving between them, and becomes 6
  // when picture 6 has another sender. A negative index, for an item that isn't in the list,
  // becomes 0.
  useImmediateEffect(() => {
    senderKeyRef.current = Math.max(0, index);
  }, [sender?.id]);

  // Joins kind, sender and date for screen readers. Missing parts are dropped together with their
  // comma, so a profile photo has no date. The message date is in seconds and the formatter gets
  // milliseconds, hence the factor 1000.
  function describe() {
    const kind = translate(media.isVideo ? 'AttachVideo' : 'AttachPhoto');
    const date = message && formatHumanDateWithTime(translate, message.date * 1000, false);
    return dropFalsy([kind, sender && getSenderTitle(translate, sender), date]).join(getComma(translate));
  }

  // The dialog is rendered for every profile photo, but it can only be opened if `onReport` was
  // passed on, which requires a photo of somebody else.
  const [isReporting, openReport, closeReport] = useBooleanState();

  // On mobile the close button comes first in the bar, because the actions are then a menu without
  // one.
  return (
    <div ref={ref} className="media-viewer-head" dir={translate.isRtl ? 'rtl' : undefined}>
      {isMobile && (
        <IconButton
          icon="close"
          className="media-viewer-close"
          color="translucent-white"
          ariaLabel={translate('Close')}
          onClick={onClose}
        />
      )}
      <div className="visually-hidden" role="status">
        {/* The key creates a new element, since screen readers ignore a text that equals the previous one. */}
        {index >= 0 && <p key={index}>{describe()}</p>}
      </div>
      <Transition activeKey={senderKeyRef.current} name={withAnimation ? 'slideFade' : 'none'}>
        <SenderInfo
          sender={sender}
          message={message}
          isFallbackPhoto={Boolean(avatarPhoto && avatarPhoto.id === fallbackPhoto?.id)}
          onClick={onSenderClick}
        />
      </Transition>
      <MediaViewerActions
        mediaData={media.fullUrl}
        isVideo={media.isVideo}
        message={message}
        avatarPhoto={avatarPhoto}
        avatarOwner={avatarOwner}
        canUpdateMedia={canUpdateMedia}
        fileName={media.fileName}
        selectMedia={selectMedia}
        onBeforeDelete={onBeforeDelete}
        onReport={avatarPhoto && !isOwnPhoto ? openReport : undefined}
        onForward={onForward}
        onCloseMediaViewer={onClose}
      />
      {avatarPhoto && (
        <ReportModal
          isOpen={isReporting}
          subject="media"
          photo={avatarPhoto}
          peerId={avatarOwner?.id}
          onClose={closeReport}
        />
      )}
    </div>
  );
};

export default MediaViewerHead;
