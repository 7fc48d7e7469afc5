/*
 * Collects the name, photo and, for channels, the description of a new chat, then starts its
 * creation with the members that the parent hands in. The form's values live here, while progress
 * and errors come from the tab's state. Enter in the name field and the button take the same path,
 * which checks the name and the size before it calls an action. Completion is seen as a change of
 * the progress, and then the parent is told.
 */
import Vexel, {
  type ElementEvent,
  memo,
  useDeferredEffect,
  useFocusAfterOpen,
  useHistoryLayer,
  useMemo,
  usePersistentRef,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { getUserFirstOrLastName } from '../../../global/helpers';
import { selectTabRecord, selectUser } from '../../../global/selectors';
import type { TabState } from '../../../global/types';
import { dropFalsy } from '../../../shared/collections';
import { ChatCreationProgress } from '../../../shared/enums';
import { getComma } from '../../../shared/formats/comma';
import type { TranslateFunction } from '../../../shared/translateFunction';
import PrivateChatInfo from '../../common/peers/PrivateChatInfo';
import ScreenHeader from '../../common/screens/ScreenHeader';
import AvatarEditable from '../../ui/avatarPicker/AvatarEditable';
import FloatingActionButton from '../../ui/FloatingActionButton';
import InputText from '../../ui/fields/InputText';
import TextArea from '../../ui/fields/TextArea';
import Icon from '../../ui/Icon';
import ListItem from '../../ui/lists/ListItem';
import Spinner from '../../ui/placeholders/Spinner';

type OwnProps = {
  isActive: boolean;
  isChannel: boolean;
  memberIds: string[];
  onBack: () => void;
  onCreated: () => void;
};

type StateProps = Pick<TabState, 'chatCreation'> & { maxGroupSize?: number };

/** If a group has no more members than this, its suggested name consists of their names. */
const MAX_NAMED_MEMBERS = 4;

/** Asks for the name of the new chat, and creates it. */
const NewChatStep2 = ({
  isActive,
  isChannel,
  memberIds,
  onBack,
  onCreated,
  chatCreation,
  maxGroupSize,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const titleRef = usePersistentRef<HTMLInputElement>();
  useHistoryLayer({ isActive, onBack });
  useFocusAfterOpen(titleRef, isActive);

  // Undefined means that the user hasn't typed yet, which differs from an empty string after the
  // name was deleted.
  const [ownTitle, setOwnTitle] = useState<string>();
  const [about, setAbout] = useState('');
  const [photo, setPhoto] = useState<File>();
  const [isTitleMissing, setIsTitleMissing] = useState(false);
  const suggestedTitle = useMemo(
    () => (isChannel ? '' : joinNames(translate, memberIds)),
    [isChannel, translate, memberIds],
  );
  // With `||`, a deleted name would bring the suggestion back at once. As it is, the suggestion
  // follows the members until the first input, and after that the user's text stays.
  const title = ownTitle ?? suggestedTitle;

  // The creator counts too, but isn't in `memberIds`. With a limit of 200, 199 chosen members
  // still fit, and 200 are too many. Without a known limit, nothing is refused here.
  const isTooLarge = !isChannel && maxGroupSize !== undefined && memberIds.length >= maxGroupSize;
  const isCreating = chatCreation?.progress === ChatCreationProgress.InProgress;
  const isCreated = chatCreation?.progress === ChatCreationProgress.Complete;
  // Only `isCreated` is a dependency, so a new callback from the parent doesn't report the same
  // chat twice.
  useDeferredEffect(() => {
    if (isCreated) onCreated();
  }, [isCreated]);

  const handleTitle = useStableCallback(({ currentTarget: input }: ElementEvent<HTMLInputElement>) => {
    const newTitle = input.value.trimStart();
    // Spaces at the start are removed. The state may not change by that, so the field must be corrected here.
    if (input.value !== newTitle) input.value = newTitle;
    setOwnTitle(newTitle);
    setIsTitleMissing(false);
  });

  /** Selects the suggested name on focus, so that typing replaces it. */
  const selectSuggestion = useStableCallback(({ currentTarget: input }: ElementEvent<HTMLInputElement>) => {
    if (ownTitle === undefined) input.select();
  });

  const create = useStableCallback(() => {
    // The disabled button stops clicks during creation, but Enter in the name field still gets
    // here, and would otherwise start a second creation.
    if (isCreating) return;
    // This comes before the return, so that Enter without a name shows the error. The button can't
    // lead to it, as it isn't shown while the name is empty.
    setIsTitleMissing(!title);
    if (!title || isTooLarge) return;
    if (isChannel) getActions().createChannel({ title, about, photo, memberIds });
    else getActions().createGroupChat({ title, photo, memberIds });
  });

  const handleKeyDown = useStableCallback((event: KeyboardEvent) => {
    // A held key sends repeated events, and only the first may start the creation.
    if (event.key !== 'Enter' || event.repeat) return;
    event.preventDefault();
    create();
  });

  function getError() {
    // An error from the creation comes before the size limit, so only one message shows.
    if (chatCreation?.error) return translate(chatCreation.error);
    return isTooLarge ? translate('Sorry, creating supergroups is not yet supported') : undefined;
  }

  const error = getError();

  return (
    <div className="NewChatStep with-screen-header">
      <ScreenHeader title={translate(isChannel ? 'NewChannel' : 'NewGroup')} onBack={onBack} />
      <div>
        <div className="new-chat-form custom-scroll">
          <AvatarEditable title={translate('AddPhoto')} onChange={setPhoto} />
          <InputText
            ref={titleRef}
            label={translate(isChannel ? 'EnterChannelName' : 'GroupName')}
            error={
              isTitleMissing
                ? translate(isChannel ? "Channel title can't be empty" : "Chat title can't be empty")
                : undefined
            }
            value={title}
            onInput={handleTitle}
            onFocus={selectSuggestion}
            onKeyDown={handleKeyDown}
          />
          {isChannel && (
            <>
              <TextArea
                label={translate('DescriptionOptionalPlaceholder')}
                value={about}
                onChange={({ currentTarget }) => setAbout(currentTarget.value)}
              />
              <p className="note">{translate('DescriptionInfo')}</p>
            </>
          )}
          {error && (
            <p className="error" role="alert">
              {error}
            </p>
          )}
          {memberIds.length > 0 && (
            <>
              <h3 className="members-header">{translate('GroupInfo.ParticipantCount', memberIds.length, 'i')}</h3>
              {memberIds.map((id) => (
                <ListItem key={id} className="chat-item-clickable" inactive>
                  <PrivateChatInfo userId={id} />
                </ListItem>
              ))}
            </>
          )}
        </div>
        <FloatingActionButton
          isShown={isActive && Boolean(title)}
          disabled={isCreating}
          ariaLabel={translate(isChannel ? 'ChannelIntro.CreateChannel' : 'Create Group')}
          onClick={create}
        >
          {isCreating ? <Spinner color="white" /> : <Icon name="arrow-right" />}
        </FloatingActionButton>
      </div>
    </div>
  );
};

function joinNames(translate: TranslateFunction, memberIds: string[]) {
  if (!memberIds.length || memberIds.length > MAX_NAMED_MEMBERS) return '';

  const global = getGlobal();
  // The creator's name comes first, so four members give up to five names.
  const ids = [global.currentUserId!, ...memberIds];
  const names = dropFalsy(ids.map((id) => getUserFirstOrLastName(selectUser(global, id))));
  // The last name is taken off because another delimiter goes before it. For Ann, Ben and Cem, the
  // comma joins Ann and Ben, then the delimiter and Cem follow. A single name is returned alone,
  // and no name gives an empty string.
  const last = names.pop();
  return names.length
    ? `${names.join(getComma(translate))}${translate('CreateGroup.PeersTitleLastDelimeter')}${last}`
    : (last ?? '');
}

export default memo(
  withGlobal<OwnProps>(
    (global): StateProps => ({
      chatCreation: selectTabRecord(global).chatCreation,
      maxGroupSize: global.config?.maxGroupSize,
    }),
  )(NewChatStep2),
);
