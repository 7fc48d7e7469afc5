import type { BannedRight } from '../../../global/helpers';
import type { AppChatBannedRights } from '../../../shared/types';

/** The rights that the permission "media" consists of. */
const MEDIA_RIGHTS = [
  'embedLinks',
  'sendPolls',
  'sendPhotos',
  'sendVideos',
  'sendRoundvideos',
  'sendVoices',
  'sendAudios',
  'sendDocs',
  'sendStickers',
  'sendGifs',
] as const satisfies BannedRight[];

const MESSAGE_RIGHTS = [...MEDIA_RIGHTS, 'sendPlain'] as const satisfies BannedRight[];

type Permission = { right: BannedRight; label: string };

/**
 * The permissions in the expanded list below "media". GIFs have
 * no entry of their own, because they follow the stickers.
 */
export const MEDIA_PERMISSIONS: readonly Permission[] = [
  { right: 'sendPhotos', label: 'UserRestrictionsSendPhotos' },
  { right: 'sendVideos', label: 'UserRestrictionsSendVideos' },
  { right: 'sendStickers', label: 'UserRestrictionsSendStickers' },
  { right: 'sendAudios', label: 'UserRestrictionsSendMusic' },
  { right: 'sendDocs', label: 'UserRestrictionsSendFiles' },
  { right: 'sendVoices', label: 'UserRestrictionsSendVoices' },
  { right: 'sendRoundvideos', label: 'UserRestrictionsSendRound' },
  { right: 'embedLinks', label: 'UserRestrictionsEmbedLinks' },
  { right: 'sendPolls', label: 'UserRestrictionsSendPolls' },
];

export const GROUP_PERMISSIONS: readonly Permission[] = [
  { right: 'inviteUsers', label: 'UserRestrictionsInviteUsers' },
  { right: 'pinMessages', label: 'UserRestrictionsPinMessages' },
  { right: 'changeInfo', label: 'UserRestrictionsChangeInfo' },
];

/** Only used in forums, since other groups have no topics. */
export const TOPIC_PERMISSION: Permission = { right: 'manageTopics', label: 'CreateTopicsPermission' };

/** Texts for permissions that a single member doesn't have. */
const RESTRICTION_LABELS: Partial<Record<BannedRight, string>> = {
  sendMessages: 'UserRestrictionsNoSend',
  sendMedia: 'UserRestrictionsNoSendMedia',
  sendStickers: 'UserRestrictionsNoSendStickers',
  embedLinks: 'UserRestrictionsNoEmbedLinks',
  sendPolls: 'UserRestrictionsNoSendPolls',
  changeInfo: 'UserRestrictionsNoChangeInfo',
  inviteUsers: 'UserRestrictionsInviteUsers',
  pinMessages: 'UserRestrictionsPinMessages',
  manageTopics: 'GroupPermission.NoManageTopics',
  sendPlain: 'UserRestrictionsNoSendText',
  sendDocs: 'UserRestrictionsNoSendDocs',
  sendRoundvideos: 'UserRestrictionsNoSendRound',
  sendVoices: 'UserRestrictionsNoSendVoice',
  sendAudios: 'UserRestrictionsNoSendMusic',
  sendVideos: 'UserRestrictionsNoSendVideos',
  sendPhotos: 'UserRestrictionsNoSendPhotos',
};

/** Switches a permission and those that depend on it. `untilDate` doesn't change. */
export function togglePermission(banned: AppChatBannedRights, right: BannedRight): AppChatBannedRights {
  const result = { ...banned };
  const isBanned = !banned[right];
  ban(right, isBanned);
  if (right === 'sendStickers') ban('sendGifs', isBanned);
  if (right === 'sendMedia') for (const mediaRight of MEDIA_RIGHTS) ban(mediaRight, isBanned);

  // Links can only be sent as a part of text messages.
  if (result.sendPlain && !result.embedLinks) {
    if (right === 'embedLinks') ban('sendPlain', false);
    else ban('embedLinks', true);
  }

  if (right !== 'sendMedia') ban('sendMedia', isEachBanned(MEDIA_RIGHTS));
  ban('sendMessages', isEachBanned(MESSAGE_RIGHTS));
  return result;

  function ban(changed: BannedRight, shouldBan: boolean) {
    if (shouldBan) result[changed] = true;
    else delete result[changed];
  }

  function isEachBanned(rights: readonly BannedRight[]) {
    return rights.every((one) => result[one]);
  }
}

export function isPermitted(banned: AppChatBannedRights | undefined, right: BannedRight) {
  return !banned?.[right] && !(right === 'sendStickers' && banned?.sendGifs);
}

export function areRightsEqual(a: AppChatBannedRights = {}, b: AppChatBannedRights = {}) {
  const rights = Object.keys({ ...a, ...b, untilDate: undefined }) as (keyof AppChatBannedRights)[];
  return rights.every((right) => right === 'untilDate' || Boolean(a[right]) === Boolean(b[right]));
}

/** Returns the language keys of the permissions that others have, but this member doesn't. */
export function getRestrictionLabels(banned: AppChatBannedRights = {}, bannedForAll: AppChatBannedRights = {}) {
  const rights = Object.keys(banned) as BannedRight[];
  return rights.flatMap((right) => (banned[right] && !bannedForAll[right] && RESTRICTION_LABELS[right]) || []);
}
