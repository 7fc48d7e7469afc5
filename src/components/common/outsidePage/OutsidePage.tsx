import Vexel, { type Ref, useMountEffect, usePersistentRef, useStableCallback } from '../../../framework';
import { type PageEvent, parsePageEvent } from './pageEvents';

type OwnProps = {
  frameRef?: Ref<HTMLIFrameElement | undefined>;
  /** One that `toOutsideAddress` has let pass. */
  url: string;
  title: string;
  className?: string;
  /** What the page may do, in the browser's words. */
  sandbox: string;
  /** Which devices and services of the browser it may ask for. */
  allow: string;
  allowFullscreen?: boolean;
  /** Gets what the page itself says, and nobody else. */
  onEvent: (event: PageEvent) => void;
  onLoad?: () => void;
};

/** A page of somebody else in a frame of ours. */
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
      // A frame that goes with the focus takes it along: the window would count as left until somebody clicks on it.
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
