/*
 * Holds the screens around the password steps: the starting points for an account without and with
 * a password, and the final message. A starting point reloads the password state and clears the
 * shared draft, then lets the user choose which steps to begin. None of these screens sends a
 * password itself.
 */
import lockPicture from '../../../assets/pictures/lock.png';
import Vexel, { memo, useDeferredEffect, useTranslateFunction } from '../../../framework';
import { getActions } from '../../../global';
import { SettingsScreens } from '../../../shared/enums';
import { renderText } from '../../common/helpers/renderText';
import ScreenIntro from '../../common/screens/ScreenIntro';
import type { ScreenProps } from '../../common/screens/screenTable';
import Button from '../../ui/Button';
import ListItem from '../../ui/lists/ListItem';
import { useFreshDraft } from './draft';

/** Loads the state again, because another device may have set or removed the password. */
function usePasswordInfo(isActive: boolean) {
  // Depends on isActive alone, so the state is loaded each time the screen becomes active, also on
  // the way back from a later step.
  useDeferredEffect(() => {
    if (isActive) getActions().loadPasswordInfo();
  }, [isActive]);
}

type OwnProps = Pick<ScreenProps<SettingsScreens>, 'isActive' | 'isOpen' | 'onScreenSelect'>;

/** Explains the password, and lets the user create one. */
export const PasswordOff = memo(({ isActive, isOpen, onScreenSelect }: OwnProps) => {
  const translate = useTranslateFunction();
  // Opening the first step turns isActive off and clears the draft before anything is typed. From
  // then on it stays filled from step to step, until this screen is shown again or closed.
  useFreshDraft({ isActive, isOpen });
  usePasswordInfo(isActive);

  return (
    <div className="custom-scroll">
      <ScreenIntro animation="Lock" previewUrl={lockPicture} isBig>
        <p>{renderText(translate('SetAdditionalPasswordInfo'))}</p>
        <Button onClick={() => onScreenSelect(SettingsScreens.TwoFaNewPassword)}>
          {translate('EditAdminTransferSetPassword')}
        </Button>
      </ScreenIntro>
    </div>
  );
});

/** Lets the user change the password or turn it off. */
export const PasswordOn = memo(({ isActive, isOpen, onScreenSelect }: OwnProps) => {
  const translate = useTranslateFunction();
  // This matters most here, as the steps below also put the current password into the draft.
  useFreshDraft({ isActive, isOpen });
  usePasswordInfo(isActive);

  // All three rows lead to CurrentPassword first, under different screen keys. The key decides
  // what follows: a new password, turning it off or the recovery e-mail.
  return (
    <div className="custom-scroll">
      <section>
        <ScreenIntro animation="Lock" previewUrl={lockPicture} isBig>
          <p>{renderText(translate('EnabledPasswordText'), ['br'])}</p>
        </ScreenIntro>
      </section>
      <section>
        <ListItem icon="edit" onClick={() => onScreenSelect(SettingsScreens.TwoFaChangePasswordCurrent)}>
          {translate('ChangePassword')}
        </ListItem>
        <ListItem icon="password-off" onClick={() => onScreenSelect(SettingsScreens.TwoFaTurnOff)}>
          {translate('TurnPasswordOff')}
        </ListItem>
        <ListItem icon="email" onClick={() => onScreenSelect(SettingsScreens.TwoFaRecoveryEmailCurrentPassword)}>
          {translate('SetRecoveryEmail')}
        </ListItem>
      </section>
    </div>
  );
});

/**
 * Returns to Privacy by name, so the finished steps aren't shown again.
 */
export const PasswordSet = memo(({ onScreenSelect }: OwnProps) => {
  const translate = useTranslateFunction();

  return (
    <div className="custom-scroll">
      <ScreenIntro animation="Congratulations" isBig>
        <p>{renderText(translate('TwoStepVerificationPasswordSetInfo'))}</p>
        <Button onClick={() => onScreenSelect(SettingsScreens.Privacy)}>
          {translate('TwoStepVerificationPasswordReturnSettings')}
        </Button>
      </ScreenIntro>
    </div>
  );
});
