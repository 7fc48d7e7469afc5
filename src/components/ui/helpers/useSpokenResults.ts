import { useDelayedCall } from '../../../framework';
import { announce } from './announce';

/** The announcement waits until the user has stopped typing. */
const SETTLE_MS = 1000;

/** Makes screen readers say the results of a search. It starts as soon as `text` is set. */
export function useSpokenResults(text?: string) {
  useDelayedCall(() => announce(text!), text ? SETTLE_MS : undefined, [text]);
}
