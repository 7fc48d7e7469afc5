/*
 * Renders the commands it is given as a tooltip and lets the user pick one by key or by click. The
 * keyboard hook supplies the selected index, and that one number drives the highlighted row, the
 * scrolling and the spoken suggestions, so they agree with each other. A choice by key passes
 * through a check against the current text, whereas a click on a row calls `onSelect` directly.
 */
import Vexel, { memo, usePersistentRef, useStableCallback, useTranslateFunction } from '../../../../framework';
import type { AppBotCommand } from '../../../../shared/types';
import { freezeWhenClosed } from '../../../ui/helpers/freezeWhenClosed';
import ComposerTooltip from '../../tooltips/ComposerTooltip';
import { useKeyboardNavigation } from '../../tooltips/useKeyboardNavigation';
import { useSelectionInView } from '../../tooltips/useSelectionInView';
import { useSpokenSuggestions } from '../../tooltips/useSpokenSuggestions';
import BotCommand from './BotCommand';
import './BotCommand.scss';

type OwnProps = {
  isOpen: boolean;
  withUsername: boolean;
  botCommands: AppBotCommand[];
  /** Returns false if the user has changed the text in the meantime. */
  isStillMeant: (botCommand: AppBotCommand) => boolean;
  onSelect: (botCommand: AppBotCommand) => void;
  onClose: () => void;
};

/** Suggests the commands that begin with the typed text. */
const BotCommandTooltip = ({ isOpen, withUsername, botCommands, isStillMeant, onSelect, onClose }: OwnProps) => {
  const translate = useTranslateFunction();
  const listRef = usePersistentRef<HTMLDivElement>();

  // The rows can lag behind the input. If the user has typed on and the command no longer fits,
  // `onSelect` isn't called, and false reports that nothing was chosen.
  const choose = useStableCallback((botCommand: AppBotCommand) => {
    if (!isStillMeant(botCommand)) return false;
    onSelect(botCommand);
    return true;
  });
  const selectedIndex = useKeyboardNavigation({ isActive: isOpen, items: botCommands, onSelect: choose, onClose });
  // The selector has to match the class of the rendered rows, since the hook gets only the list
  // element and an index.
  useSelectionInView(listRef, '.ListItem', selectedIndex);
  useSpokenSuggestions({
    isOpen,
    count: botCommands.length,
    hint: translate('Enter sends the selected one.'),
    listRef,
    selectedIndex,
  });

  return (
    <ComposerTooltip
      ref={listRef}
      className="BotCommandTooltip"
      isOpen={isOpen}
      ariaLabel={translate('Commands')}
      hasOptions
    >
      {botCommands.map((botCommand, index) => (
        <BotCommand
          key={`${botCommand.botId}_${botCommand.command}`}
          botCommand={botCommand}
          withAvatar
          withUsername={withUsername}
          focus={selectedIndex === index}
          onClick={onSelect}
        />
      ))}
    </ComposerTooltip>
  );
};

export default memo(freezeWhenClosed(BotCommandTooltip));
