import { useDeferredEffect, usePersistentRef, useStableCallback, useState } from '../../../framework';
import { getActions } from '../../../global';
import type { TwoFaSettings } from '../../../global/types';
import type { SettingsScreens } from '../../../shared/enums';
import type { ScreenProps } from '../../common/screens/screenTable';

/**
 * For screens that ask the server to check or change the password. If the user leaves
 * the screen before the answer, the next step doesn't open and no error is shown.
 */
export function usePasswordRequest(
  { isActive, isOpen }: Pick<ScreenProps<SettingsScreens>, 'isActive' | 'isOpen'>,
  { isLoading, error }: TwoFaSettings,
  onSuccess: VoidFunction,
) {
  const [isAsking, setIsAsking] = useState(false);
  const isOpenRef = usePersistentRef(false);

  useDeferredEffect(() => {
    if (isActive) getActions().clearTwoFaError();
    else setIsAsking(false);
  }, [isActive]);
  useDeferredEffect(() => {
    isOpenRef.current = isOpen;
    return () => {
      isOpenRef.current = false;
    };
  }, [isOpen]);

  const handleSuccess = useStableCallback(() => {
    if (isOpenRef.current) onSuccess();
  });
  /** Returns the callback for the request. It is called if the request succeeds. */
  const begin = useStableCallback(() => {
    setIsAsking(true);
    return handleSuccess;
  });

  return { begin, isLoading: isAsking && isLoading, error: isAsking ? error : undefined };
}
