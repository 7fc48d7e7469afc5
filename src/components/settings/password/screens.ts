/*
 * Maps each two-step verification screen to its title, its parent and its component. There are
 * three longer paths: creating a password, changing it and setting a recovery e-mail, the last two
 * of which start with the current password. The same components serve several paths and pick the
 * next step by the screen key they are given.
 */
import { SettingsScreens } from '../../../shared/enums';
import type { ScreenTable } from '../../common/screens/screenTable';
import ConfirmPassword from './ConfirmPassword';
import CurrentPassword from './CurrentPassword';
import EmailCode from './EmailCode';
import NewPassword from './NewPassword';
import PasswordHint from './PasswordHint';
import { PasswordOff, PasswordOn, PasswordSet } from './PasswordState';
import RecoveryEmail from './RecoveryEmail';

const {
  Privacy,
  TwoFaDisabled,
  TwoFaNewPassword,
  TwoFaNewPasswordConfirm,
  TwoFaNewPasswordHint,
  TwoFaNewPasswordEmail,
  TwoFaNewPasswordEmailCode,
  TwoFaEnabled,
  TwoFaChangePasswordCurrent,
  TwoFaChangePasswordNew,
  TwoFaChangePasswordConfirm,
  TwoFaChangePasswordHint,
  TwoFaTurnOff,
  TwoFaRecoveryEmailCurrentPassword,
  TwoFaRecoveryEmail,
  TwoFaRecoveryEmailCode,
  TwoFaCongratulations,
} = SettingsScreens;

/**
 * These parts are shared by the entries that differ only in their parent. Spreading them makes a
 * new object for each entry, so adding the parent doesn't affect the others.
 */
const currentPassword = { title: 'PleaseEnterCurrentPassword', component: CurrentPassword };
const newPassword = { title: 'PleaseEnterCurrentPassword', component: NewPassword };
const hint = { title: 'PasswordHint', component: PasswordHint };
const email = { title: 'RecoveryEmailTitle', component: RecoveryEmail };
const emailCode = { title: 'Recovery Email Code', component: EmailCode };

/**
 * A parent is the step before. From TwoFaNewPasswordEmailCode the chain runs back over e-mail,
 * hint, confirmation and new password to TwoFaDisabled, then Privacy. TwoFaCongratulations hangs
 * directly under Privacy, apart from the steps that lead to it. A further entry with
 * CurrentPassword also needs a line in its NEXT_SCREENS, which the check by satisfies doesn't
 * cover.
 */
export const PASSWORD_SCREENS = {
  [TwoFaDisabled]: { title: 'TwoStepVerification', parent: Privacy, component: PasswordOff },
  [TwoFaNewPassword]: { ...newPassword, parent: TwoFaDisabled },
  [TwoFaNewPasswordConfirm]: {
    title: 'PleaseReEnterPassword',
    parent: TwoFaNewPassword,
    component: ConfirmPassword,
  },
  [TwoFaNewPasswordHint]: { ...hint, parent: TwoFaNewPasswordConfirm },
  [TwoFaNewPasswordEmail]: { ...email, parent: TwoFaNewPasswordHint },
  [TwoFaNewPasswordEmailCode]: { ...emailCode, parent: TwoFaNewPasswordEmail },

  [TwoFaEnabled]: { title: 'TwoStepVerification', parent: Privacy, component: PasswordOn },
  [TwoFaChangePasswordCurrent]: { ...currentPassword, parent: TwoFaEnabled },
  [TwoFaChangePasswordNew]: { ...newPassword, parent: TwoFaChangePasswordCurrent },
  [TwoFaChangePasswordConfirm]: {
    title: 'PleaseEnterCurrentPassword',
    parent: TwoFaChangePasswordNew,
    component: ConfirmPassword,
  },
  [TwoFaChangePasswordHint]: { ...hint, parent: TwoFaChangePasswordConfirm },
  [TwoFaTurnOff]: { ...currentPassword, parent: TwoFaEnabled },
  [TwoFaRecoveryEmailCurrentPassword]: { ...currentPassword, parent: TwoFaEnabled },
  [TwoFaRecoveryEmail]: { ...email, parent: TwoFaRecoveryEmailCurrentPassword },
  [TwoFaRecoveryEmailCode]: { ...emailCode, parent: TwoFaRecoveryEmail },

  [TwoFaCongratulations]: { title: 'TwoStepVerificationPasswordSet', parent: Privacy, component: PasswordSet },
} satisfies ScreenTable<SettingsScreens>;
