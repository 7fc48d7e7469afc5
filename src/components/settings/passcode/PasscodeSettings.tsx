/*
 * Shows the lock and turn-off actions when a passcode exists, and otherwise a one-field form that
 * creates it. The choice follows hasPasscode from the global state, so the view switches when that
 * state changes and not when the form is submitted.
 */
import Vexel, { memo, useStableCallback, useState, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import Button from '../../ui/Button';
import InputText from '../../ui/fields/InputText';
import ListItem from '../../ui/lists/ListItem';
import './PasscodeSettings.scss';

type StateProps = { hasPasscode?: boolean };

const PasscodeSettings = ({ hasPasscode }: StateProps) => {
  const translate = useTranslateFunction();

  return (
    <div className="custom-scroll">
      <section>
        {hasPasscode ? (
          <>
            <ListItem icon="lock" onClick={() => getActions().lockScreen()}>
              {translate('ShortcutsController.Others.LockByPasscode')}
            </ListItem>
            <ListItem icon="password-off" onClick={() => getActions().clearPasscode()}>
              {translate('Passcode.TurnOff')}
            </ListItem>
          </>
        ) : (
          <PasscodeForm />
        )}
      </section>
    </div>
  );
};

/**
 * Keeps the typed text in its own state until it is submitted. There is no second field to repeat
 * the passcode.
 */
const PasscodeForm = () => {
  const translate = useTranslateFunction();
  const [passcode, setPasscode] = useState('');

  const save = useStableCallback((event: SubmitEvent) => {
    // Without this the browser would submit the form itself and reload the page.
    event.preventDefault();
    // Repeats the condition of the disabled button, so an empty passcode can't reach the action.
    // The text isn't trimmed, so spaces count as characters.
    if (!passcode) return;
    getActions().setPasscode({ passcode });
    // The action already has its own reference to the text, so the field can be emptied at once.
    setPasscode('');
  });

  return (
    <form className="PasscodeForm" autoComplete="off" onSubmit={save}>
      <InputText
        label={translate('Passcode')}
        value={passcode}
        onInput={({ currentTarget }) => setPasscode(currentTarget.value)}
      />
      <Button type="submit" disabled={!passcode}>
        {translate('EnablePasscode')}
      </Button>
    </form>
  );
};

export default memo(
  withGlobal(({ passcode }): StateProps => ({ hasPasscode: passcode.hasPasscode }))(PasscodeSettings),
);
