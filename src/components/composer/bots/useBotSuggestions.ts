/*
 * Gathers what the bot suggestions need from the composer into one memoized object, and pairs it
 * with a signal through which they hand back an inline bot's hint.
 */
import { useMemo, useSignalRef, useStableCallback } from '../../../framework';
import type { ComposerState } from '../composerState';
import type { ForcedPlaceholder } from '../MessageInput';
import type { BotSuggestionsProps } from './BotSuggestions';

type Options = {
  state: ComposerState;
  isTextUntouched: () => boolean;
  sendInlineResult: BotSuggestionsProps['onSelectResult'];
  startAnew: (isTextSent: boolean) => void;
};

/** Returns the signal with the hint of an inline bot, and the props for `BotSuggestions`. */
export function useBotSuggestions({ state, isTextUntouched, sendInlineResult, startAnew }: Options) {
  const { isChatWithSelf, canSendGifs } = state;
  const [getHelp, setHelp] = useSignalRef<ForcedPlaceholder | undefined>(undefined);
  const onCommandSent = useStableCallback(() => startAnew(false));

  // The object is only rebuilt when one of the two flags changes. The callbacks aren't
  // dependencies, so they must stay valid from one render to the next.
  const bots = useMemo(
    () => ({
      isSavedMessages: isChatWithSelf,
      canSendGifs,
      isTextUntouched,
      setHelp,
      onSelectResult: sendInlineResult,
      onCommandSent,
    }),
    [isChatWithSelf, canSendGifs],
  );
  return [getHelp, bots] as const;
}
