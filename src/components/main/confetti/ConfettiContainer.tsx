/*
 * Draws bursts of confetti on a canvas as large as the viewport. A new `lastConfettiTime` in the
 * tab's state runs the effect, which adds a burst to `particlesRef`, and a single animation loop
 * draws and moves the particles until none are left. They are kept in a ref, so that a frame needs
 * no render.
 */
import Vexel, {
  isMobileLayoutNow,
  memo,
  queueMeasureTask,
  runAnimationLoop,
  useDeferredEffect,
  usePersistentRef,
  useRerender,
  viewportTracker,
} from '../../../framework';
import { withGlobal } from '../../../global';
import { selectTabRecord } from '../../../global/selectors';
import type { TabState } from '../../../global/types';
import { joinStyles } from '../../../shared/classNames';
import { drawParticle, makeBurst, moveParticles, type Particle } from './confettiParticles';
import './ConfettiContainer.scss';

type StateProps = Pick<TabState, 'confetti'>;

const SHOWN_MS = 10_000;
const PARTICLE_COUNT = 100;
const PARTICLE_COUNT_MOBILE = 50;

/** Confetti over the whole page. A new burst adds its particles to those that are still falling. */
const ConfettiContainer = ({ confetti }: StateProps) => {
  const canvasRef = usePersistentRef<HTMLCanvasElement>();
  const particlesRef = usePersistentRef<Particle[]>([]);
  const rerender = useRerender();
  const { lastConfettiTime = 0, top, left, width, height } = confetti ?? {};
  const viewport = viewportTracker.get();

  useDeferredEffect(() => {
    if (!canvasRef.current) return undefined;

    const area = { width: width ?? viewport.width, height: height ?? viewport.height };
    const burst = makeBurst(area, isMobileLayoutNow() ? PARTICLE_COUNT_MOBILE : PARTICLE_COUNT);
    // A running loop finds the new particles by itself, because it reads the ref in each frame. A
    // second loop would move them twice as fast.
    const isRunning = particlesRef.current.length > 0;
    particlesRef.current = [...particlesRef.current, ...burst];
    if (!isRunning) runAnimationLoop(makeStep(), queueMeasureTask);

    // Nothing else would render again to remove the layer. A new burst clears this timer and
    // starts its own.
    const timer = setTimeout(rerender, SHOWN_MS);
    return () => clearTimeout(timer);
  }, [lastConfettiTime]);

  function makeStep() {
    let drawnAt = performance.now();
    return () => {
      const canvas = canvasRef.current;
      const context = canvas?.getContext('2d');
      if (!context) {
        // Without this, the next burst would take the loop for a running one and never start it
        // again.
        particlesRef.current = [];
        return false;
      }

      const now = performance.now();
      context.clearRect(0, 0, canvas!.width, canvas!.height);
      for (const particle of particlesRef.current) drawParticle(context, particle);
      particlesRef.current = moveParticles(particlesRef.current, (now - drawnAt) / 1000, canvas!.height);
      drawnAt = now;
      return particlesRef.current.length > 0;
    };
  }

  // Without any confetti the time is 0, so this is true and no canvas is made.
  if (Date.now() - lastConfettiTime > SHOWN_MS) return undefined;

  const toStyle = (name: string, length?: number) => length !== undefined && `${name}: ${length}px`;
  return (
    <div
      id="Confetti"
      className="ConfettiContainer"
      style={joinStyles(toStyle('top', top), toStyle('left', left), toStyle('width', width), toStyle('height', height))}
      aria-hidden
    >
      <canvas ref={canvasRef} width={viewport.width} height={viewport.height} />
    </div>
  );
};

export default memo(
  withGlobal((global): StateProps => ({ confetti: selectTabRecord(global).confetti }))(ConfettiContainer),
);
