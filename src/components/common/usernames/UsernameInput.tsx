import Vexel, {
  type ElementEvent,
  memo,
  type Ref,
  useDebouncedFunction,
  useEffectWithPrevious,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions } from '../../../global';
import { PUBLIC_LINK_PREFIX } from '../../../shared/constants';
import { isUsernameValid, USERNAME_MAX_LENGTH, USERNAME_MIN_LENGTH } from '../../../shared/usernames';
import InputText from '../../ui/fields/InputText';

type OwnProps = {
  ref?: Ref<HTMLInputElement | undefined>;
  /** The present username of the person or chat. */
  currentUsername?: string;
  /** Shows the name as the end of the chat's public link. */
  asLink?: boolean;
  isLoading?: boolean;
  /** Whether the server allows `checkedUsername`. */
  isUsernameAvailable?: boolean;
  checkedUsername?: string;
  /** Called with undefined if the text isn't a valid username. */
  onChange: (username: string | undefined) => void;
};

const CHECK_DELAY_MS = 250;
const LINK_PREFIX_REGEX = new RegExp(PUBLIC_LINK_PREFIX.replaceAll('.', '\\.').replace(/\/$/, '/?'), 'gi');

/** A field for a username. It asks the server whether the name is available. */
const UsernameInput = ({
  ref,
  currentUsername = '',
  asLink,
  isLoading,
  isUsernameAvailable,
  checkedUsername,
  onChange,
}: OwnProps) => {
  const translate = useTranslateFunction();
  const [username, setUsername] = useState(currentUsername);
  useEffectWithPrevious(
    ([previousUsername]) => {
      // The first run must not overwrite a name that the user has already typed.
      if (previousUsername !== undefined) setUsername(currentUsername);
    },
    [currentUsername, asLink],
  );

  const checkLater = useDebouncedFunction(
    (name: string) => {
      const { checkPublicLink, checkUsername } = getActions();
      if (asLink) checkPublicLink({ username: name });
      else checkUsername({ username: name });
    },
    [asLink],
    CHECK_DELAY_MS,
    true,
  );

  const handleChange = useStableCallback(({ currentTarget }: ElementEvent<HTMLInputElement>) => {
    const text = currentTarget.value.trim();
    const name = asLink ? text.replace(LINK_PREFIX_REGEX, '') : text;
    // Only the name at the end of the link can be changed.
    if (asLink && text && name === text) return;

    setUsername(name);
    const isValid = isUsernameValid(name);
    onChange(isValid ? name : undefined);
    if (isValid && name && name !== currentUsername) checkLater(name);
  });

  const keyPrefix = asLink ? 'SetUrl' : 'Username';
  const label = translate(asLink ? 'SetUrlPlaceholder' : 'Username');
  const isNew = Boolean(username) && username !== currentUsername;
  const isChecked = isNew && username === checkedUsername;
  const isChecking = isNew && !isChecked && isUsernameValid(username);

  function getError() {
    if (!username) return undefined;
    if (username.length < USERNAME_MIN_LENGTH) return translate(`${keyPrefix}InvalidShort`);
    if (username.length > USERNAME_MAX_LENGTH) return translate(`${keyPrefix}InvalidLong`);
    if (!isUsernameValid(username)) return translate(`${keyPrefix}Invalid`);
    return isChecked && isUsernameAvailable === false ? translate(`${keyPrefix}InUse`) : undefined;
  }

  return (
    <InputText
      ref={ref}
      value={asLink ? PUBLIC_LINK_PREFIX + username : username}
      label={isChecking ? translate('Checking') : label}
      error={getError()}
      success={isChecked && isUsernameAvailable ? translate(`${keyPrefix}Available`, label) : undefined}
      readOnly={isLoading}
      autoComplete="off"
      vexelExperimentControlled
      onChange={handleChange}
    />
  );
};

export default memo(UsernameInput);
