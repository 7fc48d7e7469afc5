import { filterUsersByName, isUserBot, sortChatIds, sortUserIds } from '../../../global/helpers';
import type { GlobalState } from '../../../global/types';
import { dedupe } from '../../../shared/collections';
import type { AppChatMember, AppUser } from '../../../shared/types';

type Wanted = {
  members: AppChatMember[];
  /** Admins, who are left out of the result. */
  admins?: Record<string, AppChatMember>;
  isChannel: boolean;
  /** If set, the result contains people who match the query, even if they aren't members. */
  search?: { query: string; contactIds?: string[]; foundIds: (string[] | undefined)[] };
};

/** People with whom the user has chatted most recently come first, then those who were online most recently. */
export function listMembers({ users, chats }: GlobalState, { members, admins, isChannel, search }: Wanted) {
  const ids = search
    ? dedupe([
        ...filterUsersByName(search.contactIds ?? [], users.byId, search.query),
        ...search.foundIds.flatMap((found) => found ?? []),
      ])
    : sortUserIds(
        members.map(({ userId }) => userId),
        users.byId,
        users.statusesById,
      );

  const canBeIn = (user?: AppUser) => !user || isChannel || !isUserBot(user) || user.canBeInvitedToGroup;
  const shownIds = ids.filter((id) => canBeIn(users.byId[id]) && !(admins && id in admins));
  return sortChatIds(shownIds, chats.byId, true);
}
