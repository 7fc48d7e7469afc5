import Vexel, { memo, type SignalSetter, useDeferredEffect, useStableCallback } from '../../../framework';
import { withGlobal } from '../../../global';
import { selectChatFullInfo, selectTabRecord, selectUserFullInfo } from '../../../global/selectors';
import type { TabState } from '../../../global/types';
import { isUserId } from '../../../shared/peerIds';
import type { AppBotCommand } from '../../../shared/types';
import type { ForcedPlaceholder } from '../MessageInput';
import type { WatchedInput } from '../suggestions/types';
import BotCommandTooltip from './commands/BotCommandTooltip';
import { sendCommand } from './commands/sendCommand';
import { useBotCommands } from './commands/useBotCommands';
import InlineBotTooltip from './inline/InlineBotTooltip';
import type { InlineResultProps } from './inline/InlineResult';
import { useInlineBotQuery } from './inline/useInlineBotQuery';

export type BotSuggestionsProps = WatchedInput & {
  chatId: string;
  isSavedMessages: boolean;
  canSendGifs: boolean;
  /** The user may not know what the text does, since it comes from a link, another program or a former visit. */
  isTextUntouched: () => boolean;
  /** Sets the hint of an inline bot, which is shown if the text only consists of the bot's name. */
  setHelp: SignalSetter<ForcedPlaceholder | undefined>;
  onSelectResult: InlineResultProps['onSelect'];
  /** Called when a command was sent. The text of the input was only needed to find it. */
  onCommandSent: () => void;
};

type StateProps = { botCommands?: AppBotCommand[]; inlineBots: TabState['inlineBots']['byUsername'] };

/** Suggests commands of bots, and shows the results of inline bots for the typed text. */
const BotSuggestions = ({
  chatId,
  isSavedMessages,
  canSendGifs,
  isTextUntouched,
  setHelp,
  onSelectResult,
  onCommandSent,
  botCommands,
  inlineBots,
  ...input
}: BotSuggestionsProps & StateProps) => {
  const { foundCommands, isStillMeant, closeCommands } = useBotCommands(input, botCommands);
  const { help, helpPrefix, closeTooltip, ...inline } = useInlineBotQuery({
    ...input,
    chatId,
    inlineBots,
    isTextUntouched,
  });

  useDeferredEffect(() => {
    setHelp(help ? { typed: helpPrefix, text: help } : undefined);
    return () => setHelp(undefined);
  }, [help, helpPrefix]);

  const isGroup = !isUserId(chatId);
  const chooseCommand = useStableCallback((botCommand: AppBotCommand) => {
    if (sendCommand(chatId, botCommand, isGroup)) onCommandSent();
  });

  return (
    <>
      <BotCommandTooltip
        isOpen={foundCommands.length > 0}
        withUsername={isGroup}
        botCommands={foundCommands}
        isStillMeant={isStillMeant}
        onSelect={chooseCommand}
        onClose={closeCommands}
      />
      <InlineBotTooltip
        {...inline}
        isSavedMessages={isSavedMessages}
        canSendGifs={canSendGifs}
        onSelectResult={onSelectResult}
        onClose={closeTooltip}
      />
    </>
  );
};

export default memo(
  withGlobal<BotSuggestionsProps>(
    (global, { chatId }): StateProps => ({
      botCommands: isUserId(chatId)
        ? selectUserFullInfo(global, chatId)?.botInfo?.commands
        : selectChatFullInfo(global, chatId)?.botCommands,
      inlineBots: selectTabRecord(global).inlineBots.byUsername,
    }),
  )(BotSuggestions),
);
