import { useStableCallback, useState } from '../../../framework';

/** The reasons for which a story can be paused. It continues when none is left. */
type PauseReason = 'away' | 'caption' | 'composer' | 'control' | 'dialog' | 'held' | 'menu' | 'text' | 'user';

export function usePauses() {
  const [reasons, setReasons] = useState<readonly PauseReason[]>([]);

  const setPause = useStableCallback((reason: PauseReason, isOn: boolean) => {
    setReasons((current) => {
      if (current.includes(reason) === isOn) return current;
      if (isOn) return [...current, reason];
      const others = current.filter((other) => other !== reason);
      // When a menu, a dialog or the like closes, the story continues even if the user
      // had paused it. A control that only loses the focus doesn't have that effect.
      return others.length === 1 && others[0] === 'user' && reason !== 'control' ? [] : others;
    });
  });

  return { reasons, setPause };
}
