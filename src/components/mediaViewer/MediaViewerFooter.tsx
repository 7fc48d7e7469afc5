import Vexel, {
  HAS_COARSE_POINTER,
  memo,
  REM,
  stopPropagation,
  useDeferredEffect,
  useLayoutFlags,
  usePersistentRef,
  useStableCallback,
  useState,
  useThrottledFunction,
  type VexelNode,
} from '../../framework';
import { joinClassNames } from '../../shared/classNames';
import { useAreControlsVisible } from './player/videoControls';
import './MediaViewerFooter.scss';

type OwnProps = {
  text: VexelNode;
  isForVideo: boolean;
  isProtected?: boolean;
  isForceMobileVersion?: boolean;
  onClick: () => void;
  onClose: () => void;
};

const RESIZE_INTERVAL_MS = 500;
const MAX_LINE_HEIGHT = 2 * REM;

/** The caption below the picture. A click on it opens the message in its chat. */
const MediaViewerFooter = ({ text, isForVideo, isProtected, isForceMobileVersion, onClick, onClose }: OwnProps) => {
  const { isMobile } = useLayoutFlags();
  const textRef = usePersistentRef<HTMLParagraphElement>();
  const isMultiline = useIsMultiline(textRef);
  const areControlsVisible = useAreControlsVisible();

  const handleClick = useStableCallback(({ target }: MouseEvent) => {
    // A click that ends a text selection must not leave the viewer.
    if (document.getSelection()?.isCollapsed === false) return;
    // The viewer closes, because it would cover the chat that a link opens.
    if ((target as Element).closest('a')) onClose();
    else if (!isMobile) onClick();
  });

  return (
    // biome-ignore lint/a11y: the sender's name, which has keyboard support, also opens the message
    <div
      className={joinClassNames(
        'MediaViewerFooter',
        isForVideo && 'is-for-video',
        HAS_COARSE_POINTER && !areControlsVisible && 'is-hidden',
        isProtected && 'is-protected',
        isForceMobileVersion && 'mobile',
      )}
      onClick={stopPropagation}
    >
      {/* biome-ignore lint/a11y: as above */}
      <div className="media-viewer-footer-content" onClick={handleClick}>
        <p ref={textRef} className={joinClassNames('media-text custom-scroll', isMultiline && 'multiline')} dir="auto">
          {text}
        </p>
      </div>
    </div>
  );
};

function useIsMultiline(ref: { readonly current?: HTMLElement }) {
  const [isMultiline, setIsMultiline] = useState(false);
  const measure = useStableCallback(() => {
    if (ref.current) setIsMultiline(ref.current.clientHeight > MAX_LINE_HEIGHT);
  });
  const measureNowAndThen = useThrottledFunction(measure, [measure], RESIZE_INTERVAL_MS, true);

  useDeferredEffect(() => {
    measure();
    window.addEventListener('resize', measureNowAndThen);
    return () => window.removeEventListener('resize', measureNowAndThen);
  }, [measureNowAndThen]);
  return isMultiline;
}

export default memo(MediaViewerFooter);
