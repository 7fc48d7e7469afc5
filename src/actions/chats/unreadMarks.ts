import { selectCommonBoxIdsByChat } from '../../global/selectors';
import { addUpdateHandler } from '../addUpdateHandler';
import { countAsSeen } from './countAsSeen';

// Has to be added before the handlers of messages, which remove the marks that are counted here.
addUpdateHandler((global, _actions, update) => {
  const isOfChannel = update['@type'] === 'updateChannelMessages';
  if (!isOfChannel && update['@type'] !== 'updateCommonBoxMessages') return undefined;
  if (update.messageUpdate.hasUnreadMention !== false) return undefined;

  const idsByChat = isOfChannel
    ? new Map([[update.channelId, update.ids]])
    : selectCommonBoxIdsByChat(global, update.ids);
  let newGlobal = global;
  for (const [chatId, ids] of idsByChat) newGlobal = countAsSeen(newGlobal, chatId, ids);
  return newGlobal;
});
