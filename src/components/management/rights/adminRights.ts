/*
 * Defines which administrator rights a chat offers and compares two sets of rights. One table
 * holds the labels for channels and groups, and a missing label doubles as the rule that the right
 * doesn't exist there. The form takes its checkboxes from this table and uses the comparison to
 * detect changes.
 */
import type { AdminRight } from '../../../global/helpers';
import type { AppChatAdminRights } from '../../../shared/types';

type OfferedRight = {
  right: AdminRight;
  /** The right only exists in channels if `channelLabel` is set, and only in groups if `groupLabel` is set. */
  channelLabel?: string;
  groupLabel?: string;
  /**
   * Restricts the right to forums, in addition to the rule about labels.
   */
  isForForums?: boolean;
};

/**
 * The order here is the order of the checkboxes.
 */
const OFFERED_RIGHTS: readonly OfferedRight[] = [
  { right: 'changeInfo', channelLabel: 'EditAdminChangeChannelInfo', groupLabel: 'EditAdminChangeGroupInfo' },
  { right: 'postMessages', channelLabel: 'EditAdminPostMessages' },
  { right: 'editMessages', channelLabel: 'EditAdminEditMessages' },
  { right: 'deleteMessages', channelLabel: 'EditAdminDeleteMessages', groupLabel: 'EditAdminGroupDeleteMessages' },
  { right: 'postStories', channelLabel: 'EditAdminPostStories' },
  { right: 'editStories', channelLabel: 'EditAdminEditStories' },
  { right: 'deleteStories', channelLabel: 'EditAdminDeleteStories' },
  { right: 'banUsers', groupLabel: 'EditAdminBanUsers' },
  { right: 'inviteUsers', channelLabel: 'EditAdminAddUsers', groupLabel: 'EditAdminAddUsers' },
  { right: 'pinMessages', groupLabel: 'EditAdminPinMessages' },
  { right: 'addAdmins', channelLabel: 'EditAdminAddAdmins', groupLabel: 'EditAdminAddAdmins' },
  { right: 'manageCall', channelLabel: 'StartVoipChatPermission', groupLabel: 'StartVoipChatPermission' },
  {
    right: 'manageTopics',
    channelLabel: 'ManageTopicsPermission',
    groupLabel: 'ManageTopicsPermission',
    isForForums: true,
  },
  { right: 'anonymous', groupLabel: 'EditAdminSendAnonymously' },
];

/** Returns the rights that an administrator can get, with their language keys. */
export function getOfferedRights(isChannel: boolean, isForum: boolean) {
  // For a channel, 'banUsers' has no label and yields an empty array, which `flatMap` drops.
  // 'manageTopics' has both labels but is dropped unless the chat is a forum.
  return OFFERED_RIGHTS.flatMap(({ right, channelLabel, groupLabel, isForForums }) => {
    const label = isChannel ? channelLabel : groupLabel;
    return label && (isForum || !isForForums) ? [{ right, label }] : [];
  });
}

export function areAdminRightsEqual(a: AppChatAdminRights = {}, b: AppChatAdminRights = {}) {
  // Merging both objects collects the keys of either side, so a right present in only one is
  // compared too. `{ banUsers: false }` equals `{}`, while `{ banUsers: true }` doesn't.
  const rights = Object.keys({ ...a, ...b }) as AdminRight[];
  return rights.every((right) => Boolean(a[right]) === Boolean(b[right]));
}
