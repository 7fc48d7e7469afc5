import {
  type Signal,
  useGetterState,
  useStableCallback,
  useState,
  useThrottledGetterResolver,
} from '../../../framework';

const AUTOCOMPLETE_THROTTLE = 300;

/**
 * Returns the part of the text for which there are suggestions, and a function that hides them until the text changes.
 * `find` runs at most every 300 ms after a key was pressed, and only a changed result causes a render. After a colon it
 * runs at once, since it may complete the name of an emoji, and the user may type on.
 */
export function useTypedQuery(
  find: () => string | undefined,
  isEnabled: boolean,
  getHtml: Signal<string>,
  ...otherSignals: Signal[]
) {
  const look = () => (isEnabled ? find() : undefined);
  const lookSoon = useThrottledGetterResolver(look, AUTOCOMPLETE_THROTTLE, true);
  const query = useGetterState<string | undefined>(
    (push) => {
      if (getHtml().endsWith(':')) push(look());
      lookSoon(push);
    },
    [isEnabled, getHtml, ...otherSignals],
    true,
  );
  // When the input is empty after sending, the suggestions disappear at once.
  const hasText = useGetterState(() => Boolean(getHtml()), [getHtml]);
  const [closedHtml, setClosedHtml] = useState<string>();
  const close = useStableCallback(() => setClosedHtml(getHtml()));

  return [isEnabled && hasText && closedHtml !== getHtml() ? query : undefined, close] as const;
}
