import Vexel, {
  type HtmlProps,
  measureDuringMutate,
  PLATFORM_IS_ANDROID,
  queueReflowTask,
  type Ref,
  resetScroll,
  useDeferredEffect,
  useMemo,
  useMutatePhaseEffect,
  usePersistentRef,
  useStableCallback,
  type VexelNode,
} from '../../../framework';
import { joinClassNames, joinStyles } from '../../../shared/classNames';
import { LoadMoreDirection } from '../../../shared/enums';
import { debounce } from '../../../shared/schedulers';
import './LazyScrollList.scss';

type OwnProps = Pick<
  HtmlProps<HTMLDivElement>,
  | 'style'
  | 'className'
  | 'dir'
  | 'onScroll'
  | 'onWheel'
  | 'onClick'
  | 'onKeyDown'
  | 'onFocus'
  | 'onDragOver'
  | 'onDragLeave'
> & {
  ref?: Ref<HTMLDivElement | undefined>;
  /** The ids of the shown items. */
  items?: readonly unknown[];
  /** A selector for the elements of the items. */
  itemSelector?: string;
  /** If the list has fewer items than this, it asks for more at once. */
  preloadBackwards?: number;
  /** The list asks for more items when the user is this close to either end, in pixels. */
  sensitiveArea?: number;
  /** The items are positioned absolutely by their own styles. */
  withAbsolutePositioning?: boolean;
  /** The total height of all absolutely positioned items. */
  maxHeight?: number;
  noScrollRestore?: boolean;
  /** At the very top of the list, new items push the others down. */
  noScrollRestoreOnTop?: boolean;
  noFastList?: boolean;
  /** A change of this value makes the list keep its items in place, as after a change of the items. */
  cacheBuster?: unknown;
  beforeChildren?: VexelNode;
  children?: VexelNode;
  onLoadMore?: (request: { direction: LoadMoreDirection; noScroll?: boolean }) => void;
};

type Anchor = { element: HTMLElement; top: number };

const DEFAULT_PRELOAD = 20;
const DEFAULT_SENSITIVE_AREA = 800;
const LOAD_INTERVAL_MS = 1000;

/**
 * A scrolling list that loads its items in slices. "Backwards" means down, to the items after the last
 * one. One of the items is the anchor: when others are added or removed, it keeps its place on the screen.
 */
const LazyScrollList = ({
  ref,
  style,
  className,
  items,
  itemSelector = '.ListItem',
  preloadBackwards = DEFAULT_PRELOAD,
  sensitiveArea = DEFAULT_SENSITIVE_AREA,
  withAbsolutePositioning,
  maxHeight,
  noScrollRestore,
  noScrollRestoreOnTop,
  noFastList,
  cacheBuster,
  beforeChildren,
  children,
  onLoadMore,
  onScroll,
  ...attributes
}: OwnProps) => {
  const ownRef = usePersistentRef<HTMLDivElement>();
  const containerRef = ref ?? ownRef;
  const elementsRef = usePersistentRef<HTMLElement[]>([]);
  const anchorRef = usePersistentRef<Anchor>();
  const isOwnScrollRef = usePersistentRef(false);

  const loaders = useMemo(() => {
    if (!onLoadMore) return undefined;
    return {
      loadBackwards: debounce(
        (noScroll: boolean) => onLoadMore({ direction: LoadMoreDirection.Backwards, noScroll }),
        LOAD_INTERVAL_MS,
        true,
        false,
      ),
      loadForwards: debounce(
        () => onLoadMore({ direction: LoadMoreDirection.Forwards }),
        LOAD_INTERVAL_MS,
        true,
        false,
      ),
    };
  }, [onLoadMore, items]);

  useDeferredEffect(() => {
    if (!loaders) return;

    if (preloadBackwards > 0 && (items?.length ?? 0) < preloadBackwards) {
      loaders.loadBackwards(true);
      return;
    }

    const { scrollHeight, clientHeight } = containerRef.current!;
    if (clientHeight > 0 && scrollHeight <= clientHeight) loaders.loadBackwards(false);
  }, [items, loaders, preloadBackwards]);

  useMutatePhaseEffect(() => {
    queueReflowTask(() => {
      const container = containerRef.current;
      if (!container) return undefined;

      const elements = Array.from(container.querySelectorAll<HTMLElement>(itemSelector));
      elementsRef.current = elements;

      const anchor = anchorRef.current;
      if (!anchor || !elements.includes(anchor.element)) {
        setAnchor(elements[0]);
        return undefined;
      }

      const { scrollTop } = container;
      const shift = getTop(anchor.element) - anchor.top;
      if (withAbsolutePositioning || noScrollRestore || (noScrollRestoreOnTop && scrollTop === 0)) {
        anchor.top += shift;
        return undefined;
      }
      if (!shift) return undefined;

      return () => {
        resetScroll(container, scrollTop + shift);
        // The next scroll event comes from this change and must be ignored. At an
        // end of the list, the position may not change, and then there is no event.
        isOwnScrollRef.current = measureDuringMutate(() => container.scrollTop) !== scrollTop;
      };
    });
  }, [items, itemSelector, noScrollRestore, noScrollRestoreOnTop, cacheBuster, withAbsolutePositioning]);

  /** Returns the top of an element relative to the list, because a dialog around the list can move or grow. */
  function getTop(element: HTMLElement) {
    return element.getBoundingClientRect().top - containerRef.current!.getBoundingClientRect().top;
  }

  function setAnchor(element?: HTMLElement) {
    anchorRef.current = element && { element, top: getTop(element) };
  }

  const handleScroll = useStableCallback((event: Parameters<NonNullable<OwnProps['onScroll']>>[0]) => {
    if (loaders) {
      if (isOwnScrollRef.current) {
        isOwnScrollRef.current = false;
        return;
      }
      loadNearEnds(loaders);
    }
    onScroll?.(event);
  });

  function loadNearEnds({ loadBackwards, loadForwards }: NonNullable<typeof loaders>) {
    const elements = elementsRef.current;
    const first = elements[0];
    const last = elements[elements.length - 1];
    const anchor = anchorRef.current;
    if (!first || !anchor) {
      setAnchor(first);
      return;
    }

    // The distance that the anchor has moved since the last event tells in which direction the user scrolls.
    const isAnchorPresent = anchor.element.isConnected;
    const isNearFirst = getTop(first) >= -sensitiveArea;
    const isNearLast = getTop(last) + last.offsetHeight <= containerRef.current!.offsetHeight + sensitiveArea;

    if (isNearFirst && getTop(isAnchorPresent ? anchor.element : first) > anchor.top) {
      setAnchor(first);
      loadForwards();
    } else if (isNearLast && getTop(isAnchorPresent ? anchor.element : last) < anchor.top) {
      setAnchor(last);
      loadBackwards(false);
    } else {
      setAnchor(isAnchorPresent ? anchor.element : first);
    }
  }

  const isFastList = !noFastList;

  return (
    <div
      ref={containerRef}
      className={joinClassNames('LazyScrollList', className)}
      style={style}
      vexelFastList={isFastList && !withAbsolutePositioning}
      onScroll={handleScroll}
      {...attributes}
    >
      {beforeChildren}
      {withAbsolutePositioning && items?.length ? (
        <div
          vexelFastList={isFastList}
          style={joinStyles(
            'position: relative',
            PLATFORM_IS_ANDROID && maxHeight !== undefined && `height: ${maxHeight}px`,
          )}
        >
          {children}
        </div>
      ) : (
        children
      )}
    </div>
  );
};

export default LazyScrollList;
