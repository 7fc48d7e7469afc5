import Vexel, {
  memo,
  PointerButton,
  useDeferredEffect,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
  type VexelNode,
} from '../../../framework';
import { joinClassNames, joinStyles } from '../../../shared/classNames';
import Icon from '../Icon';
import './DragSortItem.scss';

type Point = { x: number; y: number };

type OwnProps<Id> = {
  children: VexelNode;
  /** Handed back to `onDrag`. */
  id: Id;
  style?: string;
  knobStyle?: string;
  isDisabled?: boolean;
  onDrag: (translation: Point, id: Id) => void;
  onDragEnd: () => void;
};

const NO_TRANSLATION: Point = { x: 0, y: 0 };

/** A row that is moved by its knob, with the pointer or the arrow keys. Its owner puts the rows in order. */
const DragSortItem = <Id extends string | number>({
  children,
  id,
  style,
  knobStyle,
  isDisabled,
  onDrag,
  onDragEnd,
}: OwnProps<Id>) => {
  const translate = useTranslateFunction();
  const rowRef = usePersistentRef<HTMLDivElement>();
  const knobRef = usePersistentRef<HTMLDivElement>();
  const listenersRef = usePersistentRef<AbortController>();
  const [size, setSize] = useState<{ width: number; height: number }>();
  const [translation, setTranslation] = useState(NO_TRANSLATION);
  const [isDroppedByKey, setIsDroppedByKey] = useState(false);
  const isDragging = Boolean(size);

  function start() {
    const { offsetWidth, offsetHeight } = rowRef.current!;
    setSize({ width: offsetWidth, height: offsetHeight });
    setIsDroppedByKey(false);
  }

  const moveBy = useStableCallback((x: number, y: number) => {
    setTranslation({ x, y });
    onDrag({ x, y }, id);
  });

  const stop = useStableCallback(() => {
    listenersRef.current?.abort();
    setSize(undefined);
    setTranslation(NO_TRANSLATION);
  });

  const drop = useStableCallback(() => {
    stop();
    onDragEnd();
  });

  const handlePointerDown = useStableCallback((event: PointerEvent) => {
    if (event.button !== PointerButton.Main) return;
    event.stopPropagation();
    event.preventDefault();
    start();

    const { clientX: startX, clientY: startY } = event;
    const listeners = new AbortController();
    const { signal } = listeners;
    listenersRef.current = listeners;
    window.addEventListener('pointermove', ({ clientX, clientY }) => moveBy(clientX - startX, clientY - startY), {
      signal,
    });
    window.addEventListener('pointerup', drop, { signal });
    window.addEventListener('pointercancel', drop, { signal });
  });

  useDeferredEffect(() => (isDisabled ? undefined : stop), [isDisabled]);

  // A key that is held down takes the row further, and its release drops it.
  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    const step = event.key === 'ArrowDown' ? 1 : event.key === 'ArrowUp' ? -1 : 0;
    if (!step) return;

    event.stopPropagation();
    event.preventDefault();
    if (!isDragging) start();
    moveBy(0, translation.y + step * rowRef.current!.offsetHeight);
  });

  const handleKeyUp = useStableCallback(() => {
    if (!isDragging) return;
    drop();
    setIsDroppedByKey(true);
  });

  // The row may have got another place in the page, which takes the focus from it.
  useDeferredEffect(() => {
    if (isDroppedByKey) knobRef.current?.focus();
  }, [isDroppedByKey]);

  return (
    <div
      ref={rowRef}
      className={joinClassNames('DragSortItem', isDragging && 'dragging')}
      style={joinStyles(
        size && `transform: translate(${translation.x}px, ${translation.y}px)`,
        size && `width: ${size.width}px`,
        size && `height: ${size.height}px`,
        style,
      )}
    >
      {children}
      {!isDisabled && (
        // biome-ignore lint/a11y/useSemanticElements: a button would start drags of its own in some browsers
        <div
          ref={knobRef}
          className="div-button draggable-knob"
          role="button"
          tabIndex={0}
          aria-label={translate('i18n_dragToSort')}
          style={knobStyle}
          onPointerDown={handlePointerDown}
          onKeyDown={handleKeyDown}
          onKeyUp={handleKeyUp}
        >
          <Icon name="sort" />
        </div>
      )}
    </div>
  );
};

export default memo(DragSortItem);
