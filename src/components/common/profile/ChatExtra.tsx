/*
 * Lists the details of a peer on its profile: phone number, usernames, description, link and the
 * switch for notifications. The wrapper at the end gathers them from the global state, including
 * the open topic if the chat is a forum, and works out whether the user may see an invite link.
 * The component then picks the lines that apply, since usernames, topic link and invite link
 * partly replace one another. Presses on the phone number, a username or a link all end in
 * `copyDetail`, which copies the text and reports it.
 */
import Vexel, { cancelEvent, memo, useDeferredEffect, useTranslateFunction, type VexelNode } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { getHasAdminRight, isChatChannel, isUserRightBanned } from '../../../global/helpers';
import {
  selectChat,
  selectChatFullInfo,
  selectCurrentMessageList,
  selectThreadLink,
  selectUser,
  selectUserFullInfo,
} from '../../../global/selectors';
import { CHAT_MAIN_THREAD_ID, PUBLIC_LINK_PREFIX } from '../../../shared/constants';
import { formatPhoneNumberWithCode } from '../../../shared/formats/phoneNumbers';
import { isUserId } from '../../../shared/peerIds';
import type { TranslateFunction } from '../../../shared/translateFunction';
import type { AppChat, AppCountry, AppPeer, AppUser, IconName } from '../../../shared/types';
import ListItem from '../../ui/lists/ListItem';
import { copyText } from '../helpers/copyText';
import { renderText } from '../helpers/renderText';
import NotificationSwitch from './NotificationSwitch';
import './ChatExtra.scss';

type OwnProps = {
  chatOrUserId: string;
  /** Shows the details of the current user instead of Saved Messages. */
  forceShowSelf?: boolean;
};

type StateProps = {
  phoneCodeList: AppCountry[];
  chat?: AppChat;
  user?: AppUser;
  description?: string;
  canInviteUsers: boolean;
  chatInviteLink?: string;
  /** The id of the open topic, if the chat is a forum. */
  topicId?: number;
  topicLink?: string;
};

type DetailProps = {
  icon: IconName;
  title: VexelNode;
  /** The kind of detail, such as a phone number. */
  label: string;
  /**
   * Can differ from `title`: a link is shown without its scheme but copied in full, and a username
   * is copied with an "@" in front.
   */
  textToCopy: string;
};

const Detail = ({ icon, title, label, textToCopy }: DetailProps) => {
  const translate = useTranslateFunction();
  return (
    <ListItem icon={icon} multiline narrow ripple onClick={() => copyDetail(translate, textToCopy, label)}>
      <span className="title" dir="auto">
        {title}
      </span>
      <span className="subtitle">{label}</span>
    </ListItem>
  );
};

/**
 * The label names the kind of detail in the message, so the user reads what was copied and not the
 * copied text.
 */
function copyDetail(translate: TranslateFunction, text: string, label: string) {
  copyText(text, translate('%@ was copied', label));
}

/** The details of a peer, such as its phone number. A press on a line copies it. */
const ChatExtra = ({
  forceShowSelf,
  phoneCodeList,
  chat,
  user,
  description,
  canInviteUsers,
  chatInviteLink,
  topicId,
  topicLink,
}: OwnProps & StateProps) => {
  const translate = useTranslateFunction();

  // Stories are requested for users and channels. Other groups give undefined, and the effect
  // below then does nothing.
  const storyPeerId = user?.id ?? (chat && isChatChannel(chat) ? chat.id : undefined);
  // The effect has to stay above the early return, because hooks must run in the same order on
  // each render. It depends on the id alone, so updates of the same peer don't request the stories
  // again.
  useDeferredEffect(() => {
    if (storyPeerId) getActions().loadPeerStories({ peerId: storyPeerId });
  }, [storyPeerId]);

  if ((!chat && !user) || chat?.isRestricted || (user?.isSelf && !forceShowSelf)) return undefined;

  const phoneNumber = user && formatPhoneNumberWithCode(phoneCodeList, user.phoneNumber);
  const userNames = getActiveUsernames(user);
  // A private chat has both a user and a chat record. The chat's names are skipped then, so that
  // the same username isn't listed twice.
  const chatNames = user ? [] : getActiveUsernames(chat);
  // A topic link is shown whenever there is one. An invite link is for chats without an active
  // username, and only if the user may invite. For a group named "garden" with no open topic,
  // `chatNames` has one entry and this is false, so the public link is the only one shown.
  const canSeeLink = topicLink || (!chatNames.length && canInviteUsers);
  // The invite link may still be undefined while the full info is missing. The line is left out
  // until it is there.
  const link = canSeeLink && (topicLink ?? chatInviteLink);

  // The first active name gets a line of its own, and the others are listed below it. Callers
  // check that the array isn't empty, so `mainName` is always set.
  function renderUsernames([mainName, ...otherNames]: string[], isLink: boolean) {
    const mainLink = `${PUBLIC_LINK_PREFIX}${mainName}`;
    const label = translate(isLink ? 'Link' : 'Username');
    return (
      <>
        <Detail
          icon={isLink ? 'link' : 'mention'}
          title={isLink ? mainLink.replace(/^\w+:\/\//, '') : mainName}
          label={label}
          textToCopy={isLink ? mainLink : `@${mainName}`}
        />
        {otherNames.length > 0 && renderOtherUsernames(otherNames, isLink, label)}
      </>
    );
  }

  // Names after the first are shown with an "@" even for chats. What a click copies still depends
  // on `isLink`: the full link for a chat, the "@" name for a user.
  function renderOtherUsernames(names: string[], isLink: boolean, label: string) {
    // Puts a comma before each name but the first. For two names the result is `false`, a link, a
    // comma and a link, and `false` renders nothing.
    const links = names.flatMap((name, index) => {
      const href = `${PUBLIC_LINK_PREFIX}${name}`;
      const username = `@${name}`;
      return [
        index > 0 && ', ',
        <a
          className="text-entity-link username-link"
          dir="auto"
          href={href}
          onMouseDown={cancelEvent}
          onClick={(event) => {
            // Without this, the click would also follow the `href` instead of just copying.
            cancelEvent(event);
            copyDetail(translate, isLink ? href : username, label);
          }}
        >
          {username}
        </a>,
      ];
    });

    // The links are elements, so they can't be inserted into the translated string. It is split at
    // the percent signs instead: "also %USERNAMES%" gives "also ", "USERNAMES" and an empty piece,
    // and the middle one is replaced by the links. Translations can thus place the names anywhere
    // in the sentence.
    return (
      <div className="other-usernames">
        {translate('UsernameAlso')
          .split('%')
          .map((piece) => (piece === 'USERNAMES' ? links : piece))}
      </div>
    );
  }

  // Public links of the chat give way to the topic link while a topic is open. The description
  // isn't pressable as a whole, which leaves its text free for selection and its links for clicks.
  return (
    <div className="ChatExtra">
      {phoneNumber && <Detail icon="phone" title={phoneNumber} label={translate('Phone')} textToCopy={phoneNumber} />}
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
      {link && <Detail icon="link" title={link} label={translate('SetUrlPlaceholder')} textToCopy={link} />}
      {!forceShowSelf && chat && <NotificationSwitch chatId={chat.id} topicId={topicId} />}
    </div>
  );
};

/**
 * Keeps the order of the usernames, which decides the main one. A missing peer or list gives an
 * empty array, so callers can read `length` without a check.
 */
function getActiveUsernames(peer?: AppPeer) {
  return peer?.usernames?.filter(({ isActive }) => isActive).map(({ username }) => username) ?? [];
}

export default memo(
  withGlobal<OwnProps>((global, { chatOrUserId }): StateProps => {
    const chat = selectChat(global, chatOrUserId);
    const user = isUserId(chatOrUserId) ? selectUser(global, chatOrUserId) : undefined;
    const chatFullInfo = selectChatFullInfo(global, chatOrUserId);
    // The thread matters only in a forum, where it stands for a topic. In other chats an open
    // thread must not lead to a topic link.
    const threadId = chat?.isForum ? selectCurrentMessageList(global)?.threadId : undefined;
    // The main thread is the forum as a whole, so it counts as no topic.
    const topicId = threadId === CHAT_MAIN_THREAD_ID ? undefined : threadId;

    // A missing or empty bio falls back to the description of the chat. The right to invite is
    // false for private chats. In a group it takes either the absence of a ban on inviting or the
    // admin right, and in a channel only the admin right counts.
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
      topicId,
      topicLink: topicId ? selectThreadLink(global, chatOrUserId, topicId) : undefined,
    };
  })(ChatExtra),
);
