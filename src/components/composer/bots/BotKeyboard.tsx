import Vexel, {
  memo,
  useBooleanState,
  useCloseOnMouseLeave,
  usePersistentRef,
  useStableCallback,
  useTranslateFunction,
} from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { isBotButtonUsable } from '../../../global/helpers';
import { selectBotKeyboardMessage } from '../../../global/selectors';
import type { AppKeyboardButton, AppMessage } from '../../../shared/types';
import { renderText } from '../../common/helpers/renderText';
import { checkSlowMode } from '../../common/helpers/sendPicked';
import Button from '../../ui/Button';
import Icon from '../../ui/Icon';
import Menu from '../../ui/menus/Menu';
import './BotKeyboard.scss';

type OwnProps = { chatId: string; threadId: number };
type StateProps = { message?: AppMessage };

const BUTTON_ID = 'bot-keyboard-button';

/** The keys that a bot offers in place of the user's own. */
const BotKeyboard = ({ chatId, message }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const rootRef = usePersistentRef<HTMLDivElement>();
  const [isOpen, open, close] = useBooleanState();
  const [handleMouseEnter, handleMouseLeave, markMouseInside] = useCloseOnMouseLeave(isOpen, close);

  const toggle = useStableCallback(() => {
    if (isOpen) {
      close();
      return;
    }
    markMouseInside();
    open();
  });

  const press = useStableCallback((button: AppKeyboardButton) => {
    if (button.type === 'command' && !checkSlowMode(chatId)) return;
    getActions().clickBotInlineButton({ messageId: message!.id, button });
    if (message!.isKeyboardSingleUse) close();
  });

  if (!message) return undefined;
  return (
    <div ref={rootRef} className="BotKeyboard" onMouseEnter={handleMouseEnter} onMouseLeave={handleMouseLeave}>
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
        <Icon name="bot-command" />
      </Button>
      <Menu
        containerRef={rootRef}
        isOpen={isOpen}
        positionX={translate.isRtl ? 'left' : 'right'}
        positionY="bottom"
        noCompact
        ariaLabelledBy={BUTTON_ID}
        onClose={close}
      >
        {message.keyboardButtons!.map((row, index) => (
          <div key={index} className="keyboard-row">
            {row.map((button, column) => (
              <Button
                key={column}
                color="gray"
                size="smaller"
                disabled={!isBotButtonUsable(button)}
                onClick={() => press(button)}
              >
                {renderText(button.text)}
              </Button>
            ))}
          </div>
        ))}
      </Menu>
    </div>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { chatId, threadId }): StateProps => {
    return { message: selectBotKeyboardMessage(global, chatId, threadId) };
  })(BotKeyboard),
);
