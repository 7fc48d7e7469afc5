import type { AppChatMember } from '../../../shared/types';

/** Returns the title of an owner or admin in a group. */
export function getRankLabel(
  translate: (key: string) => string,
  { customTitle, isOwner }: Pick<AppChatMember, 'customTitle' | 'isOwner'>,
) {
  return customTitle || translate(isOwner ? 'GroupInfo.LabelOwner' : 'GroupInfo.LabelAdmin');
}
