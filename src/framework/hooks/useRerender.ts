import { useMemoizedCallback, useState } from '../vexelHooks';

/** Returns a stable callback that renders the component again. */
export function useRerender() {
  const [, toggle] = useState(false);
  return useMemoizedCallback(() => toggle((current) => !current), []);
}
