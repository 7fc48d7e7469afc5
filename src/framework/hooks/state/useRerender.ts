import { useMemoizedCallback, useState } from '../../vexel/primitiveHooks';

/** Returns a stable callback that renders the component again. */
export function useRerender() {
  const [, toggle] = useState(false);
  return useMemoizedCallback(() => toggle((current) => !current), []);
}
