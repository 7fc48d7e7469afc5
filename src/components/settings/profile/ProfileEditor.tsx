/*
 * Lets the user edit their stored profile and sends only what was changed. Typed texts, a chosen
 * photo and the typed username live in local state on top of the values from the global state, so
 * data that loads later can still fill untouched fields. Saving hands the differences to the
 * `updateProfile` action, whose progress comes back through the tab's `profileEdit`. When that
 * progress becomes complete, the local changes are dropped and the stored values show through
 * again. The username has its own hook, because it must be checked before it can be saved.
 */
import Vexel, {
  memo,
  queueReflowTask,
  useDeferredEffect,
  useMediaHashUrl,
  useMountEffect,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getChatAvatarHash } from '../../../global/helpers';
import { selectCurrentLimit, selectTabRecord, selectUser, selectUserFullInfo } from '../../../global/selectors';
import type { TabState } from '../../../global/types';
import { EMPTY_LIST } from '../../../shared/collections';
import { PUBLIC_LINK_PREFIX, USERNAME_PURCHASE_AVAILABLE } from '../../../shared/constants';
import { selectEdits } from '../../../shared/edits';
import { ProfileEditProgress, type SettingsScreens } from '../../../shared/enums';
import type { AppUser } from '../../../shared/types';
import { makeRefresher } from '../../common/helpers/makeRefresher';
import { renderText } from '../../common/helpers/renderText';
import type { ScreenProps } from '../../common/screens/screenTable';
import NameForSale from '../../common/usernames/NameForSale';
import UsernameInput from '../../common/usernames/UsernameInput';
import UsernamesList from '../../common/usernames/UsernamesList';
import AvatarEditable from '../../ui/avatarPicker/AvatarEditable';
import InputText from '../../ui/fields/InputText';
import TextArea from '../../ui/fields/TextArea';
import { useEdits } from '../../ui/helpers/useEdits';
import SaveButton from '../../ui/SaveButton';
import './ProfileEditor.scss';

type OwnProps = Pick<ScreenProps<SettingsScreens>, 'isActive'>;
type StateProps = {
  user?: AppUser;
  /** Undefined until the user's details are loaded. */
  bio?: string;
  maxBioLength: number;
  /**
   * Holds the progress and error of saving together with the result of the latest username check.
   */
  edit: NonNullable<TabState['profileEdit']>;
};

type Texts = { firstName: string; lastName: string; bio: string };

/**
 * Kept outside the mapping below so that a tab without an edit gets the same object each time and
 * not a new one on every run.
 */
const NOT_EDITED = { progress: ProfileEditProgress.Idle };

const refreshUser = makeRefresher(() => getActions().loadCurrentUser());

/** Edits the user's name, photo, bio and username. */
const ProfileEditor = ({ isActive, user, bio, maxBioLength, edit }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const usernameRef = usePersistentRef<HTMLInputElement>();
  const [photo, setPhoto] = useState<File>();
  const [error, setError] = useState<string>();
  const username = useUsername(user, edit);

  // Missing values become empty strings, so the fields have a text from the first render. The
  // object is new on each render, and the save button compares `texts` with it by identity. That
  // works only if `useEdits` returns this very object while nothing is edited.
  const stored: Texts = { firstName: user?.firstName ?? '', lastName: user?.lastName ?? '', bio: bio ?? '' };
  const { value: texts, edit: editTexts, forgetEdits } = useEdits(stored);
  const isSaving = edit.progress === ProfileEditProgress.InProgress;
  // Nobody should replace a bio that hasn't appeared yet.
  const canSave = (!texts.bio || bio !== undefined) && !username.isRefused;
  const avatarUrl = useMediaHashUrl(user && getChatAvatarHash(user, 'big'));

  // The argument tells the refresher whether the details were already there when the form was
  // mounted.
  useMountEffect(() => refreshUser(bio !== undefined));
  // A new hash means that the photo was saved, even if another change was refused.
  useDeferredEffect(() => setPhoto(undefined), [user?.avatarHash]);
  // Only a completed save clears the local changes. After any other outcome the typed texts and
  // the photo stay, so that the user can correct them and save again. The effect depends on the
  // progress alone, so typing after a completed save doesn't trigger it.
  useDeferredEffect(() => {
    if (edit.progress !== ProfileEditProgress.Complete) return;
    setPhoto(undefined);
    forgetEdits();
    setError(undefined);
    username.forget();
  }, [edit.progress]);

  // Checks the first name before anything is sent. A name such as '   ' is trimmed to an empty
  // string, shows the error and ends the save without an action.
  const save = useStableCallback(() => {
    const firstName = texts.firstName.trim();
    if (!firstName) {
      setError(translate('Please provide your first name'));
      return;
    }
    // The trimmed texts are compared with the stored ones, so changing 'Ada' to 'Grace' sends the
    // first name but neither the last name nor the bio. The username is added according to
    // `isChanged` and not its text, because an empty text is a valid request to remove the
    // username.
    getActions().updateProfile({
      photo,
      ...selectEdits(stored, { firstName, lastName: texts.lastName.trim(), bio: texts.bio.trim() }),
      ...(username.isChanged && { username: username.text }),
    });
  });

  // Throws away the typed username and moves the focus to the field, which then shows the current
  // username.
  const editUsername = useStableCallback(() => {
    username.forget();
    // `forget` replaces the field by a new one, which can be focused after the next render.
    queueReflowTask(() => usernameRef.current?.focus());
  });

  // Gives the three text fields the same behaviour. The key decides which text is read and
  // replaced.
  const getTextProps = (key: keyof Texts, label: string) => ({
    label: translate(label),
    value: texts[key],
    disabled: isSaving,
    // The new texts are built from the latest ones and not from `texts`. Otherwise, two changes
    // before the next render would both start from the old values, and the second would undo the
    // first. Typing in any of these fields also removes the error of the first name.
    onChange({ currentTarget: { value } }: { currentTarget: { value: string } }) {
      editTexts((latest) => ({ ...latest, [key]: value }));
      setError(undefined);
    },
  });

  // The list below appears only from two usernames on, since a single one is already shown in the
  // field.
  const usernames = user?.usernames ?? EMPTY_LIST;
  return (
    <div className="ProfileEditor with-floating-button">
      <div className="custom-scroll">
        <section>
          <AvatarEditable
            title={translate('Edit your profile photo')}
            currentAvatarBlobUrl={avatarUrl}
            disabled={isSaving}
            onChange={setPhoto}
          />
          <InputText {...getTextProps('firstName', 'FirstName')} error={error} />
          <InputText {...getTextProps('lastName', 'LastName')} />
          <TextArea
            {...getTextProps('bio', 'UserBio')}
            maxLength={maxBioLength}
            maxLengthIndicator={String(maxBioLength - texts.bio.length)}
          />
          <p className="hint">{renderText(translate('lng_settings_about_bio'), ['br', 'simple_markdown'])}</p>
        </section>
        <section>
          <h4>{translate('Username')}</h4>
          <UsernameInput
            key={username.resetsCount}
            ref={usernameRef}
            currentUsername={username.current}
            isLoading={isSaving}
            isUsernameAvailable={edit.isUsernameAvailable}
            checkedUsername={edit.checkedUsername}
            onChange={username.set}
          />
          {edit.error === USERNAME_PURCHASE_AVAILABLE && edit.checkedUsername === username.text && <NameForSale />}
          <p className="hint">{renderText(translate('UsernameHelp'), ['br'])}</p>
          {username.text && !username.isRefused && (
            <p className="hint">
              {renderText(translate('lng_username_link', PUBLIC_LINK_PREFIX + username.text), ['br', 'links'])}
            </p>
          )}
        </section>
        {usernames.length > 1 && (
          <section>
            <UsernamesList usernames={usernames} onEditUsername={editUsername} />
          </section>
        )}
      </div>
      <SaveButton
        isShown={isActive && canSave && (Boolean(photo) || texts !== stored || username.isChanged)}
        isSaving={isSaving}
        onClick={save}
      />
    </div>
  );
};

/** The state of the field for the username. A user can have several usernames, but only edit one. */
function useUsername(user: AppUser | undefined, { checkedUsername, isUsernameAvailable }: StateProps['edit']) {
  // Without an editable username this is an empty string, so an empty field counts as unchanged
  // for such a user.
  const current = user?.usernames?.find(({ isEditable }) => isEditable)?.username ?? '';
  // The wrapping object keeps two cases apart: undefined means that nothing was typed, while an
  // object with an undefined text means that the typed username is invalid.
  const [typed, setTyped] = useState<{ text?: string }>();
  const [resetsCount, setResetsCount] = useState(0);

  // The test is on the wrapper, not on the text. Falling back whenever the text is undefined would
  // treat an invalid username as the current one and hide that the field was changed.
  const text = typed ? typed.text : current;
  const isChanged = text !== current;
  // A result counts only for the text it was made for. If 'alice1' was checked and the field now
  // holds 'alice12', the new text is refused until its own result arrives. An empty text needs no
  // check, and an undefined text is never free, because it is neither empty nor unavailable for
  // checking alone: `isChanged` turns it into a refusal.
  const isFree = text === '' || (text === checkedUsername && isUsernameAvailable !== false);

  return {
    current,
    /** Undefined while the field contains an invalid username. */
    text,
    isChanged,
    isRefused: isChanged && !isFree,
    resetsCount,
    set: useStableCallback((newText: string | undefined) => setTyped({ text: newText })),
    forget: useStableCallback(() => {
      // Dropping the typed text alone wouldn't reset the input. The count is used as its key, so
      // going from 0 to 1 makes the form create a new field that starts from the current username.
      setTyped(undefined);
      setResetsCount((count) => count + 1);
    }),
  };
}

export default memo(
  withGlobal<OwnProps>((global): StateProps => {
    const { currentUserId: userId } = global;
    const fullInfo = userId ? selectUserFullInfo(global, userId) : undefined;
    // The bio has three states: undefined before the full info is loaded, an empty string if the
    // loaded info has none, and otherwise its text. The form relies on the first two being
    // different when it decides whether a bio may be saved.
    return {
      user: userId ? selectUser(global, userId) : undefined,
      bio: fullInfo && (fullInfo.bio ?? ''),
      maxBioLength: selectCurrentLimit(global, 'aboutLength'),
      edit: selectTabRecord(global).profileEdit ?? NOT_EDITED,
    };
  })(ProfileEditor),
);
