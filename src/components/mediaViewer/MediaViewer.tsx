import { pauseCurrentTrack } from '../../app/audio';
import { Bundles } from '../../app/bundles';
import { useBundleModule } from '../../app/hooks/useBundleModule';
import Vexel, {
  attachKeyHandlers,
  enterOverlayLayer,
  leaveOverlayLayer,
  memo,
  startForegroundPlayback,
  useBooleanState,
  useDeferredEffect,
  useDesktopWindowDrag,
  useGetterValue,
  useHistoryLayer,
  useImmediateEffect,
  useLayoutFlags,
  useMemo,
  useMemoizedCallback,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../framework';
import { getActions, withGlobal } from '../../global';
import { selectIsCurrentUser, selectPerformanceSetting, selectSender, selectTabRecord } from '../../global/selectors';
import { valuesDeepEqual } from '../../shared/equality';
import type { AppMessage, AppPeer, AppPhoto } from '../../shared/types';
import Button from '../ui/Button';
import { holdFocus } from '../ui/dialogs/dialogFocus';
import { trapFocus } from '../ui/dialogs/trapFocus';
import Icon from '../ui/Icon';
import RevealTransition from '../ui/transitions/RevealTransition';
import Transition from '../ui/transitions/Transition';
import { useFlight } from './flight/useFlight';
import { findAfterDeletion, findListedId, findNeighbour, listItems } from './item/itemList';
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
    isOwnPhoto: boolean;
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
  isOwnPhoto,
  isHidden,
  withAnimation,
  shouldSkipHistoryAnimations,
}: StateProps) => {
  const translate = useTranslateFunction();
  const { isMobile } = useLayoutFlags();
  const ref = usePersistentRef<HTMLDivElement>();
  const headRef = usePersistentRef<HTMLDivElement>();
  const isOpen = Boolean(message ?? avatarOwner);
  const activeIdRef = usePersistentRef(0);
  // Nothing of what was looked at before, such as a zoom, comes back.
  const openingCountRef = usePersistentRef(0);
  useImmediateEffect(() => {
    if (isOpen) openingCountRef.current++;
  }, [isOpen]);
  const isPictureInPicture = useGetterValue(getIsPictureInPicture, [getIsPictureInPicture]);
  const isInFront = isOpen && !isPictureInPicture;

  const source = { message, avatarOwner, photoIndex: avatarOwner && mediaId };
  const media = useViewedMedia(source, origin, withAnimation ? OPENING_MS : 0);
  const { isVideo, isGif, avatarPhoto } = media;
  const itemIdsRef = usePersistentRef<readonly number[]>([]);
  const newItemIds = useMemo(
    () => listItems({ message, avatarOwner, photoIndex: mediaId }, { messagesById, ids: collectionIds, origin }),
    [message, avatarOwner, mediaId, messagesById, collectionIds, origin],
  );
  // Messages change all the time, their photos seldom.
  if (!valuesDeepEqual(itemIdsRef.current, newItemIds)) itemIdsRef.current = newItemIds;
  const itemIds = itemIdsRef.current;

  // Slides from one sender to another, and stands still in between.
  const headKeyRef = usePersistentRef(0);
  useImmediateEffect(() => {
    headKeyRef.current = Math.max(0, itemIds.indexOf(mediaId!));
  }, [sender?.id]);

  const ReportModal = useBundleModule(Bundles.Extra, 'ReportModal');
  const [isReporting, openReport, closeReport] = useBooleanState();

  const close = useStableCallback(() => getActions().closeMediaViewer());
  const getMediaId = useMemoizedCallback(
    (fromId: number, direction: -1 | 1) =>
      findNeighbour(itemIds, findListedId(itemIds, fromId, messagesById), direction),
    [itemIds],
  );
  const selectMedia = useStableCallback((id: number) => {
    if (!isOpen) return;
    getActions().openMediaViewer(
      { chatId, threadId, mediaId: findListedId(itemIds, id, messagesById), avatarOwnerId, origin },
      { forceOnHeavyAnimation: true },
    );
  });
  const leaveDeleted = useStableCallback(() => {
    const nextId = findAfterDeletion(itemIds, mediaId!, Boolean(avatarOwner));
    if (nextId === undefined) close();
    else selectMedia(nextId);
  });

  const forward = useStableCallback(() => {
    if (message) getActions().openForwardMenu({ fromChatId: message.chatId, messageIds: [activeIdRef.current] });
  });

  const focusMessage = useStableCallback(() => {
    const messageId = activeIdRef.current;
    close();
    // The scheduled ones lie open below, and their numbers mean other messages elsewhere.
    if (!message || message.isScheduled) return;

    const focus = () => getActions().focusMessage({ chatId: message.chatId, threadId, messageId });
    if (!isMobile) {
      focus();
      return;
    }
    setTimeout(() => {
      getActions().toggleChatInfo({ force: false }, { forceSyncOnIOs: true });
      focus();
    }, CLOSING_MS);
  });

  useFlight({
    isOpen,
    isHidden,
    isAnimated: withAnimation && !shouldSkipHistoryAnimations,
    origin,
    activeIdRef,
    media,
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
      id="MediaViewer"
      isOpen={isOpen}
      isHidden={isHidden}
      shouldAnimateFirstRender
      noCloseTransition={shouldSkipHistoryAnimations}
    >
      <div
        ref={ref}
        className="media-viewer-dialog"
        role="dialog"
        aria-modal
        aria-label={translate(isVideo ? 'AttachVideo' : 'AttachPhoto')}
        tabIndex={-1}
      >
        <div ref={headRef} className="media-viewer-head" dir={translate.isRtl ? 'rtl' : undefined}>
          {isMobile && (
            <Button
              className="media-viewer-close"
              round
              size="smaller"
              color="translucent-white"
              ariaLabel={translate('Close')}
              onClick={close}
            >
              <Icon name="close" />
            </Button>
          )}
          <Transition activeKey={headKeyRef.current} name={withAnimation ? 'slideFade' : 'none'}>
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
            onReport={avatarPhoto && !isOwnPhoto ? openReport : undefined}
            onForward={forward}
            onCloseMediaViewer={close}
          />
        </div>
        {ReportModal && avatarPhoto && (
          <ReportModal
            isOpen={isReporting}
            subject="media"
            photo={avatarPhoto}
            peerId={avatarOwner?.id}
            onClose={closeReport}
          />
        )}
        <MediaViewerSlides
          key={openingCountRef.current}
          chatId={chatId}
          threadId={threadId}
          mediaId={mediaId ?? 0}
          activeIdRef={activeIdRef}
          avatarOwnerId={avatarOwnerId}
          origin={origin}
          isHidden={isHidden}
          hasPlayer={isVideo && !isGif}
          getMediaId={getMediaId}
          selectMedia={selectMedia}
          withAnimation={withAnimation}
          onClose={close}
          onFooterClick={focusMessage}
        />
      </div>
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
      isOwnPhoto: Boolean(avatarOwnerId && selectIsCurrentUser(global, avatarOwnerId)),
      isHidden,
      withAnimation: selectPerformanceSetting(global, 'mediaViewerAnimations'),
      shouldSkipHistoryAnimations: tab.shouldSkipHistoryAnimations,
    };
  })(MediaViewer),
);
