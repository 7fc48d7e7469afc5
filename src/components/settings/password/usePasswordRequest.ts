import { useDeferredEffect, usePersistentRef, useStableCallback, useState } from '../../../framework';
import { getActions } from '../../../global';
import type { TwoFaSettings } from '../../../global/types';
import type { SettingsScreens } from '../../../shared/enums';
import type { ScreenProps } from '../../common/screens/screenTable';

/**
 * For a screen that asks the server to check or change the password. The answer belongs to that screen: whoever has gone
 * elsewhere meanwhile is neither pulled along nor told of an error.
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
  /** Gives what the request calls back once it has worked. */
  const begin = useStableCallback(() => {
    setIsAsking(true);
    return handleSuccess;
  });

  return { begin, isLoading: isAsking && isLoading, error: isAsking ? error : undefined };
}
