import { filterUsersByName, isUserBot, sortChatIds } from '../../../global/helpers';
import type { GlobalState } from '../../../global/types';
import type { AppUser } from '../../../shared/types';

type Search = {
  /** Missing until they are known. */
  contactIds?: string[];
  query?: string;
  /** Whom the server knows by these words. */
  foundIds: readonly string[];
  /** There bots come only as administrators. */
  isForChannel?: boolean;
  /** They stand before the others. */
  chosenIds?: readonly string[];
};

/** Contacts and others who can be added to a group or a channel. */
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
