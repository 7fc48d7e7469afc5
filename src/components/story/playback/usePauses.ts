import { useStableCallback, useState } from '../../../framework';

/** Why a story stands still: it goes on once nothing of it holds any more. */
type PauseReason = 'away' | 'caption' | 'composer' | 'control' | 'dialog' | 'held' | 'menu' | 'text' | 'user';

export function usePauses() {
  const [reasons, setReasons] = useState<readonly PauseReason[]>([]);

  const setPause = useStableCallback((reason: PauseReason, isOn: boolean) => {
    setReasons((current) => {
      if (current.includes(reason) === isOn) return current;
      if (isOn) return [...current, reason];
      const others = current.filter((other) => other !== reason);
      // Whoever comes back from something else wants to go on, but not who just looks through the controls.
      return others.length === 1 && others[0] === 'user' && reason !== 'control' ? [] : others;
    });
  });

  return { reasons, setPause };
}
