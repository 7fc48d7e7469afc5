import { useDelayedCall } from '../../../framework';
import { announce } from '../../ui/helpers/announce';

/** Whoever still types doesn't want to hear what was found for half a word. */
const SETTLE_MS = 1000;

/** Has screen readers say what a search has found, which begins as soon as there is a text for it. */
export function useSpokenResults(text?: string) {
  useDelayedCall(() => announce(text!), text ? SETTLE_MS : undefined, [text]);
}
