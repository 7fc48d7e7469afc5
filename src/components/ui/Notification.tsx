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
import { useReadingTime } from './helpers/useReadingTime';
import Icon from './Icon';
import Portal from './Portal';
import './Notification.scss';

type OwnProps = {
  title?: VexelNode;
  className?: string;
  message: VexelNode;
  /** The time until the toast closes by itself, in milliseconds. */
  duration?: number;
  /** A selector for the element in which the toast is rendered. */
  containerId?: string;
  /** Called after the toast has faded out. */
  onDismiss: () => void;
  /** The actions that a click on the toast calls. */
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
  // The text may be the answer of a bot whose buttons the user is pressing.
  const isReadable = useReadingTime(true);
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

  // Nobody waits for a toast, so the key also does what the user means by it.
  useDeferredEffect(() => {
    if (!isOpen) return undefined;
    return attachEscHandler(() => {
      close();
      return false;
    });
  }, [isOpen]);

  const handleClick = useStableCallback(() => {
    if (isClosingRef.current) return;
    if (action) [action].flat().forEach(dispatch);
    close();
  });

  return (
    <Portal className="Notification-container" containerId={containerId}>
      {/* biome-ignore lint/a11y: keyboard users have the toast's button and Escape */}
      <div
        className={joinClassNames('Notification', transitionClassNames, className)}
        role="alert"
        dir={isRtl ? 'rtl' : undefined}
        onClick={handleClick}
        // A toast can appear under the pointer. Then there is no `mouseenter` event.
        onMouseMove={stopTimer}
        onMouseLeave={startTimer}
      >
        <Icon name="info" />
        <div className={joinClassNames('content', !isReadable && 'just-opened')} dir="auto">
          {title && <div className="notification-title">{title}</div>}
          {message}
        </div>
        {action && actionText && (
          // The button has no handler, because its clicks bubble to the toast.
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
