import Vexel, {
  memo,
  PointerButton,
  useDeferredEffect,
  useInstanceUniqueId,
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
  /** Passed to `onDrag` and `onDragEnd`. */
  id: Id;
  style?: string;
  knobStyle?: string;
  isDisabled?: boolean;
  onDrag: (translation: Point, id: Id) => void;
  onDragEnd: (translation: Point, id: Id) => void;
};

const NO_TRANSLATION: Point = { x: 0, y: 0 };

/**
 * A row that the user moves by its handle, with the pointer or
 * the arrow keys. The parent changes the order of the rows.
 */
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
  const rowId = useInstanceUniqueId();
  const listenersRef = usePersistentRef<AbortController>();
  const [size, setSize] = useState<{ width: number; height: number }>();
  const [translation, setTranslation] = useState(NO_TRANSLATION);
  /**
   * The start of the current move, or `undefined` while the row rests. The handlers read
   * it from a ref, because a key can be released before the component renders again.
   */
  const movedByRef = usePersistentRef<Point>();
  const isDragging = Boolean(size);

  function start() {
    const { offsetWidth, offsetHeight } = rowRef.current!;
    setSize({ width: offsetWidth, height: offsetHeight });
    movedByRef.current = NO_TRANSLATION;
  }

  const moveBy = useStableCallback((x: number, y: number) => {
    movedByRef.current = { x, y };
    setTranslation({ x, y });
    onDrag({ x, y }, id);
  });

  const stop = useStableCallback(() => {
    listenersRef.current?.abort();
    movedByRef.current = undefined;
    setSize(undefined);
    setTranslation(NO_TRANSLATION);
  });

  const drop = useStableCallback(() => {
    const movedBy = movedByRef.current;
    if (!movedBy) return;
    stop();
    onDragEnd(movedBy, id);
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

  // A held key keeps moving the row. The row is dropped when the key is released.
  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    const step = event.key === 'ArrowDown' ? 1 : event.key === 'ArrowUp' ? -1 : 0;
    if (!step) return;

    event.stopPropagation();
    event.preventDefault();
    if (!movedByRef.current) start();
    moveBy(0, movedByRef.current!.y + step * rowRef.current!.offsetHeight);
  });

  return (
    <div
      ref={rowRef}
      id={rowId}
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
        // biome-ignore lint/a11y/useSemanticElements: some browsers would start a native drag from a button
        <div
          className="div-button draggable-knob"
          role="button"
          tabIndex={0}
          aria-label={translate('i18n_dragToSort')}
          // Screen readers say the text of the row first, and then this label.
          aria-labelledby={rowId}
          style={knobStyle}
          onPointerDown={handlePointerDown}
          onKeyDown={handleKeyDown}
          onKeyUp={drop}
          // Once the focus has moved, the release of the key isn't reported here any more, so the row is dropped now.
          onBlur={drop}
        >
          <Icon name="sort" />
        </div>
      )}
    </div>
  );
};

export default memo(DragSortItem);
