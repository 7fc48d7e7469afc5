import { getPeerColorCount, getPeerColorKey } from '../../../global/helpers';
import type { AppPeer } from '../../../shared/types';

/**
 * Returns the class name that gives an element the colours of a peer. With `isCount`, it only sets the number of
 * stripes. Without a peer, the element keeps the colours around it, unless `shouldReset` is set.
 */
export function getPeerColorClass(peer?: Pick<AppPeer, 'id' | 'color'>, isCount = false, shouldReset = false) {
  if (!peer && !shouldReset) return undefined;
  return isCount ? `peer-color-count-${getPeerColorCount(peer)}` : `peer-color-${getPeerColorKey(peer)}`;
}
