/*
 * Lets the arrow keys change the story and the space bar pause it, as long as `isActive` is true.
 * The stable handlers allow the effect to depend on `isActive` alone.
 */
import { attachKeyHandlers, useDeferredEffect, useStableCallback } from '../../../framework';
import { isKeyForViewer, isPressForViewer } from '../../ui/helpers/viewerKeys';

type Handlers = { onPrevious: () => void; onNext: () => void; onPlayPause: () => void };

export function useStoryKeys(isActive: boolean, { onPrevious, onNext, onPlayPause }: Handlers) {
  const handleLeft = useStableCallback((event: KeyboardEvent) => isKeyForViewer(event) && onPrevious());
  const handleRight = useStableCallback((event: KeyboardEvent) => isKeyForViewer(event) && onNext());
  const handleSpace = useStableCallback((event: KeyboardEvent) => {
    if (event.key !== ' ' || !isPressForViewer(event)) return;
    // Comes before the check for `repeat`, so that a held space bar doesn't scroll the page, while
    // playback is toggled once.
    event.preventDefault();
    if (!event.repeat) onPlayPause();
  });

  useDeferredEffect(() => {
    if (!isActive) return undefined;
    const detach = attachKeyHandlers({ onLeft: handleLeft, onRight: handleRight });
    document.addEventListener('keydown', handleSpace);
    return () => {
      detach();
      document.removeEventListener('keydown', handleSpace);
    };
  }, [isActive]);
}
