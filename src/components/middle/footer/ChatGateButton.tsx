/*
 * Joins a gate, the step that stands between the user and writing, to a button: one helper picks
 * the title, another performs the step on click. The channel flag affects the title only.
 */
import Vexel, { memo, useStableCallback, useTranslateFunction } from '../../../framework';
import { withGlobal } from '../../../global';
import { selectIsChannel } from '../../../global/selectors';
import Button, { type ButtonProps } from '../../ui/Button';
import type { ChatGate } from './chatGate';
import { getChatGateTitle, passChatGate } from './chatGateButtons';

/**
 * The look is left to the parent, while the class, the full width and the click handler are fixed
 * here, because they follow the spread props.
 */
type OwnProps = Pick<ButtonProps, 'size' | 'color' | 'pill'> & { chatId: string; gate: ChatGate };

type StateProps = { isChannel?: boolean };

/** The button that lets the user write in a chat, by joining it, starting its bot or unblocking a person. */
const ChatGateButton = ({ chatId, gate, isChannel, ...buttonProps }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();
  const handleClick = useStableCallback(() => passChatGate(gate, chatId));

  return (
    <Button {...buttonProps} className="join-subscribe-button" fluid onClick={handleClick}>
      {getChatGateTitle(translate, gate, isChannel)}
    </Button>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { chatId }): StateProps => ({ isChannel: selectIsChannel(global, chatId) }))(
    ChatGateButton,
  ),
);
