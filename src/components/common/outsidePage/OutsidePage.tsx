import Vexel, { type Ref, useMountEffect, usePersistentRef, useStableCallback } from '../../../framework';
import { type PageEvent, parsePageEvent } from './pageEvents';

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
};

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
}: OwnProps) => {
  const ownRef = usePersistentRef<HTMLIFrameElement>();
  const ref = frameRef ?? ownRef;

  const handleMessage = useStableCallback(({ source, data }: MessageEvent<unknown>) => {
    if (!source || source !== ref.current?.contentWindow) return;
    const event = parsePageEvent(data);
    if (event) onEvent(event);
  });

  useMountEffect(() => {
    const frame = ref.current!;
    window.addEventListener('message', handleMessage);
    return () => {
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
