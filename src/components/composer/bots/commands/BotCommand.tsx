/*
 * Renders a command of a bot as a list item with its description. The command carries only the ID
 * of its bot, so the bot itself is looked up in the global state. A click hands the whole command
 * back to the parent, which decides how to send it.
 */
import Vexel, { memo, useStableCallback } from '../../../../framework';
import { withGlobal } from '../../../../global';
import { selectUser } from '../../../../global/selectors';
import { joinClassNames } from '../../../../shared/classNames';
import type { AppBotCommand, AppUser } from '../../../../shared/types';
import Avatar from '../../../common/avatar/Avatar';
import { renderText } from '../../../common/helpers/renderText';
import ListItem from '../../../ui/lists/ListItem';
import { formatCommand } from './sendCommand';

/**
 * The name of the bot is added to the command only with withUsername, which helps where several
 * bots offer the same command. The avatar is independent of that.
 */
type OwnProps = {
  botCommand: AppBotCommand;
  withAvatar?: boolean;
  withUsername?: boolean;
  focus?: boolean;
  onClick: (botCommand: AppBotCommand) => void;
};

type StateProps = { bot?: AppUser };

const BotCommand = ({ botCommand, withAvatar, withUsername, focus, bot, onClick }: OwnProps & StateProps) => {
  const choose = useStableCallback(() => onClick(botCommand));

  return (
    <ListItem
      className={joinClassNames('BotCommand chat-item-clickable scroll-item', withAvatar && 'with-avatar')}
      leftElement={withAvatar && <Avatar size="small" peer={bot} />}
      multiline
      focus={focus}
      onClick={choose}
    >
      <span className="title">{formatCommand(botCommand, withUsername ? bot : undefined)}</span>
      <span className="subtitle">{renderText(botCommand.description)}</span>
    </ListItem>
  );
};

export default memo(
  withGlobal<OwnProps>((global, { botCommand: { botId } }): StateProps => ({ bot: selectUser(global, botId) }))(
    BotCommand,
  ),
);
