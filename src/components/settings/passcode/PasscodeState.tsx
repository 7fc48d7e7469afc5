/*
 * Holds the screens around the passcode steps: the two starting points, for a passcode that is off
 * or on, and the final message. The starting points only open the next screen and change no
 * passcode themselves; checking and saving happen in the later steps. Both also look after the
 * draft that those steps share.
 */
import lockPicture from '../../../assets/pictures/lock.png';
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { SettingsScreens } from '../../../shared/enums';
import ScreenIntro from '../../common/screens/ScreenIntro';
import type { ScreenProps } from '../../common/screens/screenTable';
import Button from '../../ui/Button';
import ListItem from '../../ui/lists/ListItem';
import { useFreshDraft } from '../password/draft';

/**
 * One type for the three screens, each of which takes just the props it needs.
 */
type OwnProps = Pick<ScreenProps<SettingsScreens>, 'isActive' | 'isOpen' | 'onScreenSelect' | 'onClose'>;

/** Explains the passcode, and lets the user create one. */
export const PasscodeOff = memo(({ isActive, isOpen, onScreenSelect }: OwnProps) => {
  const translate = useTranslateFunction();
  // The draft is cleared as soon as isActive or isOpen changes. Opening the first step makes
  // isActive false, which clears a draft that no step has filled yet; coming back or closing the
  // steps clears what was typed meanwhile.
  useFreshDraft({ isActive, isOpen });

  return (
    <div className="custom-scroll">
      <ScreenIntro animation="Lock" previewUrl={lockPicture} isBig>
        <p>
          <bdi>
            {translate(
              'When you set up an additional passcode, a lock icon appears on the chats page. Tap it to lock and unlock the app.',
            )}
          </bdi>
        </p>
        <p>
          <bdi>
            {translate('Note: if you forget your passcode, you will need to log out of the app and log in again.')}
          </bdi>
        </p>
        <Button onClick={() => onScreenSelect(SettingsScreens.PasscodeNewPasscode)}>
          {translate('EnablePasscode')}
        </Button>
      </ScreenIntro>
    </div>
  );
});

/** Lets the user change the passcode or turn it off. */
export const PasscodeOn = memo(({ isActive, isOpen, onScreenSelect }: OwnProps) => {
  const translate = useTranslateFunction();
  // Needed here too, because changing the passcode puts the new one into the same draft as
  // creating it.
  useFreshDraft({ isActive, isOpen });

  // Turning off isn't done by the row itself: it opens PasscodeTurnOff, where CurrentPasscode asks
  // for the passcode first and then calls clearPasscode.
  return (
    <div className="custom-scroll">
      <section>
        <ScreenIntro animation="Lock" previewUrl={lockPicture} isBig>
          <p>
            <bdi>{translate('Local passcode is enabled.')}</bdi>
          </p>
        </ScreenIntro>
      </section>
      <section>
        <ListItem icon="edit" onClick={() => onScreenSelect(SettingsScreens.PasscodeChangePasscodeCurrent)}>
          {translate('Passcode.Change')}
        </ListItem>
        <ListItem icon="password-off" onClick={() => onScreenSelect(SettingsScreens.PasscodeTurnOff)}>
          {translate('Passcode.TurnOff')}
        </ListItem>
      </section>
    </div>
  );
});

/**
 * Leaves through onClose instead of naming a screen, and doesn't touch the draft.
 */
export const PasscodeSet = memo(({ onClose }: OwnProps) => {
  const translate = useTranslateFunction();

  return (
    <div className="custom-scroll">
      <ScreenIntro animation="Congratulations" isBig>
        <p>
          <bdi>{translate('BoostingCongratulations')}</bdi>
        </p>
        <p>
          <bdi>{translate("Now you can lock the app with a passcode so that others can't open it.")}</bdi>
        </p>
        <Button onClick={onClose}>{translate('Back')}</Button>
      </ScreenIntro>
    </div>
  );
});
