import { closeHistoryLayer, type HistoryLayer, openHistoryLayer, URL_WITHOUT_HASH } from '../../page/historyLayers';
import { useMutatePhaseEffect } from '../../vexel/primitiveHooks';
import { useStableCallback } from '../state/useStableCallback';

type HistoryLayerOptions = Pick<HistoryLayer, 'isInFront' | 'isBehind'> & {
  isActive?: boolean;
  /** Lets the next layer take over the history entry of this one, even after this layer has closed. */
  shouldBeReplaced?: boolean;
  shouldResetUrlHash?: boolean;
  hash?: string;
  /** May return true to stay open. The next press of the back button then calls it again. */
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

  // The layer registers before the user sees it. Otherwise a quick press
  // of the back button would close the layer below.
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
