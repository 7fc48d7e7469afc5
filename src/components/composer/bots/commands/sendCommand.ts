import { getActions, getGlobal } from '../../../../global';
import { getMainUsername } from '../../../../global/helpers';
import { selectUser } from '../../../../global/selectors';
import type { AppBotCommand, AppUser } from '../../../../shared/types';
import { checkSlowMode } from '../../../common/helpers/sendPicked';

/** In groups, the command contains the name of its bot, since several bots may have the same command. */
export function formatCommand({ command }: AppBotCommand, namedBot?: AppUser) {
  const username = namedBot && getMainUsername(namedBot);
  return username ? `/${command}@${username}` : `/${command}`;
}

/** Returns whether the command could be sent. */
export function sendCommand(chatId: string, botCommand: AppBotCommand, withUsername: boolean) {
  if (!checkSlowMode(chatId)) return false;
  const bot = withUsername ? selectUser(getGlobal(), botCommand.botId) : undefined;
  getActions().sendBotCommand({ command: formatCommand(botCommand, bot) });
  return true;
}
