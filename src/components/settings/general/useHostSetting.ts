import { useMountEffect, useStableCallback, useState } from '../../../framework';

/** Reads and writes a setting that the desktop host stores. In a browser, it is always off. */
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
