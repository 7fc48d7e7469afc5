/*
 * Connects the media viewer's state, gestures and effects, and renders its head and slides. The
 * global state supplies the address of an item and the data found for it; useShownItem turns this
 * into the item on screen, from which the media and all actions are derived. The shown item can be
 * ahead of the state while someone pages quickly, so code here uses the shown id and message
 * rather than the mediaId of the address. Closing goes through the global action, and the viewer
 * disappears once the state has no item.
 */
import { pauseCurrentTrack } from '../../app/audio';
import Vexel, {
  memo,
  useDeferredEffect,
  useGetterValue,
  useHistoryLayer,
  useImmediateEffect,
  useLayoutFlags,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../framework';
import { getActions, withGlobal } from '../../global';
import { selectIsCurrentUser, selectPerformanceSetting, selectTabRecord } from '../../global/selectors';
import type { AppMessage, AppPhoto } from '../../shared/types';
import { useFrontLayer } from '../ui/dialogs/useFrontLayer';
import RevealTransition from '../ui/transitions/RevealTransition';
import { useFlight } from './flight/useFlight';
import {
  type ItemAddress,
  selectCanUpdatePhotos,
  selectCollection,
  selectFallbackPhoto,
  selectMessages,
  selectViewedItem,
  type ViewedItem,
} from './item/selectViewedItem';
import { useShownItem } from './item/useShownItem';
import { useViewedMedia } from './item/useViewedMedia';
import MediaViewerHead from './MediaViewerHead';
import { getIsPictureInPicture } from './player/videoControls';
import MediaViewerSlides from './slides/MediaViewerSlides';
import { useBodyClass } from './useBodyClass';
import './MediaViewer.scss';

/**
 * Combines the address from the state with what was found for it. Messages and profile photos
 * share these props, so fields of the other kind can be undefined.
 */
type StateProps = ItemAddress &
  ViewedItem & {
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
/** The time until the viewer has closed and the chat is visible again. */
const CLOSING_MS = 350;

/** Shows photos and videos in the whole window. */
const MediaViewer = ({
  messagesById,
  collectionIds,
  fallbackPhoto,
  canUpdateMedia,
  isOwnPhoto,
  isHidden,
  withAnimation,
  shouldSkipHistoryAnimations,
  ...item
}: StateProps) => {
  // The rest object keeps the address and the found item together, because useShownItem needs
  // both.
  const { chatId, threadId, avatarOwnerId, origin, avatarOwner } = item;
  const translate = useTranslateFunction();
  const { isMobile } = useLayoutFlags();
  const ref = usePersistentRef<HTMLDivElement>();
  // Depends on the item found and not on the address, so an address without a message or an owner
  // doesn't open the viewer.
  const isOpen = Boolean(item.message ?? avatarOwner);
  const isPictureInPicture = useGetterValue(getIsPictureInPicture, [getIsPictureInPicture]);

  const shown = useShownItem({ ...item, isOpen, messagesById, collectionIds });
  const { shownIdRef, shownMessage: message, selectMedia } = shown;
  const shownId = shownIdRef.current;
  // The shown id is a photo index only if there is an avatar owner. For messages it is a message
  // id, so photoIndex stays undefined.
  const source = { message, avatarOwner, photoIndex: avatarOwner && shownId };
  const media = useViewedMedia(source, origin, withAnimation ? OPENING_MS : 0);
  // A GIF is also a video, but has no player and so doesn't stop the music below.
  const hasPlayer = media.isVideo && !media.isGif;

  // Used as a key, so that nothing from the previous opening remains, such as a zoom.
  const openingCountRef = usePersistentRef(0);
  // The number only rises on opening: opening, closing and opening again gives 1, 1 and 2. The
  // slides thus keep their elements while the viewer closes.
  useImmediateEffect(() => {
    if (isOpen) openingCountRef.current++;
  }, [isOpen]);

  const close = useStableCallback(() => getActions().closeMediaViewer());
  const forward = useStableCallback(() => {
    if (message) getActions().openForwardMenu({ fromChatId: message.chatId, messageIds: [message.id] });
  });
  const focusMessage = useStableCallback(() => {
    close();
    // Scheduled messages are already visible below the viewer,
    // and in the chat itself, their ids belong to other messages.
    if (!message || message.isScheduled) return;

    // Uses the chat of the message, and holds on to this message even if the shown one changes
    // before a delayed call.
    const focus = () => getActions().focusMessage({ chatId: message.chatId, threadId, messageId: message.id });
    // With more room, the chat can move to the message right away. On mobile, this waits until the
    // viewer is gone, and the chat info is closed first.
    if (!isMobile) {
      focus();
      return;
    }
    setTimeout(() => {
      getActions().toggleChatInfo({ force: false }, { forceSyncOnIOs: true });
      focus();
    }, CLOSING_MS);
  });

  const isAnimated = withAnimation && !shouldSkipHistoryAnimations;
  useFlight({ isOpen, isHidden, isAnimated, origin, shownIdRef, media });
  useHistoryLayer({ isActive: isOpen && !isHidden, isInFront: true, onBack: close });
  // During picture-in-picture the viewer gives up its place as the front layer. In fullscreen, the
  // first request to close only leaves fullscreen, and the next one closes the viewer.
  useFrontLayer(ref, isOpen && !isPictureInPicture, () => {
    if (document.fullscreenElement) void document.exitFullscreen();
    else close();
  });
  useBodyClass('is-media-viewer-open', isMobile && isOpen);

  // Ends picture-in-picture when the viewer opens or is no longer hidden, as the video would
  // otherwise keep its own window beside it.
  useDeferredEffect(() => {
    if (isOpen && !isHidden && document.pictureInPictureElement) void document.exitPictureInPicture();
  }, [isOpen, isHidden]);
  // The shown id is a dependency so that paging from one video to the next pauses the music again,
  // although hasPlayer stays true.
  useDeferredEffect(() => {
    if (hasPlayer) pauseCurrentTrack();
  }, [hasPlayer, shownId]);

  // A hidden viewer remains rendered, so it can return in the same state. Head and slides both
  // work with the values from useShownItem, which keeps the buttons and the picture on the same
  // item.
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
        className="media-viewer-dialog component-theme-dark"
        role="dialog"
        aria-modal
        aria-label={translate(media.isVideo ? 'AttachVideo' : 'AttachPhoto')}
        tabIndex={-1}
        // Keeps the focus and screen readers out of the hidden viewer.
        inert={isHidden}
      >
        <MediaViewerHead
          message={message}
          avatarOwner={avatarOwner}
          media={media}
          index={shown.itemIds.indexOf(shownId)}
          fallbackPhoto={fallbackPhoto}
          canUpdateMedia={canUpdateMedia}
          isOwnPhoto={isOwnPhoto}
          withAnimation={withAnimation}
          selectMedia={selectMedia}
          onBeforeDelete={shown.leaveDeleted}
          onForward={forward}
          onSenderClick={focusMessage}
          onClose={close}
        />
        <MediaViewerSlides
          key={openingCountRef.current}
          chatId={chatId}
          threadId={threadId}
          mediaId={shownId}
          shownIdRef={shownIdRef}
          avatarOwnerId={avatarOwnerId}
          origin={origin}
          isHidden={isHidden}
          hasPlayer={hasPlayer}
          withAnimation={withAnimation}
          getMediaId={shown.getMediaId}
          onPage={shown.pageTo}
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
    // Takes no props from a parent: what is shown depends only on the state of the current tab.
    const { chatId, threadId, mediaId, avatarOwnerId, origin, isHidden } = tab.mediaViewer;
    const address = { chatId, threadId, mediaId, avatarOwnerId, origin };
    const item = selectViewedItem(global, address);

    // The selectors all get the same address, so the messages, the collection and the photo rights
    // belong to the same item. The item's fields come after the address and would win if a name
    // occurred in both.
    return {
      ...address,
      ...item,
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
