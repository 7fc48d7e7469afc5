import { usePreviousValue } from '../../../framework';

/** Returns the transition key of the message list below the open one. It stays rendered for the way back. */
export function useCoveredListKey(transitionKey: number) {
  const previousKey = usePreviousValue(transitionKey);
  return previousKey !== undefined && previousKey < transitionKey ? previousKey : undefined;
}
