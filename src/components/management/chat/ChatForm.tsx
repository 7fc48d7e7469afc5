/*
 * Edits a chat's photo, title and description and saves all three through one action. Local state
 * holds only what the user has changed, so a field shows the typed value if there is one and the
 * stored value otherwise. The save button appears while the two differ. Once the global state
 * catches up with an edit, effects drop the local copy and the form follows the stored values
 * again.
 */
import Vexel, {
  memo,
  useDeferredEffect,
  useMediaHashUrl,
  useStableCallback,
  useState,
  useTranslateFunction,
  type VexelNode,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getCanManage, getChatAvatarHash, isChatChannel } from '../../../global/helpers';
import { selectChat, selectChatFullInfo, selectIsSavingManagement } from '../../../global/selectors';
import type { AppChat } from '../../../shared/types';
import AvatarEditable from '../../ui/avatarPicker/AvatarEditable';
import InputText from '../../ui/fields/InputText';
import TextArea from '../../ui/fields/TextArea';
import SaveButton from '../../ui/SaveButton';

type OwnProps = {
  chatId: string;
  isActive: boolean;
  isForForum?: boolean;
  /** The rows directly below the fields. */
  rows: VexelNode;
  /** The sections after the rows. */
  children: VexelNode;
};

type StateProps = { chat?: AppChat; about?: string; isSaving: boolean };

const MAX_ABOUT_LENGTH = 255;

/** The photo, title and description of a group or channel, with further settings below. */
const ChatForm = ({ isActive, isForForum, rows, children, chat, about = '', isSaving }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const avatarUrl = useMediaHashUrl(chat && getChatAvatarHash(chat));
  const [photo, setPhoto] = useState<File>();
  const [isTitleMissing, setIsTitleMissing] = useState(false);

  // These are undefined until the user edits the field. Until then, it shows the stored value.
  const [typedTitle, setTypedTitle] = useState<string>();
  const [typedAbout, setTypedAbout] = useState<string>();
  const storedTitle = chat?.title ?? '';
  // Compared and sent without outer spaces: typing "News " over a stored "News" isn't a change,
  // although the field still shows the space.
  const newTitle = (typedTitle ?? storedTitle).trim();
  // Stays undefined for an untouched description. An empty string is different: it means that the
  // user has cleared the text, and it counts as a change if a description is stored.
  const newAbout = typedAbout?.trim();
  const hasChanged = Boolean(photo) || newTitle !== storedTitle || (newAbout ?? about) !== about;

  // After saving, a field shows the stored value again.
  useDeferredEffect(() => {
    // The typed title is dropped only if it matches the new stored one. If the user has typed on
    // since saving, the input is kept.
    if (newTitle === storedTitle) setTypedTitle(undefined);
  }, [storedTitle]);
  useDeferredEffect(() => {
    if (newAbout === about) setTypedAbout(undefined);
  }, [about]);
  // A file can't be compared with the stored photo, so a new hash serves as the sign that the
  // photo was replaced.
  useDeferredEffect(() => setPhoto(undefined), [chat?.avatarHash]);

  const save = useStableCallback(() => {
    // A blank title raises the error and stops the save, while a valid one clears an earlier
    // error.
    setIsTitleMissing(!newTitle);
    if (!newTitle) return;
    getActions().updateChat({
      chatId: chat!.id,
      title: newTitle,
      about: newAbout,
      photo,
      // The user may have chosen another photo in the meantime.
      onSaved: () => setPhoto((current) => (current === photo ? undefined : current)),
    });
  });

  // Comes after the hooks, so that they run on each render, with or without a chat.
  if (!chat) return undefined;

  const isChannel = isChatChannel(chat);
  const isDisabled = !getCanManage(chat, 'changeInfo');
  const idPrefix = isChannel ? 'channel' : 'group';
  // Not trimmed, unlike `newAbout`, so that a space at the end doesn't vanish while the user is
  // typing. The counter uses it too: 5 characters leave 250.
  const shownAbout = typedAbout ?? about;

  return (
    <div className="with-floating-button">
      <div className="custom-scroll">
        <section>
          <AvatarEditable
            title={translate('AddPhoto')}
            isForForum={isForForum}
            currentAvatarBlobUrl={avatarUrl}
            disabled={isDisabled}
            onChange={setPhoto}
          />
          <InputText
            id={`${idPrefix}-title`}
            label={translate(isChannel ? 'EnterChannelName' : 'GroupName')}
            value={typedTitle ?? storedTitle}
            error={
              isTitleMissing
                ? translate(isChannel ? "Channel title can't be empty" : "Group title can't be empty")
                : undefined
            }
            disabled={isDisabled}
            autoComplete="off"
            onInput={({ currentTarget: { value } }) => {
              setTypedTitle(value);
              // Typing removes the error at once. A blank title is reported again only on saving.
              setIsTitleMissing(false);
            }}
          />
          <TextArea
            id={`${idPrefix}-about`}
            label={translate('DescriptionPlaceholder')}
            value={shownAbout}
            maxLength={MAX_ABOUT_LENGTH}
            maxLengthIndicator={String(MAX_ABOUT_LENGTH - shownAbout.length)}
            disabled={isDisabled}
            noReplaceNewlines
            onChange={({ currentTarget: { value } }) => setTypedAbout(value)}
          />
          {rows}
        </section>
        {children}
      </div>
      <SaveButton isShown={isActive && hasChanged} isSaving={isSaving} onClick={save} />
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>(
    (global, { chatId }): StateProps => ({
      chat: selectChat(global, chatId),
      about: selectChatFullInfo(global, chatId)?.about,
      isSaving: selectIsSavingManagement(global),
    }),
  )(ChatForm),
);
