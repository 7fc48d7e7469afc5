import Vexel, {
  type Ref,
  useDeferredEffect,
  useMutatePhaseEffect,
  usePersistentRef,
  useRerender,
  type VexelNode,
} from '../../../framework';
import { getGlobal } from '../../../global';
import { selectIsPageTransitionEnabled } from '../../../global/selectors';
import { joinClassNames } from '../../../shared/classNames';
import { followSlideHeight, prepareSlides, type SwitchState, showWithoutSwitch, switchSlides } from './slideSwitch';
import './Transition.scss';

const PAGE_TRANSITIONS = [
  'slide',
  'slideRtl',
  'slideFade',
  'zoomFade',
  'slideLayers',
  'pushSlide',
  'reveal',
  'slideOptimized',
  'slideOptimizedRtl',
  'slideVertical',
  'slideVerticalFade',
] as const;

export type TransitionName = (typeof PAGE_TRANSITIONS)[number] | 'fade' | 'semiFade' | 'slideFadeAndroid' | 'none';

type RenderContent = (isActive: boolean, isFrom: boolean, key: number, activeKey: number) => VexelNode;
type Content = VexelNode | RenderContent;

export type TransitionProps = {
  ref?: Ref<HTMLDivElement | undefined>;
  /** Says which content is shown. A change of it is what animates. */
  activeKey: number;
  /** Content that will come next and is rendered already, hidden. */
  nextKey?: number;
  name: TransitionName;
  /** By default a smaller key lies before a greater one. -1 always goes back, other numbers always forwards. */
  direction?: 'auto' | 'inverse' | number;
  /** Gives each key from 0 on a place of its own, where its content stays. */
  renderCount?: number;
  shouldRestoreHeight?: boolean;
  /** Drops old content after each switch, except for one key, or only that of one key. */
  shouldCleanup?: boolean;
  cleanupExceptionKey?: number;
  cleanupOnlyKey?: number;
  shouldWrap?: boolean;
  wrapExceptionKey?: number;
  id?: string;
  className?: string;
  slideClassName?: string;
  /** Lets the finger that swipes back hold the animation. */
  withSwipeControl?: boolean;
  /** Neither is called for a switch without animation. */
  onStart?: () => void;
  onStop?: () => void;
  children: Content;
};

/** Shows one content at a time and moves from one to the next. */
const Transition = ({
  ref,
  activeKey,
  nextKey,
  name,
  direction = 'auto',
  renderCount,
  shouldRestoreHeight,
  shouldCleanup,
  cleanupExceptionKey,
  cleanupOnlyKey,
  shouldWrap,
  wrapExceptionKey,
  id,
  className,
  slideClassName,
  withSwipeControl,
  onStart,
  onStop,
  children,
}: TransitionProps) => {
  const ownRef = usePersistentRef<HTMLDivElement>();
  const containerRef = ref ?? ownRef;
  const contentsRef = usePersistentRef<ReadonlyMap<number, Content>>(new Map());
  const stateRef = usePersistentRef<SwitchState>({ latestSwitch: 0, isAnimating: false, shouldSkipNext: false });
  const rerender = useRerender();

  const { shownKey } = stateRef.current;
  const hasKeyChanged = shownKey !== undefined && shownKey !== activeKey;
  const hasSlots = renderCount !== undefined;
  const isBackwards =
    direction === -1 ||
    (hasKeyChanged && (direction === 'auto' ? shownKey > activeKey : direction === 'inverse' && shownKey < activeKey));
  const isInstant =
    name === 'none' ||
    ((PAGE_TRANSITIONS as readonly string[]).includes(name) && !selectIsPageTransitionEnabled(getGlobal()));

  const contents = new Map(contentsRef.current);
  if (hasKeyChanged && !hasSlots) {
    for (const key of contents.keys()) if (key !== shownKey) contents.delete(key);
  }
  contents.set(activeKey, children);
  if (nextKey) contents.set(nextKey, children);
  contentsRef.current = contents;

  const keys = hasSlots
    ? Array.from({ length: renderCount }, (_, key) => key)
    : Array.from(contents.keys()).sort((a, b) => a - b);

  function cleanUp() {
    if (!shouldCleanup) return;

    contentsRef.current = new Map(
      Array.from(contentsRef.current).filter(([key]) =>
        cleanupExceptionKey === undefined
          ? cleanupOnlyKey !== undefined && key !== cleanupOnlyKey
          : key === cleanupExceptionKey,
      ),
    );
    rerender();
  }

  useMutatePhaseEffect(() => {
    const container = containerRef.current!;
    const state = stateRef.current;
    state.shownKey = activeKey;
    if (!container.hasChildNodes()) return;

    prepareSlides(container, slideClassName, shouldRestoreHeight);
    const getSlide = (key: number) => {
      const node = container.childNodes[keys.indexOf(key)];
      return node instanceof HTMLElement ? node : undefined;
    };
    const incoming = getSlide(activeKey);

    if (hasKeyChanged) {
      switchSlides({
        state,
        container,
        incoming,
        outgoing: getSlide(shownKey),
        name,
        isBackwards,
        isInstant,
        withSwipeControl,
        shouldRestoreHeight,
        onStart,
        onStop,
        cleanUp,
      });
    } else if (!state.isAnimating) {
      showWithoutSwitch(container, incoming, name);
    }
  }, [
    activeKey,
    nextKey,
    shownKey,
    isBackwards,
    name,
    isInstant,
    onStart,
    onStop,
    renderCount,
    shouldRestoreHeight,
    shouldCleanup,
    cleanupExceptionKey,
    cleanupOnlyKey,
    slideClassName,
    withSwipeControl,
  ]);

  useMutatePhaseEffect(() => {
    const state = stateRef.current;
    return () => {
      // No switch that still runs ends after the unmount.
      state.latestSwitch++;
    };
  }, []);

  useDeferredEffect(() => {
    if (shouldRestoreHeight && containerRef.current) followSlideHeight(containerRef.current);
  }, [shouldRestoreHeight, children]);

  return (
    <div ref={containerRef} id={id} className={joinClassNames('Transition', className)} vexelFastList={!hasSlots}>
      {keys.map((key) => {
        const content = contents.get(key);
        // biome-ignore lint/complexity/noUselessFragments: a key without content still takes its place among the nodes
        const node = renderContent(content, key === activeKey, key === shownKey, key, activeKey) || <></>;
        const isWrapped = hasSlots ? content && shouldWrap && key !== wrapExceptionKey : true;
        return isWrapped ? (
          <div key={key} vexelOrderKey={key}>
            {node}
          </div>
        ) : (
          node
        );
      })}
    </div>
  );
};

function renderContent(content: Content, ...args: Parameters<RenderContent>) {
  return typeof content === 'function' ? content(...args) : content;
}

export default Transition;
