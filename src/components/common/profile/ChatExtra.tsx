import Vexel, { memo, useTranslateFunction, type VexelNode, writeTextToClipboard } from '../../../framework';
import { withGlobal } from '../../../global';
import { getChatLink, getHasAdminRight, isChatChannel, isUserRightBanned } from '../../../global/helpers';
import {
  selectChat,
  selectChatFullInfo,
  selectCurrentMessageList,
  selectThreadLink,
  selectUser,
  selectUserFullInfo,
} from '../../../global/selectors';
import { CHAT_MAIN_THREAD_ID, PUBLIC_LINK_PREFIX } from '../../../shared/constants';
import { isUserId } from '../../../shared/peerIds';
import { formatPhoneNumberWithCode } from '../../../shared/phoneNumbers';
import type { AppChat, AppCountry, AppPeer, AppUser, IconName } from '../../../shared/types';
import ListItem from '../../ui/ListItem';
import { renderText } from '../helpers/renderText';
import './ChatExtra.scss';

type OwnProps = {
  chatOrUserId: string;
  /** The current user's own details. */
  forceShowSelf?: boolean;
};

type StateProps = {
  phoneCodeList: AppCountry[];
  chat?: AppChat;
  user?: AppUser;
  description?: string;
  canInviteUsers: boolean;
  chatInviteLink?: string;
  /** Of the forum topic that is open. */
  topicLink?: string;
};

type DetailProps = { icon: IconName; title: VexelNode; subtitle: VexelNode; textToCopy: string };

const Detail = ({ icon, title, subtitle, textToCopy }: DetailProps) => (
  <ListItem icon={icon} multiline narrow ripple onClick={() => writeTextToClipboard(textToCopy)}>
    <span className="title" dir="auto">
      {title}
    </span>
    <span className="subtitle">{subtitle}</span>
  </ListItem>
);

/** What is known about a peer beside its name, each line with a press that copies it. */
const ChatExtra = ({
  forceShowSelf,
  phoneCodeList,
  chat,
  user,
  description,
  canInviteUsers,
  chatInviteLink,
  topicLink,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  if ((!chat && !user) || chat?.isRestricted || (user?.isSelf && !forceShowSelf)) return undefined;

  const phoneNumber = user && formatPhoneNumberWithCode(phoneCodeList, user.phoneNumber);
  const userNames = getActiveUsernames(user);
  const chatNames = user ? [] : getActiveUsernames(chat);
  const canSeeLink = topicLink || (!chatNames.length && canInviteUsers);
  const link = canSeeLink && (topicLink ?? (chat && getChatLink(chat)) ?? chatInviteLink);

  function renderUsernames([mainName, ...otherNames]: string[], isLink: boolean) {
    const mainLink = `${PUBLIC_LINK_PREFIX}${mainName}`;
    const label = translate(isLink ? 'Link' : 'Username');
    return (
      <Detail
        icon={isLink ? 'link' : 'mention'}
        title={isLink ? mainLink.replace(/^\w+:\/\//, '') : mainName}
        subtitle={otherNames.length ? [renderOtherUsernames(otherNames, isLink), label] : label}
        textToCopy={isLink ? mainLink : `@${mainName}`}
      />
    );
  }

  function renderOtherUsernames(names: string[], isLink: boolean) {
    const links = names.flatMap((name, index) => {
      const href = `${PUBLIC_LINK_PREFIX}${name}`;
      const username = `@${name}`;
      return [
        index > 0 && ', ',
        <a
          className="text-entity-link username-link"
          href={href}
          onMouseDown={stopEvent}
          onClick={(event) => {
            stopEvent(event);
            writeTextToClipboard(isLink ? href : username);
          }}
        >
          {username}
        </a>,
      ];
    });

    return (
      <span className="other-usernames">
        {translate('UsernameAlso')
          .split('%')
          .map((piece) => (piece === 'USERNAMES' ? links : piece))}
      </span>
    );
  }

  return (
    <div className="ChatExtra">
      {phoneNumber && (
        <Detail icon="phone" title={phoneNumber} subtitle={translate('Phone')} textToCopy={phoneNumber} />
      )}
      {userNames.length > 0 && renderUsernames(userNames, false)}
      {description && (
        <ListItem icon="info" multiline narrow isStatic>
          <span className="title word-break allow-selection" dir="auto">
            {renderText(description, ['br', 'links', 'emoji'])}
          </span>
          <span className="subtitle">{translate(user ? 'UserBio' : 'Info')}</span>
        </ListItem>
      )}
      {chatNames.length > 0 && !topicLink && renderUsernames(chatNames, true)}
      {link && <Detail icon="link" title={link} subtitle={translate('SetUrlPlaceholder')} textToCopy={link} />}
    </div>
  );
};

function getActiveUsernames(peer?: AppPeer) {
  return peer?.usernames?.filter(({ isActive }) => isActive).map(({ username }) => username) ?? [];
}

function stopEvent(event: Event) {
  event.preventDefault();
  event.stopPropagation();
}

export default memo(
  withGlobal<OwnProps>((global, { chatOrUserId }): StateProps => {
    const chat = selectChat(global, chatOrUserId);
    const user = isUserId(chatOrUserId) ? selectUser(global, chatOrUserId) : undefined;
    const chatFullInfo = selectChatFullInfo(global, chatOrUserId);
    const threadId = chat?.isForum ? selectCurrentMessageList(global)?.threadId : undefined;
    const isInTopic = threadId !== undefined && threadId !== CHAT_MAIN_THREAD_ID;

    return {
      phoneCodeList: global.countryList.phoneCodes,
      chat,
      user,
      description: (user && selectUserFullInfo(global, user.id)?.bio) || chatFullInfo?.about,
      canInviteUsers: Boolean(
        chat &&
          !user &&
          ((!isChatChannel(chat) && !isUserRightBanned(chat, 'inviteUsers')) || getHasAdminRight(chat, 'inviteUsers')),
      ),
      chatInviteLink: chatFullInfo?.inviteLink,
      topicLink: isInTopic ? selectThreadLink(global, chatOrUserId, threadId) : undefined,
    };
  })(ChatExtra),
);
