import Vexel, {
  BROWSER_IS_FIREFOX,
  BROWSER_IS_SAFARI,
  HAS_COARSE_POINTER,
  memo,
  REM,
  type Size,
  useDeferredEffect,
  useLayoutFlags,
  useMemo,
  usePersistentRef,
  useRerender,
  useViewportSize,
} from '../../../framework';
import { joinClassNames, joinStyles } from '../../../shared/classNames';
import { splitByPredicate } from '../../../shared/collections';
import Story from '../playback/Story';
import StoryPreviewSlide from './StoryPreviewSlide';
import { FOOT_HEIGHT, getSlideLeft, getSlideSizes, type SlideSizes } from './slideSizes';
import { useSlideDrag } from './useSlideDrag';
import './StorySlides.scss';

type OwnProps = {
  peerId: string;
  storyId: number;
  peerIds: readonly string[];
  withAnimation: boolean;
  isCallMinimized: boolean;
  onClose: () => void;
};

/** Safari and Firefox end the transition a little later. */
const SLIDE_TRANSITION_MS = BROWSER_IS_SAFARI || BROWSER_IS_FIREFOX ? 450 : 370;
const MAX_PREVIEWS = 4;
const MAX_WIDTH = 1176;
/** The bar of a minimized call is above the viewer. */
const CALL_HEADER_HEIGHT = (HAS_COARSE_POINTER ? 2.75 : 2) * REM;

/** The current story, with previews of other people's stories on both sides. */
const StorySlides = ({ peerId, storyId, peerIds, withAnimation, isCallMinimized, onClose }: OwnProps) => {
  const { isMobile } = useLayoutFlags();
  const viewport = useViewportSize();
  const { width } = viewport;
  const height = viewport.height - (isCallMinimized ? CALL_HEADER_HEIGHT : 0);
  const sizes = useMemo(() => getSlideSizes({ width, height }), [width, height]);
  const shown = useTrailingStory(peerId, storyId, peerIds, isMobile || !withAnimation ? 0 : SLIDE_TRANSITION_MS);

  const ref = usePersistentRef<HTMLDivElement>();
  useSlideDrag(ref, onClose);

  const isMoving = shown.peerId !== peerId;
  const shownIndex = peerIds.indexOf(shown.peerId);
  const currentIndex = peerIds.indexOf(peerId);
  const first = isMobile ? shownIndex : Math.max(shownIndex - MAX_PREVIEWS, 0);
  const last = isMobile ? shownIndex : shownIndex + MAX_PREVIEWS;
  // The current story is the first in the page, so that the Tab key reaches its controls before those of other stories.
  const slideIds = splitByPredicate(peerIds.slice(first, last + 1), (id) => id === shown.peerId).flat();
  // The row is narrower than the window if the outermost previews would be cut off otherwise. They are left out instead.
  const stripWidth = Math.min(MAX_WIDTH * sizes.scale, width);

  return (
    <div
      ref={ref}
      className="StorySlides"
      style={isMobile ? undefined : getStripStyle(sizes, stripWidth)}
      vexelFastList
    >
      {!isMobile && (
        <Backdrop key="backdrop" withNeighbours={peerIds.length > 1} onClose={isMoving ? undefined : onClose} />
      )}
      {slideIds.map((id) => {
        const isActive = id === shown.peerId;
        const offset = peerIds.indexOf(id) - currentIndex;
        return (
          <div
            key={isMobile ? 'only' : id}
            className={joinClassNames(
              'story-slide',
              isActive && 'active',
              isMoving && 'moving',
              isMoving && id === peerId && 'to-active',
            )}
            style={isMobile ? undefined : getSlideStyle(sizes, isActive, offset)}
            inert={!isMobile && getSlideLeft(sizes, Math.abs(offset)) >= stripWidth / 2}
          >
            {isActive ? (
              <Story peerId={id} storyId={shown.storyId} isLeaving={isMoving} onClose={onClose} />
            ) : (
              <StoryPreviewSlide peerId={id} />
            )}
          </div>
        );
      })}
    </div>
  );
};

/**
 * A click beside the story closes the viewer, except in the band with the
 * previews and while slides are moving, since the user may have missed one.
 */
const Backdrop = ({ withNeighbours, onClose }: { withNeighbours: boolean; onClose?: () => void }) => (
  <div className="backdrop">
    {/* biome-ignore lint/a11y: keyboard users have Escape and the close button */}
    <div className="leave" onClick={onClose} />
    {withNeighbours && <div className="band" />}
  </div>
);

/** When the viewer moves to another person, the old story stays rendered until the slides have moved. */
function useTrailingStory(peerId: string, storyId: number, peerIds: readonly string[], delay: number) {
  const rerender = useRerender();
  const shownRef = usePersistentRef({ peerId, storyId });
  const { peerId: formerId } = shownRef.current;
  // The original author of a reposted story has no slide in the row, so the viewer changes at once.
  const isTrailing = Boolean(delay) && formerId !== peerId && peerIds.includes(formerId);
  if (!isTrailing) shownRef.current = { peerId, storyId };

  useDeferredEffect(() => {
    if (!isTrailing) return undefined;
    const timer = setTimeout(() => {
      shownRef.current = { peerId, storyId };
      rerender();
    }, delay);
    return () => clearTimeout(timer);
  }, [isTrailing, peerId, storyId, delay]);

  return shownRef.current;
}

function getStripStyle({ preview }: SlideSizes, width: number) {
  return joinStyles(`max-width: ${width}px`, `--preview-height: ${preview.height}px`);
}

/**
 * Returns the position of a slide, or the one to which it is moving. The
 * current slide is larger, and higher up because of the composer below it.
 */
function getSlideStyle(sizes: SlideSizes, isActive: boolean, offset: number) {
  const { active, preview } = sizes;
  const size: Size = isActive ? { width: active.width, height: active.height + FOOT_HEIGHT } : preview;
  const isGoal = offset === 0;
  const scale = isActive === isGoal ? 1 : isGoal ? active.width / preview.width : preview.width / active.width;
  const rise = isActive === isGoal ? 0 : ((isGoal ? -1 : scale) * FOOT_HEIGHT) / 2;
  const place = `${getSlideLeft(sizes, offset)}px, calc(-50% + ${rise}px)`;
  return joinStyles(
    `width: ${size.width}px`,
    `height: ${size.height}px`,
    `transform: translate(${place}) scale(${scale})`,
  );
}

export default memo(StorySlides);
