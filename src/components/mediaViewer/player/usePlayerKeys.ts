import { useDeferredEffect, useStableCallback } from '../../../framework';
import { isPressKey } from '../../ui/helpers/pressKey';
import { isKeyForViewer, isPressForViewer } from '../../ui/helpers/viewerKeys';

type Handlers = {
  onPlayPause: () => void;
  /** Only set in full screen. Otherwise the arrow keys lead to other pictures. */
  onSeekBy?: (seconds: number) => void;
};

const SEEK_STEP_S = 5;

export function usePlayerKeys(isActive: boolean, { onPlayPause, onSeekBy }: Handlers) {
  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    const seekStep = { ArrowLeft: -SEEK_STEP_S, ArrowRight: SEEK_STEP_S }[event.key];
    // The arrow keys are checked first, because the focus may still be on the button that has opened the full screen.
    if (seekStep && onSeekBy && isKeyForViewer(event)) onSeekBy(seekStep);
    else if (isPressKey(event) && isPressForViewer(event)) onPlayPause();
    else return;
    event.preventDefault();
  });

  useDeferredEffect(() => {
    if (!isActive) return undefined;
    document.addEventListener('keydown', handleKeyDown);
    return () => document.removeEventListener('keydown', handleKeyDown);
  }, [isActive]);
}
