import { pauseCurrentTrack } from '../../app/audio';
import Vexel, {
  attachKeyHandlers,
  enterOverlayLayer,
  leaveOverlayLayer,
  memo,
  startForegroundPlayback,
  useDeferredEffect,
  useDesktopWindowDrag,
  useGetterValue,
  useHistoryLayer,
  useLayoutFlags,
  useMemo,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../framework';
import { getActions, withGlobal } from '../../global';
import { selectPerformanceSetting, selectSender, selectTabRecord } from '../../global/selectors';
import type { AppMessage, AppPeer, AppPhoto } from '../../shared/types';
import { holdFocus } from '../ui/dialogs/dialogFocus';
import { trapFocus } from '../ui/dialogs/trapFocus';
import RevealTransition from '../ui/transitions/RevealTransition';
import Transition from '../ui/transitions/Transition';
import { findAfterDeletion, findNeighbour, listItems } from './item/itemList';
import {
  type ItemAddress,
  selectCanUpdatePhotos,
  selectCollection,
  selectFallbackPhoto,
  selectMessages,
  selectViewedItem,
  type ViewedItem,
} from './item/selectViewedItem';
import { useViewedMedia } from './item/useViewedMedia';
import MediaViewerActions from './MediaViewerActions';
import { getIsPictureInPicture } from './player/videoControls';
import SenderInfo from './SenderInfo';
import MediaViewerSlides from './slides/MediaViewerSlides';
import './MediaViewer.scss';

type StateProps = ItemAddress &
  ViewedItem & {
    sender?: AppPeer;
    messagesById?: Record<number, AppMessage>;
    collectionIds?: readonly number[];
    fallbackPhoto?: AppPhoto;
    canUpdateMedia: boolean;
    isHidden?: boolean;
    withAnimation: boolean;
    shouldSkipHistoryAnimations?: boolean;
  };

const OPENING_MS = 250;
/** What lies below the viewer comes to the front only after it has closed. */
const CLOSING_MS = 350;

/** Photos and videos in full, over the whole window. */
const MediaViewer = ({
  chatId,
  threadId,
  mediaId,
  avatarOwnerId,
  origin,
  message,
  avatarOwner,
  sender,
  messagesById,
  collectionIds,
  fallbackPhoto,
  canUpdateMedia,
  isHidden,
  withAnimation,
  shouldSkipHistoryAnimations,
}: StateProps) => {
  const translate = useTranslateFunction();
  const { isMobile } = useLayoutFlags();
  const ref = usePersistentRef<HTMLDivElement>();
  const headRef = usePersistentRef<HTMLDivElement>();
  const isOpen = Boolean(message ?? avatarOwner);
  const isPictureInPicture = useGetterValue(getIsPictureInPicture, [getIsPictureInPicture]);
  const isInFront = isOpen && !isPictureInPicture;

  const source = { message, avatarOwner, photoIndex: avatarOwner && mediaId };
  const media = useViewedMedia(source, origin, withAnimation ? OPENING_MS : 0);
  const { isVideo, isGif, avatarPhoto } = media;
  const itemIds = useMemo(
    () => listItems({ message, avatarOwner, photoIndex: mediaId }, { messagesById, ids: collectionIds, origin }),
    [message, avatarOwner, mediaId, messagesById, collectionIds, origin],
  );

  const close = useStableCallback(() => getActions().closeMediaViewer());
  const getMediaId = useStableCallback((fromId: number | undefined, direction: -1 | 1) =>
    findNeighbour(itemIds, fromId, direction),
  );
  const selectMedia = useStableCallback((id: number) => {
    getActions().openMediaViewer(
      { chatId, threadId, mediaId: id, avatarOwnerId, origin },
      { forceOnHeavyAnimation: true },
    );
  });
  const leaveDeleted = useStableCallback(() => {
    const nextId = findAfterDeletion(itemIds, mediaId!, Boolean(avatarOwner));
    if (nextId === undefined) close();
    else selectMedia(nextId);
  });

  const forward = useStableCallback(() => {
    if (message) getActions().openForwardMenu({ fromChatId: message.chatId, messageIds: [message.id] });
  });

  const focusMessage = useStableCallback(() => {
    close();
    // The scheduled ones lie open below, and their numbers mean other messages elsewhere.
    if (!message || message.isScheduled) return;

    const focus = () => getActions().focusMessage({ chatId: message.chatId, threadId, messageId: message.id });
    if (!isMobile) {
      focus();
      return;
    }
    setTimeout(() => {
      getActions().toggleChatInfo({ force: false }, { forceSyncOnIOs: true });
      focus();
    }, CLOSING_MS);
  });

  useDesktopWindowDrag(headRef);
  useHistoryLayer({ isActive: isOpen, shouldBeReplaced: true, onBack: close });

  useDeferredEffect(() => {
    if (!isInFront) return undefined;

    const releasers = [
      attachKeyHandlers({ onEsc: close }),
      trapFocus(ref.current!),
      holdFocus(ref.current!),
      startForegroundPlayback(),
    ];
    enterOverlayLayer();
    return () => {
      leaveOverlayLayer();
      for (const release of releasers) release();
    };
  }, [isInFront]);

  useDeferredEffect(() => {
    if (isOpen && !isHidden && document.pictureInPictureElement) void document.exitPictureInPicture();
  }, [isOpen, isHidden]);

  useDeferredEffect(() => {
    if (isVideo && !isGif) pauseCurrentTrack();
  }, [isVideo, isGif, mediaId]);

  return (
    <RevealTransition
      ref={ref}
      id="MediaViewer"
      isOpen={isOpen}
      isHidden={isHidden}
      shouldAnimateFirstRender
      noCloseTransition={shouldSkipHistoryAnimations}
    >
      <div ref={headRef} className="media-viewer-head" dir={translate.isRtl ? 'rtl' : undefined}>
        <Transition activeKey={0} name={withAnimation ? 'slideFade' : 'none'}>
          <SenderInfo
            sender={sender}
            message={message}
            isFallbackPhoto={Boolean(avatarPhoto && avatarPhoto.id === fallbackPhoto?.id)}
            onClick={focusMessage}
          />
        </Transition>
        <MediaViewerActions
          mediaData={media.fullUrl}
          isVideo={isVideo}
          message={message}
          avatarPhoto={avatarPhoto}
          avatarOwner={avatarOwner}
          canUpdateMedia={canUpdateMedia}
          fileName={media.fileName}
          selectMedia={selectMedia}
          onBeforeDelete={leaveDeleted}
          onForward={forward}
          onCloseMediaViewer={close}
        />
      </div>
      <MediaViewerSlides
        chatId={chatId}
        threadId={threadId}
        mediaId={mediaId}
        avatarOwnerId={avatarOwnerId}
        origin={origin}
        isOpen={isOpen}
        isHidden={isHidden}
        getMediaId={getMediaId}
        selectMedia={selectMedia}
        withAnimation={withAnimation}
        onClose={close}
        onFooterClick={focusMessage}
      />
    </RevealTransition>
  );
};

export default memo(
  withGlobal((global): StateProps => {
    const tab = selectTabRecord(global);
    const { chatId, threadId, mediaId, avatarOwnerId, origin, isHidden } = tab.mediaViewer;
    const address = { chatId, threadId, mediaId, avatarOwnerId, origin };
    const item = selectViewedItem(global, address);

    return {
      ...address,
      ...item,
      sender: item.message ? selectSender(global, item.message) : item.avatarOwner,
      messagesById: selectMessages(global, address),
      collectionIds: selectCollection(global, address),
      fallbackPhoto: selectFallbackPhoto(global, address),
      canUpdateMedia: selectCanUpdatePhotos(global, address),
      isHidden,
      withAnimation: selectPerformanceSetting(global, 'mediaViewerAnimations'),
      shouldSkipHistoryAnimations: tab.shouldSkipHistoryAnimations,
    };
  })(MediaViewer),
);
