import { useDeferredEffect, useMemo, usePersistentRef, useStableCallback } from '../../../../framework';
import { getActions } from '../../../../global';
import type { InlineBotData, TabState } from '../../../../global/types';
import { readInputText } from '../../input/readInputText';
import type { WatchedInput } from '../../suggestions/types';
import { useTypedQuery } from '../../suggestions/useTypedQuery';
import { parseInlineQuery } from '../triggers';

type Options = WatchedInput & {
  chatId: string;
  inlineBots: TabState['inlineBots']['byUsername'];
  isTextUntouched: () => boolean;
};

/** Loads the results of the inline bot whose name is at the beginning of the input. */
export function useInlineBotQuery({ isEnabled, chatId, inputRef, getHtml, inlineBots, isTextUntouched }: Options) {
  const find = useStableCallback(() =>
    // With a query, the bot learns who the user is.
    inputRef.current && getHtml().startsWith('@') && !isTextUntouched()
      ? readInputText(inputRef.current, { withCustomEmoji: true }).replace(/\n$/, '')
      : undefined,
  );
  const [text, closeTooltip] = useTypedQuery(find, isEnabled, getHtml);
  const typed = useMemo(() => (text === undefined ? undefined : parseInlineQuery(text)), [text]);
  const { username = '', query = '' } = typed ?? {};
  const usernameLowered = username.toLowerCase();

  // Remembers the name from the previous run of the effect, which tells a changed query from a
  // changed bot.
  const lastUsernameRef = usePersistentRef('');
  // Going from "gif" to "pic" resets "gif" before "pic" is asked, while a new query for the same
  // bot resets nothing. When the name disappears, all bots are reset once, as the remembered name
  // is then empty.
  useDeferredEffect(() => {
    const lastUsername = lastUsernameRef.current;
    lastUsernameRef.current = usernameLowered;
    if (usernameLowered) {
      if (lastUsername !== usernameLowered) getActions().resetInlineBot({ username: lastUsername });
      getActions().queryInlineBot({ chatId, username: usernameLowered, query });
    } else if (lastUsername) {
      getActions().resetAllInlineBots();
    }
  }, [chatId, query, usernameLowered]);

  const bot: InlineBotData | undefined =
    (usernameLowered && Object.hasOwn(inlineBots, usernameLowered) && inlineBots[usernameLowered]) || undefined;

  const loadMore = useStableCallback(() => {
    if (bot?.canLoadMore && bot.offset) {
      getActions().queryInlineBot({ chatId, username: usernameLowered, query, offset: bot.offset });
    }
  });

  // Demands exactly the text that the results were requested for.
  const isStillMeant = useStableCallback(() => find() === text);
  // Accepts any inline query, even one that differs from `text`.
  const isAsking = useStableCallback(() => Boolean(parseInlineQuery(find() ?? '')));

  return {
    bot,
    isStillMeant,
    isAsking,
    isOpen: Boolean(bot && (bot.results.length || bot.switchPm)),
    help: query ? undefined : bot?.help,
    helpPrefix: `@${username} `,
    closeTooltip,
    loadMore,
  };
}
