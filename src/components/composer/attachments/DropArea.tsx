import Vexel, {
  attachEscHandler,
  memo,
  useDeferredEffect,
  useOpenCloseTransition,
  usePersistentRef,
  usePreviousValue,
  useStableCallback,
} from '../../../framework';
import { joinClassNames } from '../../../shared/classNames';
import Portal from '../../ui/Portal';
import { collectDroppedFiles } from './collectDroppedFiles';
import DropTarget from './DropTarget';
import './DropArea.scss';

type OwnProps = {
  isOpen: boolean;
  /** All dragged files are pictures, so the user can choose to send them as pictures or as files. */
  withQuick: boolean;
  onFileSelect: (files: File[], shouldSuggestCompression?: boolean) => void;
  onHide: () => void;
};

const HIDE_DELAY_MS = 150;

/** Covers the chat while files are dragged over it. */
const DropArea = ({ isOpen, withQuick, onFileSelect, onHide }: OwnProps) => {
  const hideTimerRef = usePersistentRef<ReturnType<typeof setTimeout>>();
  const wasWithQuick = usePreviousValue(withQuick);
  const { shouldRender, transitionClassNames } = useOpenCloseTransition(isOpen);

  useDeferredEffect(() => (isOpen ? attachEscHandler(() => onHide()) : undefined), [isOpen]);
  useDeferredEffect(() => () => clearTimeout(hideTimerRef.current), []);

  const handleDrop = useStableCallback((transfer: DataTransfer, isCompressed: boolean) => {
    onHide();
    void collectDroppedFiles(transfer, isCompressed).then((files) => {
      if (files) onFileSelect(files, withQuick ? isCompressed : undefined);
    });
  });

  const handleDragLeave = useStableCallback(({ relatedTarget }: DragEvent) => {
    // If `relatedTarget` is missing, the pointer has left the window.
    if ((relatedTarget as HTMLElement | null)?.closest('.DropArea')) return;
    clearTimeout(hideTimerRef.current);
    hideTimerRef.current = setTimeout(onHide, HIDE_DELAY_MS);
  });

  const handleDragOver = useStableCallback((event: DragEvent) => {
    event.preventDefault();
    clearTimeout(hideTimerRef.current);
  });

  if (!shouldRender) return undefined;

  return (
    <Portal containerId="#middle-column-portals">
      {/* biome-ignore lint/a11y: with the keyboard, files can be attached from the composer's menu */}
      <div
        className={joinClassNames('DropArea', transitionClassNames)}
        onDragLeave={handleDragLeave}
        onDragOver={handleDragOver}
        onDrop={(event: DragEvent) => {
          event.preventDefault();
          onHide();
        }}
        onMouseMove={onHide}
        onClick={onHide}
      >
        <DropTarget isGeneric={!withQuick && !wasWithQuick} onDrop={handleDrop} />
        {(withQuick || wasWithQuick) && <DropTarget isQuick onDrop={handleDrop} />}
      </div>
    </Portal>
  );
};

export default memo(DropArea);
