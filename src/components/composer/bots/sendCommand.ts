import { getActions, getGlobal } from '../../../global';
import { getMainUsername } from '../../../global/helpers';
import { selectUser } from '../../../global/selectors';
import type { AppBotCommand } from '../../../shared/types';
import { checkSlowMode } from '../../common/helpers/sendPicked';

/** Tells whether it could be sent. In a group the command names its bot, as others may know the same one. */
export function sendCommand(chatId: string, { botId, command }: AppBotCommand, withUsername: boolean) {
  if (!checkSlowMode(chatId)) return false;
  const bot = withUsername ? selectUser(getGlobal(), botId) : undefined;
  const username = bot && getMainUsername(bot);
  getActions().sendBotCommand({ command: username ? `/${command}@${username}` : `/${command}` });
  return true;
}
