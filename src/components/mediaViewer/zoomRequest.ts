import { makeSignal } from '../../framework';

/** Its sign says whether to come nearer, and every change is one step. */
export const [getZoomRequest, setZoomRequest] = makeSignal(1);

export function requestZoom(direction: -1 | 1) {
  const current = getZoomRequest();
  setZoomRequest(Math.sign(current) === direction ? current + direction : direction);
}
