import { useDeferredEffect, useStableCallback, useState } from '../../../framework';
import { applyEdits } from '../../../shared/edits';

type Edits<Value> = { opened: Value; edited: Value };

/**
 * The state of a form for a stored value. It keeps only what the user has changed, on top of the value as it is now. So
 * the form shows what somebody else changes in the meantime, and saving doesn't undo that. While there are no changes,
 * `value` is `stored` itself.
 */
export function useEdits<Value>(stored: Value) {
  const [edits, setEdits] = useState<Edits<Value>>();
  const applyLatest = (latest: Edits<Value> | undefined) =>
    latest ? applyEdits(stored, latest.opened, latest.edited) : stored;
  const value = applyLatest(edits);

  // Saved changes are forgotten. Otherwise, they would return when somebody else changes the same.
  const isStored = Boolean(edits) && value === stored;
  useDeferredEffect(() => {
    // The user may have changed something again since the last render.
    if (isStored) setEdits((latest) => (latest === edits ? undefined : latest));
  }, [isStored]);

  const edit = useStableCallback((change: (latest: Value) => Value) =>
    setEdits((latest) => ({ opened: stored, edited: change(applyLatest(latest)) })),
  );
  const forgetEdits = useStableCallback(() => setEdits(undefined));
  return { value, edit, forgetEdits };
}
