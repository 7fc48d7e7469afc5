/*
 * Shows one media item between its neighbours and turns pointer, wheel, key and button input into
 * paging, zooming or closing. A single motion object holds the transform of the active slide:
 * gestures, zoom steps and paging write it, and `placeSlides` copies it to the styles of the
 * slides, so a drag needs no render for each movement. Paging reports the new id through `onPage`
 * and then starts the motion, while the render with the new `mediaId` follows later. Until then
 * `shownIdRef` is ahead of the props, so handlers read the ref and the markup reads the prop.
 */
import Vexel, {
  attachGestureCapture,
  attachKeyHandlers,
  type GestureEvent,
  HAS_COARSE_POINTER,
  memo,
  queueMutateTask,
  type Ref,
  useDeferredEffect,
  useDelayedCall,
  useFullscreen,
  useGetterValue,
  useMutatePhaseEffect,
  usePersistentRef,
  useSignalEffect,
  useStableCallback,
  useTranslateFunction,
  useViewportSize,
  viewportTracker,
} from '../../../framework';
import { getGlobal } from '../../../global';
import { joinClassNames } from '../../../shared/classNames';
import { isKeyForViewer } from '../../ui/helpers/viewerKeys';
import Icon from '../../ui/Icon';
import { getItemKey, type ItemAddress } from '../item/selectViewedItem';
import { getAreControlsShown, setAreControlsLocked, setAreControlsShown } from '../player/videoControls';
import MediaViewerContent from './MediaViewerContent';
import { isInSideZone, makeSlideGestures, SLIDE_GAP } from './makeSlideGestures';
import { makeSlideMotion, type SlideMotion } from './slideMotion';
import { AT_REST, toCssTransform } from './transform';
import { usePaging } from './usePaging';
import { useZoomSteps } from './useZoomSteps';
import './MediaViewerSlides.scss';

type OwnProps = ItemAddress & {
  mediaId: number;
  /** Contains a new `mediaId` already before the next render. */
  shownIdRef: Ref<number>;
  isHidden?: boolean;
  /** The item is a video with controls. The buttons at the sides don't cover these. */
  hasPlayer: boolean;
  withAnimation: boolean;
  /**
   * Undefined means that there is no item on that side. Paging then does nothing, and the button
   * for that side is left out.
   */
  getMediaId: (fromId: number, direction: -1 | 1) => number | undefined;
  onPage: (mediaId: number) => void;
  onClose: () => void;
  onFooterClick: () => void;
};

/**
 * Matches a photo or the poster of a video in the active slide. While a photo is still loading
 * there is just a spinner, so nothing matches and the gestures get no box to keep in view.
 */
const MEDIA_SELECTOR = '.MediaViewerSlide.active :is(.photo img, .VideoPlayer)';
/**
 * As long as the slide animation, so the controls appear when a new slide has arrived.
 */
const CONTROLS_DELAY_MS = 350;

/** The shown picture, with the previous and next one beside it. */
const MediaViewerSlides = ({
  mediaId,
  shownIdRef,
  isHidden = false,
  hasPlayer,
  withAnimation,
  getMediaId,
  onPage,
  onClose,
  onFooterClick,
  ...address
}: OwnProps) => {
  const translate = useTranslateFunction();
  const ref = usePersistentRef<HTMLDivElement>();
  const { isResizing, width } = useViewportSize();
  const [isFullscreen] = useFullscreen(ref);
  // While this is false, gestures and zoom steps are off, and the arrow keys are reported as not
  // handled.
  const isInHand = !isHidden && !isFullscreen;

  const motionRef = usePersistentRef<SlideMotion>();
  motionRef.current ??= makeSlideMotion();
  const motion = motionRef.current;
  // Also true below 1, for example at 0.6 in the middle of a pinch, until the picture has sprung
  // back.
  const isZoomed = useGetterValue(() => motion.getTransform().scale !== 1, [motion.getTransform]);

  // Counts from the ref, so two quick key presses before a render go from item 5 to 6 and then to
  // 7, not to 6 twice.
  const getNeighbour = useStableCallback((direction: -1 | 1) => getMediaId(shownIdRef.current, direction));
  const paging = usePaging({ motion, withAnimation, getNeighbour, onPage });
  const { isMoving, page } = paging;
  const previousId = getMediaId(mediaId, -1);
  const nextId = getMediaId(mediaId, 1);
  const areNeighboursReady = !isZoomed && !isResizing;
  // The order must be that of the elements on the page, because `placeSlides` pairs them by index.
  // At the first item the list is just the current and the next id.
  const slideIds = areNeighboursReady ? [previousId, mediaId, nextId].filter((id) => id !== undefined) : [mediaId];

  const placeSlides = useStableCallback(() => {
    const slides = ref.current?.querySelectorAll<HTMLElement>('.MediaViewerSlide') ?? [];
    const activeIndex = slideIds.indexOf(shownIdRef.current);
    // The new slide isn't rendered yet. It gets its position after the render.
    if (activeIndex === -1) return;

    const transform = motion.getTransform();
    // Must be the same distance as in `usePaging`, or the slides would jump when a page change
    // begins.
    const slideWidth = viewportTracker.get().width + SLIDE_GAP;
    slides.forEach((slide, index) => {
      // With a slide width of 440 and a drag to -100, the next slide stands at 340 and the
      // previous one at -540.
      const x = transform.x + (index - activeIndex) * slideWidth;
      slide.style.transform = toCssTransform(index === activeIndex ? transform : { ...AT_REST, x });
    });
  });
  // The ids are joined into a string because the array is a new one in each render. New slides
  // have no position until this has run.
  useMutatePhaseEffect(placeSlides, [slideIds.join(), width]);
  useSignalEffect(() => queueMutateTask(placeSlides), [motion.getTransform]);

  const handleClick = useStableCallback((event: GestureEvent) => {
    const target = event.target as Element;
    // The buttons at the sides have their own handlers.
    if (target.closest('.navigation')) return;

    const isAtSide = isInSideZone(event);
    if (HAS_COARSE_POINTER) {
      // On touch screens a tap in a side zone does nothing here.
      if (!isAtSide) setAreControlsShown(!getAreControlsShown());
    } else if (!isZoomed && !(hasPlayer && target.closest('.VideoPlayer'))) {
      // Beside a narrow video, the sides also change the slide below their buttons.
      const direction = event.pageX < width / 2 ? -1 : 1;
      // In a window 1000 px wide, a click at 950 shows the next item, and one at 500 closes the
      // viewer. At the last item the click at 950 closes it too.
      if (isAtSide && getNeighbour(direction) !== undefined) page(direction);
      else onClose();
    }
  });

  useDeferredEffect(() => {
    if (!isInHand) return undefined;

    const gestures = makeSlideGestures({
      motion,
      withAnimation,
      // Measured on demand, since the active slide changes while the same gestures stay attached.
      measureMedia: () => ref.current?.querySelector(MEDIA_SELECTOR)?.getBoundingClientRect(),
      hasNeighbour: (direction) => getNeighbour(direction) !== undefined,
      page,
      onMoveStart: paging.startMoving,
      onMoveEnd: paging.endMoving,
      onClick: handleClick,
      onClose,
    });
    return attachGestureCapture(ref.current!, gestures);
  }, [isInHand, withAnimation]);

  // Sends wheel events to the element that has the gestures, so both depend on the same condition.
  useZoomSteps(ref, motion, isInHand);

  const pageByKey = useStableCallback((event: KeyboardEvent, direction: -1 | 1) => {
    if (!isInHand || !isKeyForViewer(event)) return false;
    // A zoomed picture stays, but the key still counts as handled.
    if (!isZoomed) page(direction);
    return true;
  });
  // The handlers are attached in the frame in which the viewer opens, so that the first key already counts.
  useMutatePhaseEffect(
    () => attachKeyHandlers({ onLeft: (event) => pageByKey(event, -1), onRight: (event) => pageByKey(event, 1) }),
    [],
  );

  useDeferredEffect(() => {
    setAreControlsLocked(isZoomed);
  }, [isZoomed]);
  // The controls and captions of a video disappear after a while. They appear again with each new item.
  useDelayedCall(() => setAreControlsShown(true), CONTROLS_DELAY_MS, [hasPlayer && mediaId]);

  function renderNavigation(className: 'prev' | 'next', direction: -1 | 1) {
    return (
      <button
        key={className}
        type="button"
        className={joinClassNames('navigation', className, hasPlayer && 'inline')}
        aria-label={translate(direction === -1 ? 'AccDescrPrevious' : 'Next')}
        onClick={() => page(direction)}
      >
        <Icon name={direction === -1 ? 'previous' : 'next'} />
      </button>
    );
  }

  return (
    <div ref={ref} className="MediaViewerSlides" vexelFastList>
      {slideIds.map((id) => {
        // Follows the prop, so the class that `MEDIA_SELECTOR` looks for moves to the new slide
        // with the render, not at the moment of paging.
        const isActive = id === mediaId;
        return (
          <div
            key={getItemKey(getGlobal(), { ...address, mediaId: id })}
            className={joinClassNames('MediaViewerSlide', isActive && 'active')}
            // Keeps the focus out of slides that aren't shown, for example out of the links in their captions.
            inert={!isActive}
          >
            <MediaViewerContent
              {...address}
              mediaId={id}
              isActive={isActive}
              isMoving={isMoving}
              withAnimation={withAnimation}
              onClose={onClose}
              onFooterClick={onFooterClick}
            />
          </div>
        );
      })}
      {!HAS_COARSE_POINTER && !isZoomed && previousId !== undefined && renderNavigation('prev', -1)}
      {!HAS_COARSE_POINTER && !isZoomed && nextId !== undefined && renderNavigation('next', 1)}
    </div>
  );
};

export default memo(MediaViewerSlides);
