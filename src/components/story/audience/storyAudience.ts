import { getSenderTitle, getUserFullName } from '../../../global/helpers';
import { dropFalsy } from '../../../shared/collections';
import type { TranslateFunction } from '../../../shared/translateFunction';
import type { AppFullStory, AppPrivacyRules, AppPrivacyVisibility, AppUser, IconName } from '../../../shared/types';

/** The form with the options, and the lists in which people are selected for an option. */
export enum PrivacyScreen {
  privacy,
  allowList,
  closeFriends,
  denyList,
}

export type StoryVisibility = Exclude<AppPrivacyVisibility, 'nonContacts'>;

type AudienceOption = {
  visibility: StoryVisibility;
  langKey: string;
  icon: IconName;
  colors: [from: string, to: string];
  screen: PrivacyScreen;
};

export const STORY_PRIVACY_OPTIONS: AudienceOption[] = [
  {
    visibility: 'everybody',
    langKey: 'StoryPrivacyOptionEveryone',
    icon: 'channel-filled',
    colors: ['#50ABFF', '#007AFF'],
    screen: PrivacyScreen.denyList,
  },
  {
    visibility: 'contacts',
    langKey: 'StoryPrivacyOptionContacts',
    icon: 'user-filled',
    colors: ['#C36EFF', '#8B60FA'],
    screen: PrivacyScreen.denyList,
  },
  {
    visibility: 'closeFriends',
    langKey: 'StoryPrivacyOptionCloseFriends',
    icon: 'favorite-filled',
    colors: ['#88D93A', '#30B73B'],
    screen: PrivacyScreen.closeFriends,
  },
  {
    visibility: 'nobody',
    langKey: 'StoryPrivacyOptionSelectedContacts',
    icon: 'group-filled',
    colors: ['#FFB743', '#F69A36'],
    screen: PrivacyScreen.allowList,
  },
];

export function getAudienceColors([from, to]: AudienceOption['colors']) {
  return `--color-from: ${from}; --color-to: ${to}`;
}

/**
 * Returns the changed rules. If the server sends a list of selected people, it doesn't say
 * that all others are excluded (`isUnspecified`). A choice by the user is always complete.
 */
export function chooseAudience(privacy: AppPrivacyRules, changes: Partial<AppPrivacyRules>): AppPrivacyRules {
  return { ...privacy, ...changes, isUnspecified: undefined };
}

/** Removes people who were selected for other options. Otherwise they could still see the story. */
export function keepShownExceptions(privacy: AppPrivacyRules): AppPrivacyRules {
  const { visibility } = privacy;
  return {
    ...privacy,
    ...(visibility !== 'nobody' && { allowUserIds: [], allowChatIds: [] }),
    ...(visibility !== 'everybody' && visibility !== 'contacts' && { blockUserIds: [], blockChatIds: [] }),
  };
}

/** Returns the text below an option that names the affected people. A click on it opens their list. */
export function describeExceptions(
  translate: TranslateFunction,
  { visibility }: AudienceOption,
  privacy: AppPrivacyRules,
  closeFriendIds: readonly string[],
  usersById: Record<string, AppUser>,
) {
  const readUsers = (ids: readonly string[]) => dropFalsy(ids.map((id) => usersById[id]));

  if (visibility === 'closeFriends') {
    if (!closeFriendIds.length) return translate('StoryPrivacyOptionCloseFriendsDetail');
    const [friend] = readUsers(closeFriendIds);
    if (closeFriendIds.length === 1) return getSenderTitle(translate, friend) ?? '';
    return translate('StoryPrivacyOptionPeople', closeFriendIds.length, 'i');
  }
  if (visibility === 'nobody') {
    const { allowUserIds } = privacy;
    if (!allowUserIds.length) return translate('StoryPrivacyOptionSelectedContactsDetail');
    if (allowUserIds.length > 1) return translate('StoryPrivacyOptionPeople', allowUserIds.length, 'i');
    return getUserFullName(readUsers(allowUserIds)[0]) ?? '';
  }

  const excludedIds = privacy.visibility === visibility ? privacy.blockUserIds : [];
  if (!excludedIds.length) return translate('StoryPrivacyOptionContactsDetail');
  if (excludedIds.length > 1) return translate('StoryPrivacyOptionExcludePeople', excludedIds.length, 'i');
  return translate('StoryPrivacyOptionExcludePerson', getUserFullName(readUsers(excludedIds)[0]));
}

/** Returns the time for which the story is visible, in whole hours. */
export function getStoryLifetime({ date, expireDate }: Pick<AppFullStory, 'date' | 'expireDate'>) {
  return Math.round((expireDate - date) / 3600);
}
