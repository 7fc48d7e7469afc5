import { usePreviousValue } from '../../../framework';

/** The transition key of the list from which the one on top has just been opened. It stays, for the way back. */
export function useCoveredListKey(transitionKey: number) {
  const previousKey = usePreviousValue(transitionKey);
  return previousKey !== undefined && previousKey < transitionKey ? previousKey : undefined;
}
