import { type ObserveFn, type Ref, useIntersectionCallback, useMountEffect, useState } from '../../framework';
import { isLineFree, waitForFreeLine } from '../freeLine';

/**
 * Tells whether a picture can load: as soon as its place is observed in sight, and before that only if the user isn't
 * waiting for anything else.
 */
export function useTimelyLoad(ref: Ref<HTMLElement | undefined>, observe?: ObserveFn) {
  const [canLoad, setCanLoad] = useState(!observe || isLineFree());
  useIntersectionCallback(ref, canLoad ? undefined : observe, ({ isIntersecting }) => {
    if (isIntersecting) setCanLoad(true);
  });
  useMountEffect(() => {
    if (!canLoad) void waitForFreeLine().then(() => setCanLoad(true));
  });
  return canLoad;
}
