/*
 * Shows a scrolling grid of animated stickers, or nothing, depending on the query of the address.
 * With grid=shared the cells are handed one canvas that covers the grid; any other value gives no
 * shared canvas, and without a value the page stays empty. In each case window gets
 * countFramesPerSecond, so the empty page can be measured in the same way.
 */
import '../../src/styles/index.scss';
import { LOCAL_VXS_ANIMATIONS } from '../../src/assets/localAnimations';
import StickerView from '../../src/components/common/stickers/StickerView';
import Vexel, {
  configureFramework,
  type ObserveFn,
  queueMutateTask,
  type Ref,
  render,
  useIntersectionPool,
  usePersistentRef,
} from '../../src/framework';
import type { AppSticker } from '../../src/shared/types';
import { makeSticker } from '../../test/makers';

const STICKER_COUNT = 200;
const COLUMNS = 8;
/**
 * Five rows of 72 + 4 px make a window 380 px high; with 8 columns that is 40 stickers in view.
 */
const VISIBLE_ROWS = 5;
const SIZE = 72;
const GAP = 4;

const files = Object.values(LOCAL_VXS_ANIMATIONS);
const stickers = Array.from({ length: STICKER_COUNT }, (_, index) =>
  makeSticker({ id: String(index), isLottie: true }),
);

type CellProps = { sticker: AppSticker; observe: ObserveFn; sharedCanvasRef?: Ref<HTMLCanvasElement | undefined> };

const Cell = ({ sticker, observe, sharedCanvasRef }: CellProps) => {
  const ref = usePersistentRef<HTMLDivElement>();
  return (
    <div ref={ref} style={`position: relative; width: ${SIZE}px; height: ${SIZE}px`}>
      <StickerView
        containerRef={ref}
        sticker={sticker}
        size={SIZE}
        isSmall
        shouldLoop
        observeIntersectionForLoading={observe}
        observeIntersectionForPlaying={observe}
        sharedCanvasRef={sharedCanvasRef}
      />
    </div>
  );
};

/** A grid that scrolls and plays stickers like the sets of the sticker picker. */
const Grid = ({ withSharedCanvas }: { withSharedCanvas: boolean }) => {
  const rootRef = usePersistentRef<HTMLDivElement>();
  const canvasRef = usePersistentRef<HTMLCanvasElement>();
  const { observe } = useIntersectionPool({ rootRef, throttleMs: 200 });

  return (
    <div ref={rootRef} style={`height: ${VISIBLE_ROWS * (SIZE + GAP)}px; overflow-y: scroll`}>
      <div
        style={`position: relative; display: grid; grid-template-columns: repeat(${COLUMNS}, ${SIZE}px); gap: ${GAP}px; width: fit-content`}
      >
        {withSharedCanvas && (
          <canvas ref={canvasRef} style="position: absolute; width: 100%; height: 100%; pointer-events: none" />
        )}
        {stickers.map((sticker) => (
          <Cell sticker={sticker} observe={observe} sharedCanvasRef={withSharedCanvas ? canvasRef : undefined} />
        ))}
      </div>
    </div>
  );
};

/**
 * Stops at the first frame at or after the end and divides by the time that really passed, so a
 * late last frame doesn't distort the result: 300 frames in 6000 ms give 50.
 */
async function countFramesPerSecond(duration: number) {
  const start = performance.now();
  let frames = 0;
  let now = start;
  while (now < start + duration) {
    now = await new Promise<number>(requestAnimationFrame);
    frames++;
  }
  return (frames * 1000) / (now - start);
}

Object.assign(window, { countFramesPerSecond });
// The hash sticker12 picks the file at 12 modulo the number of files, so the animations repeat
// over the grid. A hash of another form gives NaN as the index and so undefined.
configureFramework({ getMediaFromMemory: (hash) => files[Number(hash.match(/^sticker(\d+)$/)?.[1]) % files.length] });

const kind = new URLSearchParams(window.location.search).get('grid');
if (kind) {
  queueMutateTask(() => render(<Grid withSharedCanvas={kind === 'shared'} />, document.getElementById('root')!));
}
