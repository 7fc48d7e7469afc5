/*
 * Adds one entry to a list for each press of the main button and renders each entry as a
 * positioned span. A debounced call later empties the whole list at once.
 */
import Vexel, {
  type ElementEvent,
  memo,
  PointerButton,
  useDebouncedFunction,
  useStableCallback,
  useState,
} from '../../framework';
import './RippleEffect.scss';

type Ripple = { x: number; y: number; size: number };

const DURATION_MS = 700;

/** Covers its positioned parent, and draws a wave at the point where the parent is pressed. */
const RippleEffect = () => {
  const [ripples, setRipples] = useState<readonly Ripple[]>([]);
  const clearRipplesLater = useDebouncedFunction(() => setRipples([]), [], DURATION_MS, true);

  const handleMouseDown = useStableCallback((event: ElementEvent<HTMLElement, MouseEvent>) => {
    if (event.button !== PointerButton.Main) return;

    const container = event.currentTarget;
    const { left, top } = container.getBoundingClientRect();
    const size = container.offsetWidth / 2;
    // The wave is centred on the pointer. In a parent 200 px wide that starts at 50, a press at 90
    // gives size 100 and x = 90 - 50 - 50 = -10, so the centre lies at 40.
    const ripple = { x: event.clientX - left - size / 2, y: event.clientY - top - size / 2, size };
    setRipples((current) => [...current, ripple]);
    clearRipplesLater();
  });

  return (
    <div className="ripple-container" onMouseDown={handleMouseDown}>
      {ripples.map(({ x, y, size }) => (
        <span style={`left: ${x}px; top: ${y}px; width: ${size}px; height: ${size}px;`} />
      ))}
    </div>
  );
};

export default memo(RippleEffect);
