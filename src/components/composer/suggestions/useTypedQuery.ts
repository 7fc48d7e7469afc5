import {
  type Signal,
  useGetterState,
  useStableCallback,
  useState,
  useThrottledGetterResolver,
} from '../../../framework';

const AUTOCOMPLETE_THROTTLE = 300;

/**
 * What the user is typing that something can be offered for, with a function that turns the offers down until the text
 * changes. `find` runs after the key that was pressed, at most every 300 ms, and only another answer renders anything.
 * A colon is looked at immediately: it may end the name of an emoji, and people type on.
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
  // What was sent needs no more offers, not even for a moment.
  const hasText = useGetterState(() => Boolean(getHtml()), [getHtml]);
  const [closedHtml, setClosedHtml] = useState<string>();
  const close = useStableCallback(() => setClosedHtml(getHtml()));

  return [isEnabled && hasText && closedHtml !== getHtml() ? query : undefined, close] as const;
}
