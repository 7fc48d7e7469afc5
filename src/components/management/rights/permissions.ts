import type { BannedRight } from '../../../global/helpers';
import type { AppChatBannedRights } from '../../../shared/types';

/** Each allows more than one kind of message; together they are "media". */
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

/** What stands in the list below "media". GIFs go with the stickers. */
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

/** Only forums have topics. */
export const TOPIC_PERMISSION: Permission = { right: 'manageTopics', label: 'CreateTopicsPermission' };

/** What is said of somebody who may do less than others. */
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

/** Allows what was forbidden, or the other way round, with all that depends on it. Until when it holds stays the same. */
export function togglePermission(banned: AppChatBannedRights, right: BannedRight): AppChatBannedRights {
  const result = { ...banned };
  const isBanned = !banned[right];
  ban(right, isBanned);
  if (right === 'sendStickers') ban('sendGifs', isBanned);
  if (right === 'sendMedia') for (const mediaRight of MEDIA_RIGHTS) ban(mediaRight, isBanned);

  // A link needs text around it.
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

/** What somebody may not do although others may, as keys of the language pack. */
export function getRestrictionLabels(banned: AppChatBannedRights = {}, bannedForAll: AppChatBannedRights = {}) {
  const rights = Object.keys(banned) as BannedRight[];
  return rights.flatMap((right) => (banned[right] && !bannedForAll[right] && RESTRICTION_LABELS[right]) || []);
}
