import { SettingsScreens } from '../../../shared/enums';
import type { ScreenTable } from '../../common/screens/screenTable';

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

const password = { title: 'PleaseEnterCurrentPassword' };

export const PASSWORD_SCREENS = {
  [TwoFaDisabled]: { title: 'TwoStepVerification', parent: Privacy },
  [TwoFaNewPassword]: { ...password, parent: TwoFaDisabled },
  [TwoFaNewPasswordConfirm]: { title: 'PleaseReEnterPassword', parent: TwoFaNewPassword },
  [TwoFaNewPasswordHint]: { title: 'PasswordHint', parent: TwoFaNewPasswordConfirm },
  [TwoFaNewPasswordEmail]: { title: 'RecoveryEmailTitle', parent: TwoFaNewPasswordHint },
  [TwoFaNewPasswordEmailCode]: { title: 'Recovery Email Code', parent: TwoFaNewPasswordEmail },

  [TwoFaEnabled]: { title: 'TwoStepVerification', parent: Privacy },
  [TwoFaChangePasswordCurrent]: { ...password, parent: TwoFaEnabled },
  [TwoFaChangePasswordNew]: { ...password, parent: TwoFaChangePasswordCurrent },
  [TwoFaChangePasswordConfirm]: { ...password, parent: TwoFaChangePasswordNew },
  [TwoFaChangePasswordHint]: { title: 'PasswordHint', parent: TwoFaChangePasswordConfirm },
  [TwoFaTurnOff]: { ...password, parent: TwoFaEnabled },
  [TwoFaRecoveryEmailCurrentPassword]: { ...password, parent: TwoFaEnabled },
  [TwoFaRecoveryEmail]: { title: 'RecoveryEmailTitle', parent: TwoFaRecoveryEmailCurrentPassword },
  [TwoFaRecoveryEmailCode]: { title: 'Recovery Email Code', parent: TwoFaRecoveryEmail },

  [TwoFaCongratulations]: { title: 'TwoStepVerificationPasswordSet', parent: Privacy },
} satisfies ScreenTable<SettingsScreens>;
