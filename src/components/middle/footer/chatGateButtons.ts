/*
 * Gives each gate the title of its button and the action that a press on it starts.
 */
import { getActions } from '../../../global';
import type { TranslateFunction } from '../../../shared/translateFunction';
import type { ChatGate } from './chatGate';

/**
 * The kind of chat matters for 'join' alone, and a caller that leaves it out gets the title for a
 * group.
 */
export function getChatGateTitle(translate: TranslateFunction, gate: ChatGate, isChannel = false) {
  const langKeys: Record<ChatGate, string> = {
    join: isChannel ? 'ProfileJoinChannel' : 'ProfileJoinGroup',
    askToJoin: 'ChannelJoinRequest',
    startBot: 'BotStart',
    restartBot: 'BotRestart',
    unblock: 'Unblock',
  };
  return translate(langKeys[gate]);
}

export function passChatGate(gate: ChatGate, chatId: string) {
  const { joinChannel, sendBotCommand, restartBot, unblockUser } = getActions();
  switch (gate) {
    // Joining and asking to join send the same request and differ in their titles.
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
      // In a private chat, the chat id is also the id of the user.
      unblockUser({ userId: chatId });
  }
}
