import Vexel, {
  getTranslateFunction,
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

/** In right-to-left languages, these run the other way. */
const MIRRORED_TRANSITIONS: readonly string[] = ['slideFade', 'slideLayers', 'pushSlide'];

export type TransitionName = (typeof PAGE_TRANSITIONS)[number] | 'fade' | 'semiFade' | 'slideFadeAndroid' | 'none';

type RenderContent = (isActive: boolean, isFrom: boolean, key: number, activeKey: number) => VexelNode;
type Content = VexelNode | RenderContent;

export type TransitionProps = {
  ref?: Ref<HTMLDivElement | undefined>;
  /** Identifies the shown content. When it changes, the transition animates from the old content to the new one. */
  activeKey: number;
  /** Key of the next content, which is already rendered but hidden. */
  nextKey?: number;
  name: TransitionName;
  /**
   * By default, a smaller key lies before a greater one. If this
   * is a number, -1 always moves back and others always forward.
   */
  direction?: 'auto' | 'inverse' | number;
  /** Gives each key below `renderCount` a slot of its own, whose content stays mounted. */
  renderCount?: number;
  shouldRestoreHeight?: boolean;
  /**
   * Removes old content after each switch. `cleanupExceptionKey`
   * is kept. With `cleanupOnlyKey`, only that one is removed.
   */
  shouldCleanup?: boolean;
  cleanupExceptionKey?: number;
  cleanupOnlyKey?: number;
  shouldWrap?: boolean;
  wrapExceptionKey?: number;
  id?: string;
  className?: string;
  slideClassName?: string;
  /** On iOS, the animation follows the finger during a swipe back. */
  withSwipeControl?: boolean;
  /** `onStart` and `onStop` are not called for a switch without animation. */
  onStart?: () => void;
  onStop?: () => void;
  children: Content;
};

/** Shows one content at a time, and animates the change to the next one. */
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
    const isMirrored = getTranslateFunction().isRtl && MIRRORED_TRANSITIONS.includes(name);

    if (hasKeyChanged) {
      switchSlides({
        state,
        container,
        incoming,
        outgoing: getSlide(shownKey),
        name: isMirrored ? `${name}Rtl` : name,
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
      // A higher number keeps a running switch from ending after the unmount.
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
        // biome-ignore lint/complexity/noUselessFragments: a key without content still needs a slot, so that the others keep their position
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
