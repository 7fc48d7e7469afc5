/*
 * Finds people for an at sign and a name before the caret, and inserts the chosen one as a
 * mention. The same search for the query runs twice: when the list is created, and again when a
 * person is chosen, because the text may have changed in between. What toMention can't turn into
 * text is kept out of the list.
 */
import { type Signal, useMemo, useStableCallback } from '../../../framework';
import { getGlobal } from '../../../global';
import { filterUsersByName, getMainUsername, getUserFirstOrLastName } from '../../../global/helpers';
import { dedupe } from '../../../shared/collections';
import { ApiMessageEntityTypes } from '../../../shared/constants';
import type { AppChatMember, AppFormattedText, AppUser } from '../../../shared/types';
import { readTextBeforeCaret } from '../input/readInputText';
import { replaceBeforeCaret } from '../input/replaceBeforeCaret';
import { findMentionQuery } from './triggers';
import type { WatchedInput } from './types';
import { useTypedQuery } from './useTypedQuery';

type Options = WatchedInput & {
  getSelectedRange: Signal<Range | undefined>;
  groupChatMembers?: readonly AppChatMember[];
  topInlineBotIds?: readonly string[];
  currentUserId?: string;
};

const NO_USERS: AppUser[] = [];

/**
 * Suggests members of the group for an at sign and a name. At the beginning of the input, it also suggests inline bots.
 */
export function useMentionAutocomplete({ isEnabled, inputRef, getHtml, ...options }: Options) {
  const { getSelectedRange, groupChatMembers, topInlineBotIds, currentUserId } = options;

  const find = useStableCallback(() => {
    // The check for an at sign avoids reading the input when there can't be a mention.
    const text = getHtml().includes('@') && readTextBeforeCaret(inputRef.current);
    return text ? findMentionQuery(text) : undefined;
  });
  // The query depends on the caret, so it's also looked up when the selection changes.
  const [query, closeMentionTooltip] = useTypedQuery(find, isEnabled, getHtml, getSelectedRange);

  const mentionFilteredUsers = useMemo(() => {
    if (query === undefined) return NO_USERS;
    // Inline bots are offered if the input begins with an at sign. After other text, the list has
    // members of the group alone.
    const botIds = getHtml().startsWith('@') ? topInlineBotIds : undefined;
    const memberIds = groupChatMembers?.map(({ userId }) => userId).filter((userId) => userId !== currentUserId);
    const { byId } = getGlobal().users;
    const ids = filterUsersByName(dedupe([...(botIds ?? []), ...(memberIds ?? [])]), byId, query.slice(1));
    return ids.flatMap((id) => {
      const user = byId[id] as AppUser | undefined;
      // Ids without a loaded user and users without any name are skipped, since choosing them
      // couldn't insert anything.
      return user && toMention(user) ? user : [];
    });
  }, [query, groupChatMembers, topInlineBotIds, currentUserId]);

  /** Returns false if the typed text no longer matches the chosen person. */
  const insertMention = useStableCallback((user: AppUser) => {
    const input = inputRef.current;
    const typed = find();
    const mention = toMention(user);
    if (!input || !typed || !mention) return false;
    if (!filterUsersByName([user.id], getGlobal().users.byId, typed.slice(1)).length) return false;

    replaceBeforeCaret(input, typed, mention);
    closeMentionTooltip();
    return true;
  });

  return {
    isMentionTooltipOpen: mentionFilteredUsers.length > 0,
    closeMentionTooltip,
    insertMention,
    mentionFilteredUsers,
  };
}

/**
 * Returns the text of a mention, or undefined for a deleted account. People without a username are mentioned by their
 * id.
 */
function toMention(user: AppUser): AppFormattedText | undefined {
  const username = getMainUsername(user);
  // The space ends the mention: it doesn't match the pattern for names, so the list doesn't open
  // again for the inserted text.
  if (username) return { text: `@${username}\u00A0` };

  const name = getUserFirstOrLastName(user);
  if (!name) return undefined;
  // The entity covers the name without the space after it. For "Ada", its length is 3, while the
  // text has 4 characters.
  const entity = { type: ApiMessageEntityTypes.MentionName, offset: 0, length: name.length, userId: user.id } as const;
  return { text: `${name}\u00A0`, entities: [entity] };
}
