/*
 * Lets the user make a chat private or public, manage its invite link or username, and restrict
 * the copying of its content. The chosen visibility is local at first: going public is completed
 * by saving a username, and going private by saving and then confirming a prompt. The forwarding
 * setting doesn't pass through the save button. Answers about a typed username arrive through the
 * global state, and local choices are reset when the stored username or visibility changes.
 */
import Vexel, {
  memo,
  useBooleanState,
  useDeferredEffect,
  usePreviousWhileEmpty,
  useStableCallback,
  useState,
  useTranslateFunction,
} from '../../../framework';
import { getActions, getGlobal, withGlobal } from '../../../global';
import { isChatChannel, isChatPublic } from '../../../global/helpers';
import {
  selectChat,
  selectChatFullInfo,
  selectCurrentLimit,
  selectIsSavingManagement,
  selectManagement,
} from '../../../global/selectors';
import { USERNAME_PURCHASE_AVAILABLE } from '../../../shared/constants';
import type { AppChat } from '../../../shared/types';
import SafeLink from '../../common/formattedText/SafeLink';
import { renderText } from '../../common/helpers/renderText';
import NameForSale from '../../common/usernames/NameForSale';
import UsernameInput from '../../common/usernames/UsernameInput';
import UsernamesList from '../../common/usernames/UsernamesList';
import DeliberateRadioGroup from '../../ui/choices/DeliberateRadioGroup';
import RadioGroup from '../../ui/choices/RadioGroup';
import ConfirmPrompt from '../../ui/dialogs/ConfirmPrompt';
import ListItem from '../../ui/lists/ListItem';
import Loading from '../../ui/placeholders/Loading';
import SaveButton from '../../ui/SaveButton';
import type { ManagementScreenProps } from '../screens';
import './ChatType.scss';

type StateProps = {
  chat?: AppChat;
  inviteLink?: string;
  /** The details of the chat are loaded, but they contain no invite link. */
  isLinkMissing: boolean;
  isSaving: boolean;
  error?: string;
  isUsernameAvailable?: boolean;
  checkedUsername?: string;
};

type Visibility = 'private' | 'public';

/** Settings for who can find the chat, and whether its content can be copied. */
const ChatType = ({
  chatId,
  isActive,
  chat,
  inviteLink,
  isLinkMissing,
  isSaving,
  error,
  isUsernameAvailable,
  checkedUsername,
}: ManagementScreenProps & StateProps) => {
  const translate = useTranslateFunction();
  const [isRevoking, askToRevoke, stopRevoking] = useBooleanState();
  const [isHiding, askToHide, stopHiding] = useBooleanState();
  const [isLinkRefused, noteRefusedLink] = useBooleanState();
  const isPublic = Boolean(chat && isChatPublic(chat));
  // A chat can have several usernames, but the field edits only the one marked as editable. Empty
  // if there is none.
  const currentUsername = chat?.usernames?.find(({ isEditable }) => isEditable)?.username ?? '';

  const [chosen, setChosen] = useState<Visibility>();
  // The user's choice hides the stored state until the effect below resets it.
  const visibility = chosen ?? (isPublic ? 'public' : 'private');
  /** Undefined while the field contains no valid name. */
  const [typed, setTyped] = useState<string>();
  // The last answer is kept until there is a new one.
  const isAvailable = usePreviousWhileEmpty(isUsernameAvailable, true);

  useDeferredEffect(() => {
    // If the request is refused, the flag replaces the loading indicator with a hint, which would
    // otherwise stay for good.
    if (isLinkMissing) getActions().loadPrivateLink({ chatId, onRefused: noteRefusedLink });
  }, [isLinkMissing]);
  useDeferredEffect(() => {
    // Runs after a save has reached the global state, or if the chat was changed elsewhere. In
    // both cases, the screen returns to the stored state.
    setChosen(undefined);
    setTyped(undefined);
  }, [currentUsername, isPublic]);

  const choose = useStableCallback((newVisibility: Visibility) => {
    // Only a switch from private to public is held against the limit. A chat that is already
    // public can be set to 'private' and back before saving. At the limit, `chosen` stays as it
    // was, so the selection doesn't move.
    if (newVisibility === 'public' && !isPublic && getIsPublicLimitReached(chatId)) {
      getActions().openLimitReachedModal({ limit: 'channelsPublic' });
    } else {
      setChosen(newVisibility);
    }
  });

  // Used by both the input and the list of usernames. An error belongs to the name entered before,
  // so a new entry clears it.
  const changeUsername = useStableCallback((username: string | undefined) => {
    setTyped(username);
    if (error) getActions().resetManagementError({ chatId });
  });

  // A name can be saved if it is valid, differs from the current one and is available. An empty
  // one needs no answer about availability, since it removes the username: with "news" stored, an
  // empty field can be saved directly, but "news2" only if the last answer was positive.
  const hasNewName = typed !== undefined && typed !== currentUsername && (!typed || Boolean(isAvailable));
  // For 'private', there is something to save only if the chat is still public.
  const canSave = visibility === 'public' ? hasNewName : isPublic;

  // Going private only opens the prompt here, and `makePrivate` does the work after the
  // confirmation. In the other branch `typed` is defined, because the button is shown for 'public'
  // only if `hasNewName` is true.
  const save = useStableCallback(() => {
    if (visibility === 'private') askToHide();
    else getActions().updatePublicLink({ username: typed! });
  });
  const makePrivate = useStableCallback(() => {
    stopHiding();
    // The empty name removes the editable username, and the flag asks for the other ones to be
    // disabled as well.
    getActions().updatePublicLink({ username: '', shouldDisableUsernames: true });
  });
  const revoke = useStableCallback(() => {
    stopRevoking();
    getActions().updatePrivateLink();
  });

  if (!chat) return undefined;

  const isChannel = isChatChannel(chat);
  // The language keys follow two naming schemes. A group uses 'Mega' in keys such as
  // MegaPrivateLinkHelp, but 'Group' in others such as GroupType. A channel uses 'Channel' in
  // both.
  const keyPrefix = isChannel ? 'Channel' : 'Mega';
  const kind = isChannel ? 'Channel' : 'Group';

  // The prompt for revoking belongs to this part, so it exists only while 'private' is selected
  // and there is a link.
  function renderPrivateLink() {
    if (!inviteLink) return isLinkRefused ? <p className="hint">{translate('No links found')}</p> : <Loading />;
    return (
      <>
        <p className="private-link">
          <SafeLink url={inviteLink} text={inviteLink} />
        </p>
        <p className="hint">{translate(`${keyPrefix}PrivateLinkHelp`)}</p>
        <ListItem icon="delete" ripple destructive onClick={askToRevoke}>
          {translate('RevokeLink')}
        </ListItem>
        <ConfirmPrompt
          isOpen={isRevoking}
          text={translate('RevokeAlert')}
          confirmLabel={translate('RevokeButton')}
          confirmIsDestructive
          confirmHandler={revoke}
          onClose={stopRevoking}
        />
      </>
    );
  }

  // The input receives the current answer, which may be undefined, and not the kept `isAvailable`
  // that decides about saving. The offer to buy a name depends on one particular error value.
  function renderPublicLink() {
    return (
      <>
        <UsernameInput
          currentUsername={currentUsername}
          asLink
          isLoading={isSaving}
          isUsernameAvailable={isUsernameAvailable}
          checkedUsername={checkedUsername}
          onChange={changeUsername}
        />
        {error === USERNAME_PURCHASE_AVAILABLE && <NameForSale />}
        <p className="hint">{translate(`${kind}.Username.CreatePublicLinkHelp`)}</p>
      </>
    );
  }

  return (
    <div className="ChatType with-floating-button">
      <div className="custom-scroll">
        <section>
          <h4>{translate(`${kind}Type`)}</h4>
          <RadioGroup
            name="channel-type"
            options={(['Private', 'Public'] as const).map((name) => ({
              value: name.toLowerCase() as Visibility,
              label: translate(`${keyPrefix}${name}`),
              subLabel: translate(`${keyPrefix}${name}Info`),
            }))}
            selected={visibility}
            onChange={choose}
          />
        </section>
        <section>{visibility === 'private' ? renderPrivateLink() : renderPublicLink()}</section>
        {visibility === 'public' && Boolean(chat.usernames?.length) && (
          <section>
            <UsernamesList chatId={chatId} usernames={chat.usernames!} onEditUsername={changeUsername} />
          </section>
        )}
        <section>
          <h4>{translate(`ChannelVisibility.Forwarding.${kind}Title`)}</h4>
          <DeliberateRadioGroup
            name="forwarding-type"
            options={[
              { value: 'allowed', label: translate('ChannelVisibility.Forwarding.Enabled') },
              { value: 'protected', label: translate('ChannelVisibility.Forwarding.Disabled') },
            ]}
            selected={chat.isProtected ? 'protected' : 'allowed'}
            onChange={(value) => getActions().toggleIsProtected({ chatId, isProtected: value === 'protected' })}
          />
          <p className="hint">{translate(`ChannelVisibility.Forwarding.${kind}Info`)}</p>
        </section>
      </div>
      <SaveButton isShown={isActive && canSave} isSaving={isSaving} onClick={save} />
      <ConfirmPrompt
        isOpen={isHiding}
        textParts={renderText(translate('ChannelVisibility.Confirm.MakePrivate.Channel', currentUsername), [
          'br',
          'simple_markdown',
          'emoji',
        ])}
        confirmIsDestructive
        confirmHandler={makePrivate}
        onClose={stopHiding}
      />
    </div>
  );
};

/** This chat isn't counted, so that its name can still be changed at the limit. */
function getIsPublicLimitReached(chatId: string) {
  // Read at the moment of the choice instead of through props, so that changes to other chats
  // don't render this screen again.
  const global = getGlobal();
  // Only public chats created by the user count. If the limit were 10, this chat could go public
  // with 9 others, but not with 10.
  const publicChats = Object.values(global.chats.byId).filter(
    (chat) => chat.isCreator && chat.id !== chatId && isChatPublic(chat),
  );
  return publicChats.length >= selectCurrentLimit(global, 'channelsPublic');
}

export default memo(
  withGlobal<ManagementScreenProps>((global, { chatId }): StateProps => {
    // Without the full info, it's unknown whether there is a link. `isLinkMissing` is then false,
    // so that no link is requested too early.
    const fullInfo = selectChatFullInfo(global, chatId);
    // The management state of a chat may not exist, and the empty object then leaves all three
    // values undefined.
    const { error, isUsernameAvailable, checkedUsername } = selectManagement(global, chatId) ?? {};
    return {
      chat: selectChat(global, chatId),
      inviteLink: fullInfo?.inviteLink,
      isLinkMissing: Boolean(fullInfo && !fullInfo.inviteLink),
      isSaving: selectIsSavingManagement(global),
      error,
      isUsernameAvailable,
      checkedUsername,
    };
  })(ChatType),
);
