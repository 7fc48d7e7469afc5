import { filterUsersByName, isUserBot, sortChatIds } from '../../../global/helpers';
import type { GlobalState } from '../../../global/types';
import type { AppUser } from '../../../shared/types';

type Search = {
  /** Undefined while the contacts are loading. */
  contactIds?: string[];
  query?: string;
  /** The people that the server has found for the query. */
  foundIds: readonly string[];
  /** Bots can only be added to a channel as admins, so they are left out. */
  isForChannel?: boolean;
  /** These people are listed first. */
  chosenIds?: readonly string[];
};

/** Returns contacts and other people who can be added to a group or channel. */
export function findPeopleToInvite(
  { users, chats, currentUserId }: GlobalState,
  { contactIds, query, foundIds, isForChannel, chosenIds }: Search,
) {
  if (!contactIds) return undefined;

  const canBeInvited = (user?: AppUser) =>
    !user || !isUserBot(user) || (!isForChannel && Boolean(user.canBeInvitedToGroup));
  const ids = new Set([...filterUsersByName(contactIds, users.byId, query), ...foundIds]);
  const invitableIds = [...ids].filter((id) => id !== currentUserId && canBeInvited(users.byId[id]));
  return sortChatIds(invitableIds, chats.byId, false, chosenIds);
}
