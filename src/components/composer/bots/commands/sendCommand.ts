import { getActions, getGlobal } from '../../../../global';
import { getMainUsername } from '../../../../global/helpers';
import { selectUser } from '../../../../global/selectors';
import type { AppBotCommand, AppUser } from '../../../../shared/types';
import { checkSlowMode } from '../../../common/helpers/sendPicked';

/** In a group the command names its bot, as others may know the same one. */
export function formatCommand({ command }: AppBotCommand, namedBot?: AppUser) {
  const username = namedBot && getMainUsername(namedBot);
  return username ? `/${command}@${username}` : `/${command}`;
}

/** Tells whether it could be sent. */
export function sendCommand(chatId: string, botCommand: AppBotCommand, withUsername: boolean) {
  if (!checkSlowMode(chatId)) return false;
  const bot = withUsername ? selectUser(getGlobal(), botCommand.botId) : undefined;
  getActions().sendBotCommand({ command: formatCommand(botCommand, bot) });
  return true;
}
