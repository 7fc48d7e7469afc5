import { useDeferredEffect, useStableCallback } from '../../../framework';
import { isKeyForViewer } from '../../ui/helpers/viewerKeys';

type Handlers = {
  onPlayPause: () => void;
  /** Elsewhere the arrows lead to other pictures. */
  onSeekBy?: (seconds: number) => void;
};

const SEEK_STEP_S = 5;
/** They press what has the focus. */
const BUTTON_SELECTOR = 'a, button, [role="button"]';

export function usePlayerKeys(isActive: boolean, { onPlayPause, onSeekBy }: Handlers) {
  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    const target = event.target as HTMLElement;
    if (target.closest(BUTTON_SELECTOR) || !isKeyForViewer(event)) return;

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
