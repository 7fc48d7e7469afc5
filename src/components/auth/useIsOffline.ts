import { useDelayedCall, useState } from '../../framework';

const PATIENCE_MS = 5000;

/** Returns true after some seconds without a connection, which a spinner alone doesn't explain. */
export function useIsOffline(isConnected: boolean) {
  const [isLate, setIsLate] = useState(false);
  useDelayedCall(() => setIsLate(true), isConnected ? undefined : PATIENCE_MS);
  return isLate && !isConnected;
}
