import { attachKeyHandlers, useDeferredEffect, useStableCallback } from '../../../framework';
import { isKeyForViewer } from '../../ui/helpers/viewerKeys';

type Handlers = { onPrevious: () => void; onNext: () => void; onPlayPause: () => void };

/** It presses what has the focus. */
const BUTTON_SELECTOR = 'a, button, [role="button"]';

export function useStoryKeys(isActive: boolean, { onPrevious, onNext, onPlayPause }: Handlers) {
  const handleLeft = useStableCallback((event: KeyboardEvent) => isKeyForViewer(event) && onPrevious());
  const handleRight = useStableCallback((event: KeyboardEvent) => isKeyForViewer(event) && onNext());
  const handleSpace = useStableCallback((event: KeyboardEvent) => {
    if (event.key !== ' ' || (event.target as Element).closest(BUTTON_SELECTOR) || !isKeyForViewer(event)) return;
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
