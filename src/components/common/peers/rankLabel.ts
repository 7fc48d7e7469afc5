import type { AppChatMember } from '../../../shared/types';

/** What a group calls somebody who leads it. */
export function getRankLabel(
  translate: (key: string) => string,
  { customTitle, isOwner }: Pick<AppChatMember, 'customTitle' | 'isOwner'>,
) {
  return customTitle || translate(isOwner ? 'GroupInfo.LabelOwner' : 'GroupInfo.LabelAdmin');
}
