/*
 * Puts the game of a message into the tab state, or a request to trust its bot if that is still
 * needed. The request holds the same action, which passes the check and opens the game when it
 * runs with the bot trusted.
 */
import { toOutsideAddress } from '../../app/links/toOutsideAddress';
import { addActionHandler } from '../../global';
import { writeTabState } from '../../global/reducers';
import { selectChatMessage, selectIsTrustedBot } from '../../global/selectors';

declare module '../../global/actionPayloads' {
  interface ActionPayloads {
    /** Opens the game of the message. Asks first if the user doesn't trust the bot yet. */
    openGame: { url: string; chatId: string; messageId: number; tabId?: number };
    closeGame: { tabId?: number } | undefined;
  }
}

addActionHandler('openGame', (global, _actions, payload) => {
  const { chatId, messageId, tabId } = payload;
  const url = toOutsideAddress(payload.url);
  const message = selectChatMessage(global, chatId, messageId);
  // If the message was sent through a bot, its sender is someone else, so `viaBotId` goes first.
  const botId = message?.viaBotId ?? message?.senderId;
  if (!url || !botId) return undefined;

  if (!selectIsTrustedBot(global, botId)) {
    // Holds the payload as received, so the address is converted again on the second run.
    const onConfirm = { action: 'openGame' as const, payload };
    return writeTabState(global, { botTrustRequest: { botId, type: 'game', onConfirm } }, tabId);
  }
  return writeTabState(global, { openedGame: { url, chatId, messageId } }, tabId);
});

addActionHandler('closeGame', (global, _actions, payload) =>
  writeTabState(global, { openedGame: undefined }, payload?.tabId),
);
