/*
 * Fetches the full profile of a user and writes it into the global state, with the premium check
 * first and the merge in storeUser second, a step that pushed user updates share.
 */
import { callApi } from '../../app/callApi';
import { getActions, getGlobal, setGlobal } from '../../global';
import { updatePeerStoriesHidden, updateUserEntry, updateUserFullInfoEntry } from '../../global/reducers';
import type { GlobalState } from '../../global/types';
import type { AppUpdateOf, AppUser } from '../../shared/types';
import { takeAnswer } from '../takeAnswer';
import { applyPremiumChange } from './ownPremium';

/** Loads everything that the profile of a user shows. */
export function loadFullUserInfo({ id, accessHash }: AppUser) {
  const request = callApi('fetchFullUser', { id, accessHash }).then((answer) => {
    // Has to run before storeUser, since applyPremiumChange compares the new status with the
    // stored one, which would be equal afterwards.
    if (answer) setGlobal(applyPremiumChange(getGlobal(), getActions(), answer.user));
    return answer;
  });
  return takeAnswer(request, (global, answer) => storeUser(global, { id, ...answer }));
}

export function storeUser(
  global: GlobalState,
  { id, user, fullInfo }: Pick<AppUpdateOf<'updateUser'>, 'id' | 'user' | 'fullInfo'>,
) {
  // In records with `isMin`, or without the field, the value is unknown.
  const areStoriesKnown = !user.isMin && 'areStoriesHidden' in user;
  // An update with only a phone number keeps the peer's place among the active or archived
  // stories.
  const withStories = areStoriesKnown ? updatePeerStoriesHidden(global, id, Boolean(user.areStoriesHidden)) : global;
  const withUser = updateUserEntry(withStories, id, user);
  return fullInfo ? updateUserFullInfoEntry(withUser, id, fullInfo) : withUser;
}
