import { makeSignal } from '../../framework';

/** The sign is the direction: positive values zoom in. Each change of the value is one step. */
export const [getZoomRequest, setZoomRequest] = makeSignal(1);

export function requestZoom(direction: -1 | 1) {
  const current = getZoomRequest();
  setZoomRequest(Math.sign(current) === direction ? current + direction : direction);
}
