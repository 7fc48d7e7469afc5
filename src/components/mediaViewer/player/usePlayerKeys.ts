import { useDeferredEffect, useStableCallback } from '../../../framework';
import { isPressForViewer } from '../../ui/helpers/viewerKeys';

type Handlers = {
  onPlayPause: () => void;
  /** Elsewhere the arrows lead to other pictures. */
  onSeekBy?: (seconds: number) => void;
};

const SEEK_STEP_S = 5;

export function usePlayerKeys(isActive: boolean, { onPlayPause, onSeekBy }: Handlers) {
  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    if (!isPressForViewer(event)) return;

    const isArrow = event.key === 'ArrowLeft' || event.key === 'ArrowRight';
    if (isArrow && onSeekBy) onSeekBy(event.key === 'ArrowLeft' ? -SEEK_STEP_S : SEEK_STEP_S);
    else if (event.key === ' ' || event.key === 'Enter') onPlayPause();
    else return;
    event.preventDefault();
  });

  useDeferredEffect(() => {
    if (!isActive) return undefined;
    document.addEventListener('keydown', handleKeyDown);
    return () => document.removeEventListener('keydown', handleKeyDown);
  }, [isActive]);
}
