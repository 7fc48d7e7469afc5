import { useDebouncedFunction, useDeferredEffect, useStableCallback, useState } from '../../../framework';
import { getActions } from '../../../global';

/** The change is saved after this pause, so that only the last of several quick presses is sent. */
const QUIET_MS = 500;

/** The switch shows the user's choice at once, until the group has changed or the server has refused. */
export function useTopicsSwitch(chatId: string, isForum: boolean, isRefused: boolean) {
  const [chosen, setChosen] = useState<boolean>();
  useDeferredEffect(() => setChosen(undefined), [isForum]);
  useDeferredEffect(() => {
    if (isRefused) setChosen(undefined);
  }, [isRefused]);

  const saveLater = useDebouncedFunction(
    (isEnabled: boolean) => getActions().toggleForum({ chatId, isEnabled }),
    [chatId],
    QUIET_MS,
    true,
  );

  const isOn = chosen ?? isForum;
  const toggle = useStableCallback(() => {
    setChosen(!isOn);
    saveLater(!isOn);
  });
  return [isOn, toggle] as const;
}
