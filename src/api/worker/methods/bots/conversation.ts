/*
 * Covers what a user does in a chat with a bot: pressing a button, starting the bot and allowing
 * it to write. Each function builds one request from the page's peer references. Starting goes
 * through sendNewMessage, because it creates a message, while the others use invokeRequest
 * directly.
 */
import { Api } from '../../../kordex';
import { type PeerReference, toInputPeer, toInputUser } from '../../builders/input/inputPeers';
import { textToBytes } from '../../bytes';
import { invokeRequest } from '../../client';
import { plainFieldsOf } from '../../plainFields';
import { randomLong } from '../../randomIds';
import { sendNewMessage } from '../newMessages';

/** Tells the bot which button was pressed and returns the bot's answer. */
export async function answerCallbackButton({
  chatId,
  accessHash,
  messageId,
  data,
  isGame,
}: {
  chatId: string;
  accessHash?: string;
  messageId: number;
  data?: string;
  isGame?: boolean;
}) {
  // The data is compared with undefined and not tested for truth, so an empty string is still
  // converted and sent, while a button without data sends none.
  const answer = await invokeRequest(
    new Api.messages.GetBotCallbackAnswer({
      peer: toInputPeer({ id: chatId, accessHash }),
      msgId: messageId,
      data: data === undefined ? undefined : textToBytes(data),
      game: isGame,
    }),
    { isAskedFor: true },
  );
  return answer && plainFieldsOf(answer);
}

/**
 * The bot is passed twice, as the user to start and as the chat that gets the message. Without a
 * parameter, an empty string is sent.
 */
export async function startBot({ bot, startParam = '' }: { bot: PeerReference; startParam?: string }) {
  await sendNewMessage(
    new Api.messages.StartBot({
      bot: toInputUser(bot),
      peer: toInputPeer(bot),
      randomId: randomLong(),
      startParam,
    }),
  );
}

export function fetchBotCanSendMessage({ bot }: { bot: PeerReference }) {
  return invokeRequest(new Api.bots.CanSendMessage({ bot: toInputUser(bot) }), { shouldIgnoreErrors: true });
}

export function allowBotSendMessages({ bot }: { bot: PeerReference }) {
  const request = new Api.bots.AllowSendMessage({ bot: toInputUser(bot) });
  return invokeRequest(request, { shouldReturnTrue: true });
}
