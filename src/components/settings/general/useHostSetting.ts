import { useMountEffect, useStableCallback, useState } from '../../../framework';

/** A switch that the desktop host keeps. In a browser there is none. */
export function useHostSetting(
  read: (() => Promise<boolean | undefined>) | undefined,
  write: ((isOn: boolean) => Promise<void>) | undefined,
): [isOn: boolean, set: (isOn: boolean) => void] {
  const [isOn, setIsOn] = useState(false);

  useMountEffect(() => {
    void read?.().then((stored) => setIsOn(Boolean(stored)));
  });

  const set = useStableCallback((shouldBeOn: boolean) => {
    setIsOn(shouldBeOn);
    void write?.(shouldBeOn).catch(() => setIsOn(!shouldBeOn));
  });
  return [isOn, set];
}
