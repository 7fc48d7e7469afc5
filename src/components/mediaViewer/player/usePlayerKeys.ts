import { useDeferredEffect, useStableCallback } from '../../../framework';
import { isPressKey } from '../../ui/helpers/pressKey';
import { isKeyForViewer, isPressForViewer } from '../../ui/helpers/viewerKeys';

type Handlers = {
  onPlayPause: () => void;
  /** Elsewhere the arrows lead to other pictures. */
  onSeekBy?: (seconds: number) => void;
};

const SEEK_STEP_S = 5;

export function usePlayerKeys(isActive: boolean, { onPlayPause, onSeekBy }: Handlers) {
  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    const seekStep = { ArrowLeft: -SEEK_STEP_S, ArrowRight: SEEK_STEP_S }[event.key];
    // The button that has led to full screen may still have the focus.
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
