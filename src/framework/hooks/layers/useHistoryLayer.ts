import { closeHistoryLayer, type HistoryLayer, openHistoryLayer, URL_WITHOUT_HASH } from '../../page/historyLayers';
import { useMutatePhaseEffect } from '../../vexel/primitiveHooks';
import { useStableCallback } from '../state/useStableCallback';

type HistoryLayerOptions = Pick<HistoryLayer, 'isInFront' | 'isBehind'> & {
  isActive?: boolean;
  /** Lets the next layer take over this one's entry, even after this one has closed. */
  shouldBeReplaced?: boolean;
  shouldResetUrlHash?: boolean;
  hash?: string;
  /** Returns true to stay open: the next step back comes here again. */
  onBack: () => unknown;
};

/** Lets the browser's back button close what is open. */
export function useHistoryLayer({
  isActive,
  shouldBeReplaced,
  shouldResetUrlHash,
  hash,
  onBack,
  ...place
}: HistoryLayerOptions) {
  const handleBack = useStableCallback(onBack);

  // Before the user sees what has opened: otherwise a quick step back would close what lies below it.
  useMutatePhaseEffect(() => {
    if (!isActive) return undefined;

    const layer: HistoryLayer = {
      ...place,
      onBack() {
        if (handleBack() === true) openHistoryLayer(layer);
      },
      url: hash ? `#${hash}` : shouldResetUrlHash ? URL_WITHOUT_HASH : undefined,
      isReplaceable: shouldBeReplaced,
    };
    openHistoryLayer(layer);
    return () => closeHistoryLayer(layer);
  }, [isActive]);
}
