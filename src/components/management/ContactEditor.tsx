/*
 * Shows a form that lays the user's edits over the stored contact and sends the result through
 * actions. Edits live in typed and chosenMuted; whatever was not touched follows the global state,
 * and the save button is shown only while the result differs from it. Photos and deletion do not
 * go through the save button: they act as soon as a file is chosen or a prompt is confirmed. The
 * chatId of the screen serves as the user's id throughout.
 */
import Vexel, {
  memo,
  useBooleanState,
  useDeferredEffect,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../framework';
import { getActions, withGlobal } from '../../global';
import { getIsChatMuted, getUserFirstOrLastName, isUserBot } from '../../global/helpers';
import {
  selectChat,
  selectIsSavingManagement,
  selectNotifyExceptions,
  selectUser,
  selectUserFullInfo,
} from '../../global/selectors';
import { SERVICE_NOTIFICATIONS_USER_ID } from '../../shared/constants';
import type { AppPhoto, AppUser } from '../../shared/types';
import Avatar from '../common/avatar/Avatar';
import { renderText } from '../common/helpers/renderText';
import PrivateChatInfo from '../common/peers/PrivateChatInfo';
import HiddenAvatarInput from '../ui/avatarPicker/HiddenAvatarInput';
import Checkbox from '../ui/choices/Checkbox';
import ConfirmPrompt from '../ui/dialogs/ConfirmPrompt';
import InputText from '../ui/fields/InputText';
import ListItem from '../ui/lists/ListItem';
import SaveButton from '../ui/SaveButton';
import type { ManagementScreenProps } from './screens';

type StateProps = {
  user?: AppUser;
  /**
   * Undefined if there is no chat with the contact; the component then treats it as not muted.
   */
  isMuted?: boolean;
  hasPersonalPhoto: boolean;
  /**
   * The photo beside the reset row, taken from the profile or fallback photo and not from the
   * personal one.
   */
  ownPhoto?: AppPhoto;
  isSaving: boolean;
};

type Names = { firstName: string; lastName: string };

/** Edits the name, photo and notifications of a contact. */
const ContactEditor = ({ chatId: userId, isActive, ...state }: ManagementScreenProps & StateProps) => {
  const { user, isMuted = false, hasPersonalPhoto, ownPhoto, isSaving } = state;
  const { updateContact, uploadContactProfilePhoto, deleteContact, closeManagement } = getActions();
  const translate = useTranslateFunction();
  // Suggesting and setting a photo have separate file inputs, because the chosen file alone does
  // not tell which of the two rows was clicked.
  const suggestInputRef = usePersistentRef<HTMLInputElement>();
  const setInputRef = usePersistentRef<HTMLInputElement>();
  const [isDeleting, askToDelete, stopDeleting] = useBooleanState();
  const [isResetting, askToReset, stopResetting] = useBooleanState();
  const [error, setError] = useState<string>();

  // Only contains names that the user has edited. The others show the stored values.
  const [typed, setTyped] = useState<Partial<Names>>({});
  // Undefined means that the checkbox was not touched, so that false can stand for a deliberate
  // choice to unmute.
  const [chosenMuted, setChosenMuted] = useState<boolean>();
  const stored: Names = { firstName: user?.firstName ?? '', lastName: user?.lastName ?? '' };
  // Typed names win because they are spread last. With Ann Lee stored and { lastName: 'Ray' }
  // typed, the fields show Ann Ray. A field that was emptied stays empty, because its key is
  // present.
  const names = { ...stored, ...typed };
  const willBeMuted = chosenMuted ?? isMuted;
  const trimmed = { firstName: names.firstName.trim(), lastName: names.lastName.trim() };
  // Trimmed names are compared, so typing a space after a stored "Ann" does not count as a change.
  const hasChanged =
    trimmed.firstName !== stored.firstName || trimmed.lastName !== stored.lastName || willBeMuted !== isMuted;

  // After saving, the fields show the stored names again.
  useDeferredEffect(() => {
    // Runs when a stored name changes, not while the user types. If the new stored names differ
    // from the edits, the edits are kept, so an update from elsewhere does not discard unsaved
    // text.
    if (trimmed.firstName === stored.firstName && trimmed.lastName === stored.lastName) setTyped({});
  }, [stored.firstName, stored.lastName]);
  // Once the stored setting changes, the checkbox follows it again, whatever was chosen before.
  useDeferredEffect(() => setChosenMuted(undefined), [isMuted]);

  const save = useStableCallback(() => {
    // Only the first name is required; the last name may be empty. The error stays until the first
    // name is edited.
    if (!trimmed.firstName) {
      setError(translate('Please provide first name'));
      return;
    }
    // Sends both names and the mute setting, even if only one of them was changed.
    updateContact({ userId, isMuted: willBeMuted, ...trimmed });
  });

  // The screen closes at once, without waiting for the result of the deletion.
  const confirmDeletion = useStableCallback(() => {
    deleteContact({ userId });
    stopDeleting();
    closeManagement();
  });

  const confirmReset = useStableCallback(() => {
    stopResetting();
    // Leaving out the file is what sets a reset apart from the two uploads below.
    uploadContactProfilePhoto({ userId });
  });

  // This return must stay below the hooks, which have to run in the same order in each render,
  // with or without a user.
  if (!user) return undefined;
  const name = getUserFirstOrLastName(user);

  function renderField(key: keyof Names, id: string, label: string) {
    return (
      <InputText
        id={id}
        label={translate(label)}
        value={names[key]}
        error={key === 'firstName' ? error : undefined}
        autoComplete="off"
        onInput={({ currentTarget: { value } }) => {
          // Builds on the latest state, so an edit of one name keeps the edit of the other.
          setTyped((latest) => ({ ...latest, [key]: value }));
          if (key === 'firstName') setError(undefined);
        }}
      />
    );
  }

  // Left out for bots and for the service notifications user. The visible rows only pass their
  // click on to the hidden file inputs at the end of the section.
  function renderPhotoSection() {
    return (
      <section>
        <ListItem icon="camera-add" multiline ripple onClick={() => suggestInputRef.current?.click()}>
          <span className="title">{renderText(translate('UserInfo.SuggestPhoto', name))}</span>
        </ListItem>
        <ListItem icon="camera-add" multiline ripple onClick={() => setInputRef.current?.click()}>
          <span className="title">{renderText(translate('UserInfo.SetCustomPhoto', name))}</span>
        </ListItem>
        {hasPersonalPhoto && (
          <ListItem
            ripple
            leftElement={<Avatar photo={ownPhoto} peer={user} noPersonalPhoto size="mini" className="row-icon" />}
            onClick={askToReset}
          >
            {translate('UserInfo.ResetCustomPhoto')}
          </ListItem>
        )}
        <p className="hint">{renderText(translate('UserInfo.CustomPhotoInfo', name))}</p>
        <HiddenAvatarInput
          inputRef={suggestInputRef}
          onChange={(file) => uploadContactProfilePhoto({ userId, file, isSuggest: true })}
        />
        <HiddenAvatarInput
          inputRef={setInputRef}
          onChange={(file) => uploadContactProfilePhoto({ userId, file, isSuggest: false })}
        />
      </section>
    );
  }

  return (
    <div className="with-floating-button">
      <div className="custom-scroll">
        <section>
          <PrivateChatInfo
            userId={userId}
            className="managed-peer"
            avatarSize="jumbo"
            noStatusOrTyping
            noEmojiStatus
            withFullInfo
          />
          {renderField('firstName', 'user-first-name', 'UserInfo.FirstNamePlaceholder')}
          {renderField('lastName', 'user-last-name', 'UserInfo.LastNamePlaceholder')}
          <Checkbox
            label={translate('Notifications')}
            subLabel={translate(willBeMuted ? 'UserInfo.NotificationsDisabled' : 'UserInfo.NotificationsEnabled')}
            checked={!willBeMuted}
            onCheck={(isHeard) => setChosenMuted(!isHeard)}
          />
        </section>
        {!isUserBot(user) && userId !== SERVICE_NOTIFICATIONS_USER_ID && renderPhotoSection()}
        <section>
          <ListItem icon="delete" ripple destructive onClick={askToDelete}>
            {translate('DeleteContact')}
          </ListItem>
        </section>
      </div>
      <SaveButton isShown={isActive && hasChanged} isSaving={isSaving} onClick={save} />
      <ConfirmPrompt
        isOpen={isDeleting}
        text={translate('AreYouSureDeleteContact')}
        confirmLabel={translate('DeleteContact')}
        confirmIsDestructive
        confirmHandler={confirmDeletion}
        onClose={stopDeleting}
      />
      <ConfirmPrompt
        isOpen={isResetting}
        text={translate('UserInfo.ResetToOriginalAlertText', name)}
        confirmLabel={translate('Reset')}
        confirmIsDestructive
        confirmHandler={confirmReset}
        onClose={stopResetting}
      />
    </div>
  );
};

export default memo(
  withGlobal<ManagementScreenProps>((global, { chatId: userId }): StateProps => {
    const chat = selectChat(global, userId);
    // The empty object stands in until the full info is loaded. The row for the reset stays hidden
    // until then, because hasPersonalPhoto is false.
    const { personalPhoto, profilePhoto, fallbackPhoto } = selectUserFullInfo(global, userId) ?? {};
    return {
      user: selectUser(global, userId),
      isMuted: chat && getIsChatMuted(chat, global.settings.byKey, selectNotifyExceptions(global)),
      hasPersonalPhoto: Boolean(personalPhoto),
      ownPhoto: profilePhoto ?? fallbackPhoto,
      isSaving: selectIsSavingManagement(global),
    };
  })(ContactEditor),
);
