import { translate } from '../../../app/localization';
import Vexel, { type Ref, useMountEffect, usePersistentRef, useStableCallback } from '../../../framework';
import { getActions } from '../../../global';
import { type PageEvent, parsePageEvent } from './pageEvents';
import { watchFrameFocus } from './watchFrameFocus';

type OwnProps = {
  frameRef?: Ref<HTMLIFrameElement | undefined>;
  /** A URL that was checked by `toOutsideAddress`. */
  url: string;
  title: string;
  className?: string;
  /** The permissions of the page, as the `sandbox` attribute of its frame. */
  sandbox: string;
  /** The devices and browser features that the page may request, as the `allow` attribute of its frame. */
  allow: string;
  allowFullscreen?: boolean;
  /** Only called for messages from this page. */
  onEvent: (event: PageEvent) => void;
  onLoad?: () => void;
  /** Called when the page was removed, because it has tried to hear what the user types elsewhere. */
  onRemove: () => void;
};

const REMOVAL_NOTICE_MS = 8000;

/** Shows a page of somebody else in a frame. */
const OutsidePage = ({
  frameRef,
  url,
  title,
  className,
  sandbox,
  allow,
  allowFullscreen = false,
  onEvent,
  onLoad,
  onRemove,
}: OwnProps) => {
  const ownRef = usePersistentRef<HTMLIFrameElement>();
  const ref = frameRef ?? ownRef;

  const handleMessage = useStableCallback(({ source, data }: MessageEvent<unknown>) => {
    if (!source || source !== ref.current?.contentWindow) return;
    const event = parsePageEvent(data);
    if (event) onEvent(event);
  });

  const handleRemoval = useStableCallback(() => {
    const message = translate('The page was closed because it tried to read what you type.');
    getActions().showNotification({ message, duration: REMOVAL_NOTICE_MS });
    onRemove();
  });

  useMountEffect(() => {
    const frame = ref.current!;
    const stopWatching = watchFrameFocus(frame, handleRemoval);
    window.addEventListener('message', handleMessage);
    return () => {
      stopWatching();
      window.removeEventListener('message', handleMessage);
      // If the removed frame had the focus, the browser would treat the window as inactive until the next click.
      if (document.activeElement === frame) frame.blur();
    };
  });

  return (
    <iframe
      ref={ref}
      className={className}
      title={title}
      sandbox={sandbox}
      allow={allow}
      allowFullscreen={allowFullscreen}
      src={url}
      onLoad={onLoad}
    />
  );
};

export default OutsidePage;
