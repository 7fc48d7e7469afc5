import { callApi } from '../../app/callApi';
import { addActionHandler, getGlobal, setGlobal } from '../../global';
import { removeBlockedUser } from '../../global/reducers';
import { selectBot, selectUserFullInfo } from '../../global/selectors';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** The parameter tells the bot from where the user comes. */
    startBot: { botId: string; param?: string };
  }
}

addActionHandler('startBot', async (global, _actions, { botId, param }) => {
  const bot = selectBot(global, botId);
  if (!bot) return;

  const { id, accessHash } = bot;
  const fullInfo = selectUserFullInfo(global, id) ?? (await callApi('fetchFullUser', { id, accessHash }))?.fullInfo;
  if (fullInfo?.isBlocked && (await callApi('unblockUser', { user: bot }))) {
    setGlobal(removeBlockedUser(getGlobal(), id));
  }
  await callApi('startBot', { bot, startParam: param });
});
