import Vexel, {
  attachEscHandler,
  useDeferredEffect,
  useOpenCloseTransition,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
  type VexelNode,
} from '../../framework';
import { getActions } from '../../global';
import type { ActionCall } from '../../global/actionPayloads';
import { joinClassNames } from '../../shared/classNames';
import { ANIMATION_END_DELAY } from '../../shared/constants';
import Button from './Button';
import Icon from './Icon';
import Portal from './Portal';
import './Notification.scss';

type OwnProps = {
  title?: VexelNode;
  className?: string;
  message: VexelNode;
  /** In milliseconds, until it closes by itself. */
  duration?: number;
  /** A selector. */
  containerId?: string;
  /** Called when it has faded out. */
  onDismiss: () => void;
  /** What a click on it does. */
  action?: ActionCall | ActionCall[];
  actionText?: string;
};

const DEFAULT_DURATION_MS = 3000;
const FADE_DURATION_MS = 150;

const Notification = ({
  title,
  className,
  message,
  duration = DEFAULT_DURATION_MS,
  containerId,
  onDismiss,
  action,
  actionText,
}: OwnProps) => {
  const { isRtl } = useTranslateFunction();
  const [isOpen, setIsOpen] = useState(true);
  const isClosingRef = usePersistentRef(false);
  const timerRef = usePersistentRef<ReturnType<typeof setTimeout>>();
  const { transitionClassNames } = useOpenCloseTransition(isOpen);

  const close = useStableCallback(() => {
    if (isClosingRef.current) return;
    isClosingRef.current = true;
    setIsOpen(false);
    setTimeout(onDismiss, FADE_DURATION_MS + ANIMATION_END_DELAY);
  });

  const stopTimer = useStableCallback(() => clearTimeout(timerRef.current));
  const startTimer = useStableCallback(() => {
    stopTimer();
    timerRef.current = setTimeout(close, duration);
  });

  useDeferredEffect(() => {
    startTimer();
    return stopTimer;
  }, [duration, onDismiss]);

  useDeferredEffect(() => (isOpen ? attachEscHandler(close) : undefined), [isOpen]);

  const handleClick = useStableCallback(() => {
    if (isClosingRef.current) return;
    if (action) [action].flat().forEach(dispatch);
    close();
  });

  return (
    <Portal className="Notification-container" containerId={containerId}>
      {/* biome-ignore lint/a11y: the keyboard has its button, and Escape */}
      <div
        className={joinClassNames('Notification', transitionClassNames, className)}
        role="alert"
        dir={isRtl ? 'rtl' : undefined}
        onClick={handleClick}
        // It may appear under the pointer, which then never enters.
        onMouseMove={stopTimer}
        onMouseLeave={startTimer}
      >
        <Icon name="info" />
        <div className="content" dir="auto">
          {title && <div className="notification-title">{title}</div>}
          {message}
        </div>
        {action && actionText && (
          // Its click reaches the toast, which does the work.
          <Button className="Notification-button" color="translucent-white" noFastClick>
            {actionText}
          </Button>
        )}
      </div>
    </Portal>
  );
};

function dispatch({ action, payload }: ActionCall) {
  (getActions()[action] as (payload: unknown) => void)(payload);
}

export default Notification;
