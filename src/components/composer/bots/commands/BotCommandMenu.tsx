/*
 * Fills a BotMenu with the commands of the chat's bot and sends the one that is chosen. BotMenu
 * handles the button and the mouse, while the open state is kept here, so a sent command can close
 * the menu.
 */
import Vexel, { memo, useBooleanState, useStableCallback } from '../../../../framework';
import { withGlobal } from '../../../../global';
import { selectUserFullInfo } from '../../../../global/selectors';
import type { AppBotCommand } from '../../../../shared/types';
import BotMenu from '../BotMenu';
import BotCommand from './BotCommand';
import { sendCommand } from './sendCommand';
import './BotCommandMenu.scss';
import './BotCommand.scss';

type OwnProps = {
  chatId: string;
  /** Closes other menus, which would overlap with this one. */
  onOpen: () => void;
};

type StateProps = { botCommands?: AppBotCommand[] };

const BotCommandMenu = ({ chatId, onOpen, botCommands }: OwnProps & StateProps) => {
  const [isOpen, open, close] = useBooleanState();

  // BotMenu calls this only when it's closed, so onOpen isn't repeated for an open menu.
  const handleOpen = useStableCallback(() => {
    onOpen();
    open();
  });

  const choose = useStableCallback((botCommand: AppBotCommand) => {
    // A command that wasn't sent leaves the menu open. BotSuggestions passes isGroup as the last
    // argument, which is fixed to false here.
    if (sendCommand(chatId, botCommand, false)) close();
  });

  if (!botCommands?.length) return undefined;
  return (
    <BotMenu
      id="bot-command-button"
      className="BotCommandMenu"
      icon="bot-commands-filled"
      isOpen={isOpen}
      onOpen={handleOpen}
      onClose={close}
    >
      {botCommands.map((botCommand) => (
        <BotCommand key={botCommand.command} botCommand={botCommand} onClick={choose} />
      ))}
    </BotMenu>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { chatId }): StateProps => {
    // The full info may not be loaded yet, in which case both values are undefined and the menu is
    // hidden.
    const { menuButton, commands } = selectUserFullInfo(global, chatId)?.botInfo ?? {};
    return { botCommands: menuButton?.type === 'commands' ? commands : undefined };
  })(BotCommandMenu),
);
