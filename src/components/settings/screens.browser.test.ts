/*
 * Checks the parents in the table of settings screens against a tree written out by hand. Both
 * sides are turned into lines such as 'Main < Language < DoNotTranslate', one per screen, and the
 * sorted lines must be equal. A screen that is added, removed or moved in the table therefore
 * needs the same change in the tree.
 */
import { expect, test } from 'vitest';
import { makeGlobal } from '../../../test/makers';
import { SettingsScreens } from '../../shared/enums';
import { getScreenPath } from '../common/screens/screenTable';
import { SETTINGS_SCREENS } from './screens';

/** The tree of all screens. The way back from a screen leads to its parent. */
const TREE = `
Main
  EditProfile
  General
    GeneralChatBackground
      GeneralChatBackgroundColor
  Performance
  Notifications
  DataStorage
  Language
    DoNotTranslate
  Stickers
    QuickReaction
    CustomEmoji
  Experimental
  ActiveSessions
  Privacy
    PrivacyBlockedUsers
    ActiveWebsites
    PrivacyPhoneNumber
      PrivacyPhoneNumberAllowedContacts
      PrivacyPhoneNumberDeniedContacts
    PrivacyLastSeen
      PrivacyLastSeenAllowedContacts
      PrivacyLastSeenDeniedContacts
    PrivacyProfilePhoto
      PrivacyProfilePhotoAllowedContacts
      PrivacyProfilePhotoDeniedContacts
    PrivacyBio
      PrivacyBioAllowedContacts
      PrivacyBioDeniedContacts
    PrivacyPhoneCall
      PrivacyPhoneCallAllowedContacts
      PrivacyPhoneCallDeniedContacts
      PrivacyPhoneP2PAllowedContacts
      PrivacyPhoneP2PDeniedContacts
    PrivacyForwarding
      PrivacyForwardingAllowedContacts
      PrivacyForwardingDeniedContacts
    PrivacyVoiceMessages
      PrivacyVoiceMessagesAllowedContacts
      PrivacyVoiceMessagesDeniedContacts
    PrivacyGroupChats
      PrivacyGroupChatsAllowedContacts
      PrivacyGroupChatsDeniedContacts
    TwoFaDisabled
      TwoFaNewPassword
        TwoFaNewPasswordConfirm
          TwoFaNewPasswordHint
            TwoFaNewPasswordEmail
              TwoFaNewPasswordEmailCode
    TwoFaEnabled
      TwoFaChangePasswordCurrent
        TwoFaChangePasswordNew
          TwoFaChangePasswordConfirm
            TwoFaChangePasswordHint
      TwoFaTurnOff
      TwoFaRecoveryEmailCurrentPassword
        TwoFaRecoveryEmail
          TwoFaRecoveryEmailCode
    TwoFaCongratulations
    PasscodeDisabled
      PasscodeNewPasscode
        PasscodeNewPasscodeConfirm
    PasscodeEnabled
      PasscodeChangePasscodeCurrent
        PasscodeChangePasscodeNew
          PasscodeChangePasscodeConfirm
      PasscodeTurnOff
    PasscodeCongratulations
  Folders
    FoldersCreateFolder
      FoldersIncludedChats
      FoldersExcludedChats
    FoldersEditFolder
FoldersEditFolderFromChatList
  FoldersIncludedChatsFromChatList
  FoldersExcludedChatsFromChatList
FoldersEditFolderInvites
FoldersShare
`;

test('the way back from each screen leads to its parent', () => {
  const global = makeGlobal();
  // Object keys are strings, so they are turned back into numbers before they serve as screens.
  // The enum then translates each number of a path into its name.
  const shown = (Object.keys(SETTINGS_SCREENS).map(Number) as SettingsScreens[]).map((screen) =>
    getScreenPath(SETTINGS_SCREENS, screen, global)
      .map((step) => SettingsScreens[step])
      .join(' < '),
  );
  // Sorting makes the order irrelevant: the table yields its numeric keys in ascending order,
  // while the tree lists children below their parents.
  expect(shown.toSorted()).toEqual(readPaths(TREE).toSorted());
});

/**
 * Turns the indented tree into one path per line by keeping the names from the root down to the
 * current line.
 */
function readPaths(tree: string) {
  const path: string[] = [];
  return tree
    .trim()
    .split('\n')
    .map((line) => {
      // Two spaces make one level. Setting the length cuts off the deeper names of earlier lines:
      // 'Performance' has two spaces, so the path shrinks to 'Main' before the name is added,
      // which gives 'Main < Performance'. A child must be exactly one level below its parent, as a
      // bigger step would leave holes in the path, and an odd number of spaces would make the
      // length invalid.
      path.length = line.search(/\S/) / 2;
      path.push(line.trim());
      return path.join(' < ');
    });
}
