/*
 * Renders a button that opens a menu of the bot's commands and sends the chosen one to the chat.
 * The open state is kept here and shared by the button, the menu and the handlers that close it
 * when the mouse leaves. The commands come from the full info of the bot, and nothing is rendered
 * if there are none.
 */
import Vexel, {
  memo,
  useBooleanState,
  useCloseOnMouseLeave,
  useLayoutFlags,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { withGlobal } from '../../../global';
import { selectUserFullInfo } from '../../../global/selectors';
import type { AppBotCommand } from '../../../shared/types';
import Button from '../../ui/Button';
import Icon from '../../ui/Icon';
import Menu from '../../ui/menus/Menu';
import BotCommand from './BotCommand';
import { sendCommand } from './sendCommand';
import './BotCommandMenu.scss';
import './BotCommand.scss';

type OwnProps = {
  chatId: string;
  /** Two menus would cover each other. */
  onOpen: () => void;
};

type StateProps = { botCommands?: AppBotCommand[] };

/**
 * Connects the menu to the button that labels it, so the ID must be unique in the page.
 */
const BUTTON_ID = 'bot-command-button';

/** All that the bot of the chat understands. */
const BotCommandMenu = ({ chatId, onOpen, botCommands }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const { isMobile } = useLayoutFlags();
  const rootRef = usePersistentRef<HTMLDivElement>();
  const [isOpen, open, close] = useBooleanState();
  const [handleMouseEnter, handleMouseLeave, markMouseInside] = useCloseOnMouseLeave(
    isOpen,
    close,
    undefined,
    isMobile,
  );

  // The parent is told before this menu opens, so that it can close another one first. It isn't
  // told about closing.
  const toggle = useStableCallback(() => {
    if (isOpen) {
      close();
      return;
    }
    onOpen();
    markMouseInside();
    open();
  });

  const choose = useStableCallback((botCommand: AppBotCommand) => {
    // The menu stays open if the command wasn't sent, so the choice isn't lost.
    if (sendCommand(chatId, botCommand, false)) close();
  });

  // An empty list is treated like a missing one, so the button never opens an empty menu.
  if (!botCommands?.length) return undefined;
  return (
    <div ref={rootRef} className="BotCommandMenu" onMouseEnter={handleMouseEnter} onMouseLeave={handleMouseLeave}>
      <Button
        id={BUTTON_ID}
        className={isOpen ? 'activated' : undefined}
        round
        color="translucent"
        ariaLabel="Open bot command keyboard"
        hasPopup
        isExpanded={isOpen}
        onClick={toggle}
      >
        <Icon name="bot-commands-filled" />
      </Button>
      <Menu
        containerRef={rootRef}
        isOpen={isOpen}
        positionX={translate.isRtl ? 'right' : 'left'}
        positionY="bottom"
        noCompact
        ariaLabelledBy={BUTTON_ID}
        onClose={close}
      >
        {botCommands.map((botCommand) => (
          <BotCommand key={botCommand.command} botCommand={botCommand} onClick={choose} />
        ))}
      </Menu>
    </div>
  );
};

/**
 * A bot can have commands while its menu button is of another type, such as webApp. The commands
 * are then withheld, and BotWebAppButton takes the place of this menu.
 */
export default memo(
  withGlobal<OwnProps>((global, { chatId }): StateProps => {
    const { menuButton, commands } = selectUserFullInfo(global, chatId)?.botInfo ?? {};
    return { botCommands: menuButton?.type === 'commands' ? commands : undefined };
  })(BotCommandMenu),
);
