/*
 * Asks the user to confirm before signing out.
 */
import Vexel, { memo, useStableCallback, useTranslateFunction } from '../../framework';
import { getActions } from '../../global';
import ConfirmPrompt from '../ui/dialogs/ConfirmPrompt';

type OwnProps = { isOpen: boolean; onClose: () => void };

const SignOutPrompt = ({ isOpen, onClose }: OwnProps) => {
  const translate = useTranslateFunction();

  // The prompt is closed first, so it doesn't depend on how the sign-out proceeds or on this
  // component still being mounted afterwards.
  const signOut = useStableCallback(() => {
    onClose();
    getActions().signOut({ forceInitApi: true });
  });

  return (
    <ConfirmPrompt
      isOpen={isOpen}
      text={translate('lng_sure_logout')}
      confirmLabel={translate('AccountSettings.Logout')}
      confirmIsDestructive
      confirmHandler={signOut}
      onClose={onClose}
    />
  );
};

export default memo(SignOutPrompt);
