/*
 * Shows the button rows of a bot's keyboard message in a BotMenu and dispatches each accepted
 * press together with the ID of that message. The message is selected for the chat and thread, and
 * without one nothing is rendered.
 */
import Vexel, { memo, useBooleanState, useStableCallback } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectBotKeyboardMessage } from '../../../global/selectors';
import type { AppKeyboardButton, AppMessage } from '../../../shared/types';
import { renderText } from '../../common/helpers/renderText';
import { checkSlowMode } from '../../common/helpers/sendPicked';
import Button from '../../ui/Button';
import BotMenu from './BotMenu';
import './BotKeyboard.scss';

type OwnProps = { chatId: string; threadId: number };
type StateProps = { message?: AppMessage };

/** The keyboard with the buttons that a bot offers. */
const BotKeyboard = ({ chatId, message }: OwnProps & StateProps) => {
  const [isOpen, open, close] = useBooleanState();

  // Only command buttons are subject to slow mode. If the check fails, nothing is dispatched and
  // the keyboard stays open for another try.
  const press = useStableCallback((button: AppKeyboardButton) => {
    if (button.type === 'command' && !checkSlowMode(chatId)) return;
    // The message can't be missing here, since the buttons that call press are rendered only when
    // there is one.
    getActions().clickBotInlineButton({ messageId: message!.id, button });
    // Other keyboards stay open, so that several buttons can be pressed in a row.
    if (message!.isKeyboardSingleUse) close();
  });

  if (!message) return undefined;
  return (
    <BotMenu
      id="bot-keyboard-button"
      className="BotKeyboard"
      icon="bot-command"
      isOpen={isOpen}
      isAtEnd
      onOpen={open}
      onClose={close}
    >
      {message.keyboardButtons!.map((row, index) => (
        <div key={index} className="keyboard-row">
          {row.map((button, column) => (
            <Button
              key={column}
              color="gray"
              size="smaller"
              disabled={button.type === 'unsupported'}
              onClick={() => press(button)}
            >
              {renderText(button.text)}
            </Button>
          ))}
        </div>
      ))}
    </BotMenu>
  );
};

export default memo(
  withGlobal<OwnProps>(
    (global, { chatId, threadId }): StateProps => ({ message: selectBotKeyboardMessage(global, chatId, threadId) }),
  )(BotKeyboard),
);
