import Vexel, {
  memo,
  useDeferredEffect,
  useMediaHashUrl,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
  type VexelNode,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getCanManage, getChatAvatarHash, isChatChannel } from '../../../global/helpers';
import { selectChat, selectChatFullInfo, selectTabRecord } from '../../../global/selectors';
import { ManagementProgress } from '../../../shared/enums';
import type { AppChat } from '../../../shared/types';
import AvatarEditable from '../../ui/avatarPicker/AvatarEditable';
import InputText from '../../ui/fields/InputText';
import TextArea from '../../ui/fields/TextArea';
import SaveButton from '../../ui/SaveButton';

type OwnProps = {
  chatId: string;
  isActive: boolean;
  isForForum?: boolean;
  /** Stands below the fields. */
  rows: VexelNode;
  /** The sections after them. */
  children: VexelNode;
};

type StateProps = { chat?: AppChat; about?: string; progress?: ManagementProgress };

const MAX_ABOUT_LENGTH = 255;

/** Photo, title and description of a group or channel, with all that is decided about it. */
const ChatForm = ({ isActive, isForForum, rows, children, chat, about = '', progress }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const avatarUrl = useMediaHashUrl(chat && getChatAvatarHash(chat));
  const [photo, setPhoto] = useState<File>();
  const [isTitleMissing, setIsTitleMissing] = useState(false);
  const isPhotoSentRef = usePersistentRef(false);

  // What the user hasn't touched follows the chat.
  const [typed, setTyped] = useState<{ title?: string; about?: string }>({});
  const storedTitle = chat?.title ?? '';
  const newTitle = (typed.title ?? storedTitle).trim();
  const newAbout = typed.about?.trim();
  const hasChanged = Boolean(photo) || newTitle !== storedTitle || (newAbout ?? about) !== about;

  // Saved: the fields follow the chat again.
  useDeferredEffect(() => {
    if (!hasChanged) setTyped({});
  }, [storedTitle, about]);
  useDeferredEffect(() => setPhoto(undefined), [avatarUrl]);
  useDeferredEffect(() => {
    if (progress === ManagementProgress.Complete && isPhotoSentRef.current) setPhoto(undefined);
    if (progress !== ManagementProgress.InProgress) isPhotoSentRef.current = false;
  }, [progress]);

  const save = useStableCallback(() => {
    setIsTitleMissing(!newTitle);
    if (!newTitle) return;
    isPhotoSentRef.current = Boolean(photo);
    getActions().updateChat({ chatId: chat!.id, title: newTitle, about: newAbout, photo });
  });

  if (!chat) return undefined;

  const isChannel = isChatChannel(chat);
  const isDisabled = !getCanManage(chat, 'changeInfo');
  const idPrefix = isChannel ? 'channel' : 'group';
  const shownAbout = typed.about ?? about;

  return (
    <div className="with-floating-button">
      <div className="custom-scroll">
        <section>
          <AvatarEditable
            isForForum={isForForum}
            currentAvatarBlobUrl={avatarUrl}
            disabled={isDisabled}
            onChange={setPhoto}
          />
          <InputText
            id={`${idPrefix}-title`}
            label={translate(isChannel ? 'EnterChannelName' : 'GroupName')}
            value={typed.title ?? storedTitle}
            error={isTitleMissing ? `${isChannel ? 'Channel' : 'Group'} title can't be empty` : undefined}
            disabled={isDisabled}
            autoComplete="off"
            onInput={({ currentTarget: { value } }) => {
              setTyped({ ...typed, title: value });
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
            onChange={({ currentTarget: { value } }) => setTyped({ ...typed, about: value })}
          />
          {rows}
        </section>
        {children}
      </div>
      <SaveButton
        isShown={isActive && hasChanged}
        isSaving={progress === ManagementProgress.InProgress}
        onClick={save}
      />
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>(
    (global, { chatId }): StateProps => ({
      chat: selectChat(global, chatId),
      about: selectChatFullInfo(global, chatId)?.about,
      progress: selectTabRecord(global).management.progress,
    }),
  )(ChatForm),
);
