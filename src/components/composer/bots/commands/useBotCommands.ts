/*
 * Turns the text of the input into a list of matching bot commands. `find` reads the input,
 * `useTypedQuery` keeps the typed part, and the filter runs again when that part or the list of
 * commands changes. Before a command is used, `isStillMeant` reads the input afresh.
 */
import { useMemo, useStableCallback } from '../../../../framework';
import type { AppBotCommand } from '../../../../shared/types';
import { readInputText } from '../../input/readInputText';
import type { WatchedInput } from '../../suggestions/types';
import { useTypedQuery } from '../../suggestions/useTypedQuery';
import { parseCommand } from '../triggers';

/**
 * One shared array keeps the same identity between renders, so `useMemo` doesn't run again for a
 * missing list.
 */
const NO_COMMANDS: AppBotCommand[] = [];

/** Finds commands by their first letters, as long as the input contains nothing else. */
export function useBotCommands({ isEnabled, inputRef, getHtml }: WatchedInput, botCommands = NO_COMMANDS) {
  // One final line break is dropped, as `parseCommand` accepts none: "/Sta" with a line break
  // still gives "sta". A lone "/" gives an empty string, which matches every command, while
  // undefined matches none.
  const find = useStableCallback(() =>
    inputRef.current && getHtml().startsWith('/')
      ? parseCommand(readInputText(inputRef.current).replace(/\n$/, ''))
      : undefined,
  );
  const [typed, closeCommands] = useTypedQuery(find, isEnabled && botCommands.length > 0, getHtml);

  const foundCommands = useMemo(
    () => (typed === undefined ? NO_COMMANDS : botCommands.filter(({ command }) => command.startsWith(typed))),
    [typed, botCommands],
  );

  // Compares with the text as it is now, not with `typed`, which may be older.
  const isStillMeant = useStableCallback(({ command }: AppBotCommand) => {
    const current = find();
    return current !== undefined && command.startsWith(current);
  });

  return { foundCommands, isStillMeant, closeCommands };
}
