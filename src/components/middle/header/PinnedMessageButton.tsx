/*
 * Offers a bot's inline button in the header, next to the pinned message it belongs to. The
 * selector flattens the rows of buttons below the message and passes one on only if there is
 * exactly one in total. Without it, the component renders nothing. A press goes to the same action
 * with the message's ID and the button itself.
 */
import Vexel, { memo, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { selectChatMessage } from '../../../global/selectors';
import type { AppKeyboardButton } from '../../../shared/types';
import { renderText } from '../../common/helpers/renderText';
import Button from '../../ui/Button';
import { getInlineButtonText } from '../message/buttons/inlineButtonText';

type OwnProps = { chatId: string; messageId: number };
type StateProps = { button?: AppKeyboardButton };

/** The single button that a bot has put below the pinned message. It can be pressed without opening the message. */
const PinnedMessageButton = ({ messageId, button }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  if (!button) return undefined;
  return (
    <Button
      className="pinned-message-button"
      size="tiny"
      fluid
      pill
      noFastClick
      disabled={button.type === 'unsupported'}
      onClick={() => getActions().clickBotInlineButton({ messageId, button })}
    >
      <span>{renderText(getInlineButtonText(translate, button))}</span>
    </Button>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { chatId, messageId }): StateProps => {
    // Rows don't matter here, only the total: [[a], [b]] has two buttons and gives none, [[a]]
    // gives a. A message that isn't loaded or has no buttons gives undefined.
    const buttons = selectChatMessage(global, chatId, messageId)?.inlineButtons?.flat();
    return { button: buttons?.length === 1 ? buttons[0] : undefined };
  })(PinnedMessageButton),
);
