import { getPeerColorCount, getPeerColorKey } from '../../../global/helpers';
import type { AppPeer } from '../../../shared/types';

/**
 * The class that gives an element and all inside it the colours of a peer; with `isCount` only the stripes that their
 * number asks for. Without a peer the colours around the element go on, unless they are to end there.
 */
export function getPeerColorClass(peer?: Pick<AppPeer, 'id' | 'color'>, isCount = false, shouldReset = false) {
  if (!peer && !shouldReset) return undefined;
  return isCount ? `peer-color-count-${getPeerColorCount(peer)}` : `peer-color-${getPeerColorKey(peer)}`;
}
