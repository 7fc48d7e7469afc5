/*
 * Turns the permissions and the reactions of a chat into short texts. Both functions work on their
 * arguments alone and have a fixed answer for settings that are missing.
 */
import type { TranslateFunction } from '../../../shared/translateFunction';
import type { AppAvailableReaction, AppChatBannedRights, AppChatReactions } from '../../../shared/types';

const COUNTED_RIGHTS = [
  'sendMessages',
  'embedLinks',
  'sendPolls',
  'changeInfo',
  'inviteUsers',
  'pinMessages',
  'manageTopics',
  'sendPhotos',
  'sendVideos',
  'sendRoundvideos',
  'sendVoices',
  'sendAudios',
  'sendDocs',
] as const satisfies (keyof AppChatBannedRights)[];

/** Returns a text like "5/13" for the number of permissions that members have. Stickers and GIFs count as one. */
export function countPermissions(bannedRights: AppChatBannedRights | undefined, isForum: boolean) {
  // Topics count only in a forum. The list has 13 rights, so a plain group has 12 + 1 = 13 places
  // and a forum 13 + 1 = 14; the extra one is for stickers and GIFs.
  const rights = COUNTED_RIGHTS.filter((right) => isForum || right !== 'manageTopics');
  const total = rights.length + 1;
  if (!bannedRights) return `0/${total}`;

  const areStickersAllowed = !bannedRights.sendStickers && !bannedRights.sendGifs;
  const allowedCount = rights.filter((right) => !bannedRights[right]).length + Number(areStickersAllowed);
  return `${allowedCount}/${total}`;
}

export function describeReactions(
  translate: TranslateFunction,
  enabledReactions: AppChatReactions | undefined,
  availableReactions: AppAvailableReaction[] = [],
) {
  if (!enabledReactions) return translate('ReactionsOff');
  if (enabledReactions.type === 'all') return translate('ReactionsAll');

  const allowedCount = enabledReactions.allowed.length;
  // Inactive reactions are left out of the total. If the list is empty or missing, the number of
  // allowed ones stands alone, as in "2" instead of "2 / 0".
  const totalCount = availableReactions.filter(({ isInactive }) => !isInactive).length;
  return totalCount ? `${allowedCount} / ${totalCount}` : String(allowedCount);
}
