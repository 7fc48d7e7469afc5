import Vexel, { memo, useStableCallback, useTranslateFunction } from '../../../framework';
import { getActions, withGlobal } from '../../../global';
import { isChatChannel } from '../../../global/helpers';
import { selectChat } from '../../../global/selectors';
import Button, { type ButtonProps } from '../../ui/Button';
import type { ChatGate } from './chatGate';

type OwnProps = Pick<ButtonProps, 'size' | 'color' | 'pill'> & { chatId: string; gate: ChatGate };

type StateProps = { isChannel?: boolean };

/** Opens the way to writing in a chat. */
const ChatGateButton = ({ chatId, gate, isChannel, ...buttonProps }: OwnProps & StateProps) => {
  const translate = useTranslateFunction();

  const handleClick = useStableCallback(() => {
    const { joinChannel, sendBotCommand, restartBot, unblockUser } = getActions();
    switch (gate) {
      case 'join':
      case 'askToJoin':
        joinChannel({ chatId });
        break;
      case 'startBot':
        sendBotCommand({ command: '/start' });
        break;
      case 'restartBot':
        restartBot({ chatId });
        break;
      case 'unblock':
        unblockUser({ userId: chatId });
    }
  });

  const langKeys: Record<ChatGate, string> = {
    join: isChannel ? 'ProfileJoinChannel' : 'ProfileJoinGroup',
    askToJoin: 'ChannelJoinRequest',
    startBot: 'BotStart',
    restartBot: 'BotRestart',
    unblock: 'Unblock',
  };

  return (
    <Button {...buttonProps} className="join-subscribe-button" fluid onClick={handleClick}>
      {translate(langKeys[gate])}
    </Button>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { chatId }): StateProps => {
    const chat = selectChat(global, chatId);
    return { isChannel: chat && isChatChannel(chat) };
  })(ChatGateButton),
);
