import {
  type Ref,
  useDeferredEffect,
  useImmediateEffect,
  usePersistentRef,
  useRerender,
  useStableCallback,
  useState,
  viewportTracker,
} from '../../../framework';
import { SLIDE_GAP } from './makeSlideGestures';
import type { SlideMotion } from './slideMotion';
import { AT_REST } from './transform';

type Options = {
  /** What is shown at this moment. */
  activeIdRef: Ref<number>;
  motion: SlideMotion;
  mediaId: number;
  withAnimation: boolean;
  getMediaId: (fromId: number, direction: -1 | 1) => number | undefined;
  selectMedia: (mediaId: number) => void;
};

/** Who pages through many pictures is told only about the last. */
const SELECT_DELAY_MS = 350;
/** Videos start once everything has come to rest. */
const REST_DELAY_MS = 800;

/** Which picture is shown. It changes at once, and the rest of the viewer follows when the user stays with one. */
export function usePaging({ activeIdRef, motion, mediaId, withAnimation, getMediaId, selectMedia }: Options) {
  const rerender = useRerender();
  const [isMoving, setIsMoving] = useState(false);
  const selectTimerRef = usePersistentRef<ReturnType<typeof setTimeout>>();
  const restTimerRef = usePersistentRef<ReturnType<typeof setTimeout>>();

  useImmediateEffect(() => {
    // While the user pages on, this is only what was passed.
    if (selectTimerRef.current === undefined) activeIdRef.current = mediaId;
  }, [mediaId]);

  useDeferredEffect(
    () => () => {
      clearTimeout(selectTimerRef.current);
      clearTimeout(restTimerRef.current);
    },
    [],
  );

  const startMoving = useStableCallback(() => {
    clearTimeout(restTimerRef.current);
    setIsMoving(true);
  });

  const endMoving = useStableCallback(() => {
    clearTimeout(restTimerRef.current);
    restTimerRef.current = setTimeout(() => setIsMoving(false), REST_DELAY_MS);
  });

  const getNeighbour = useStableCallback((direction: -1 | 1) => getMediaId(activeIdRef.current, direction));

  const page = useStableCallback((direction: -1 | 1) => {
    const newId = getNeighbour(direction);
    if (newId === undefined) return;

    startMoving();
    endMoving();
    activeIdRef.current = newId;
    clearTimeout(selectTimerRef.current);
    selectTimerRef.current = setTimeout(() => {
      selectTimerRef.current = undefined;
      selectMedia(newId);
    }, SELECT_DELAY_MS);

    const { x } = motion.getTransform();
    const slideWidth = viewportTracker.get().width + SLIDE_GAP;
    if (withAnimation) motion.moveTo(AT_REST, { ...AT_REST, x: x + slideWidth * direction });
    else motion.jumpTo(AT_REST);
    rerender();
  });

  return { isMoving, startMoving, endMoving, getNeighbour, page };
}
