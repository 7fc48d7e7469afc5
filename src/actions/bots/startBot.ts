import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { removeBlockedUser } from '../../global/reducers';
import { selectBot, selectChat, selectUser, selectUserFullInfo } from '../../global/selectors';
import type { AppUser } from '../../shared/types';
import { queueMessages } from '../messages/outbox';
import { loadFullUserInfo } from '../users/fullUser';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Starts the bot. `param` tells the bot from which link the user comes. */
    startBot: { botId: string; param?: string };
    /** Sends the user's phone number to the bot. */
    sharePhoneWithBot: { botId: string };
  }
}

addActionHandler('startBot', async (global, _actions, { botId, param }) => {
  const bot = selectBot(global, botId);
  if (!bot) return;
  await ensureNotBlocked(bot);
  await callApi('startBot', { bot, startParam: param });
});

addActionHandler('sharePhoneWithBot', async (global, _actions, { botId }) => {
  const bot = selectBot(global, botId);
  if (!bot) return;
  await ensureNotBlocked(bot);
  // The bot's page can be opened from a menu, before there is a chat with the bot.
  const chat = selectChat(getGlobal(), botId) ?? (await callApi('fetchChat', { type: 'user', user: bot }))?.chat;

  const newGlobal = getGlobal();
  const user = newGlobal.currentUserId ? selectUser(newGlobal, newGlobal.currentUserId) : undefined;
  if (!chat || !user) return;
  const { id: userId, phoneNumber = '', firstName = '', lastName = '' } = user;
  queueMessages([{ chat, contact: { userId, phoneNumber, firstName, lastName }, shouldKeepDraft: true }]);
});

async function ensureNotBlocked(bot: AppUser) {
  const { id } = bot;
  const fullInfo = selectUserFullInfo(getGlobal(), id) ?? (await loadFullUserInfo(bot))?.fullInfo;
  if (fullInfo?.isBlocked && (await callApi('unblockUser', { user: bot }))) {
    setGlobal(removeBlockedUser(getGlobal(), id));
  }
}
