/*
 * Keeps the placed videos of a group call up to date, including those that have just ended. Two
 * observed sizes feed `layOutVideos`, and the result is merged with the previous layout in
 * `lastRef`, from which ended videos are dropped after the fade.
 */
import {
  type Ref,
  useDelayedCall,
  useMemo,
  usePersistentRef,
  useRerender,
  useSharedResizeObserver,
  useState,
} from '../../../framework';
import { isSameVideo, layOutVideos, type PlacedVideo, type ShownVideo, type Size } from './videoLayout';

const FADE_MS = 250;

/** Computes the positions of the videos again when the videos, the pinned one or the available room change. */
export function useGroupCallVideoLayout(
  areaRef: Ref<HTMLElement | undefined>,
  panelRef: Ref<HTMLElement | undefined>,
  videos: readonly ShownVideo[],
  isLandscape: boolean,
  pinned?: ShownVideo,
) {
  const rerender = useRerender();
  // While the observer is off, the last size stays in the state, so the layout below checks
  // `isLandscape` again.
  const area = useSize(areaRef, !isLandscape);
  const panel = useSize(panelRef);
  const lastRef = usePersistentRef<PlacedVideo[]>([]);

  const { videoLayout, panelOffset } = useMemo(() => {
    const layout = panel
      ? layOutVideos(videos, panel.width, isLandscape ? area : undefined, pinned)
      : { videoLayout: [], panelOffset: 0 };
    // A video that returns during its fade is in `videos` again, so it isn't added twice.
    const ended = lastRef.current.filter((last) => !videos.some((video) => isSameVideo(video, last)));
    lastRef.current = [...layout.videoLayout, ...ended.map((video) => ({ ...video, isRemoved: true }))];
    return { videoLayout: lastRef.current, panelOffset: layout.panelOffset };
  }, [videos, pinned, isLandscape, area, panel]);

  const hasEnded = lastRef.current.some(({ isRemoved }) => isRemoved);
  useDelayedCall(
    () => {
      lastRef.current = lastRef.current.filter(({ isRemoved }) => !isRemoved);
      rerender();
    },
    hasEnded ? FADE_MS : undefined,
    [videoLayout],
  );

  // Dropping the faded videos doesn't run the memo again, so its result would still contain them.
  // The ref has the shorter list.
  return { videoLayout: hasEnded ? videoLayout : lastRef.current, panelOffset };
}

function useSize(ref: Ref<HTMLElement | undefined>, isDisabled = false) {
  const [size, setSize] = useState<Size>();
  useSharedResizeObserver(
    ref,
    ({ contentRect: { width, height } }) => {
      // A width of 0 is ignored, which keeps the last usable size. An equal size is skipped too,
      // as a new object would compute the layout again.
      if (width && (width !== size?.width || height !== size.height)) setSize({ width, height });
    },
    isDisabled,
  );
  return size;
}
