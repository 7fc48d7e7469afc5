/*
 * Handles what passes between a user and a bot in their chat: pressed buttons, the start command,
 * and the permission for the bot to write. Button presses are answered directly from the bot's
 * behaviour, while starting and allowing post a message into the chat. `botOf` is the common entry
 * check, which other bot methods import too.
 */
import { behaviourOf } from '../../bots';
import { Api } from '../../schema';
import { userKey } from '../../world/peers';
import { post } from '../../world/posting';
import type { UserRow } from '../../world/types';
import { badRequest } from '../failure';
import { messageOf, peerOf, userOf } from '../inputs';
import { answer, once } from '../messages/delivery';
import type { Call, On } from '../registry';

export function addBotConversationMethods(on: On): void {
  on(Api.messages.GetBotCallbackAnswer, ({ peer, msgId, data, game }, call) => {
    const { world, server } = call;
    const { senderId, viaBotId } = messageOf(call, peerOf(call, peer), msgId);
    if (game) return new Api.messages.BotCallbackAnswer({ hasUrl: true, url: server.apps.gameUrl, cacheTime: 0 });
    // In a message sent through an inline bot the sender is the user, so the bot that made the
    // buttons comes first.
    const bot = world.user(viaBotId ?? senderId);
    // Missing data is read as blank text. A missing bot, behaviour or `press` gives `undefined`
    // and ends in the same error as a press without a reply.
    const reply = bot && behaviourOf(bot)?.press?.(Buffer.from(data ?? []).toString('utf8'));
    // The bot has no answer to this button.
    if (!reply) throw badRequest('BOT_RESPONSE_TIMEOUT');
    return new Api.messages.BotCallbackAnswer(reply);
  });

  on(Api.messages.StartBot, ({ bot, randomId, startParam }, call) =>
    once(call, randomId, () => {
      const { world, news, userId } = call;
      const to = userKey(botOf(call, bot).id);
      // `trim` drops the space that remains after a blank parameter.
      const message = post(world, news, { to, senderId: userId, text: `/start ${startParam}`.trim() });
      call.server.noteSent([message]);
      return answer(call, [{ message, randomId }]);
    }),
  );

  on(Api.bots.CanSendMessage, ({ bot }, call) => {
    const { id } = botOf(call, bot);
    // No flag is read here: one message in the chat with the bot is enough to count as permission.
    return call.world.histories.idsOf(userKey(call.userId), userKey(id)).length > 0;
  });

  on(Api.bots.AllowSendMessage, ({ bot }, call) => {
    const action = new Api.MessageActionBotAllowed({ fromRequest: true });
    post(call.world, call.news, { to: userKey(botOf(call, bot).id), senderId: call.userId, action });
    return call.news.answer(call.userId);
  });
}

export function botOf(call: Call, input: Api.TypeInputUser): UserRow {
  const bot = userOf(call, input);
  if (!bot.isBot) throw badRequest('BOT_INVALID');
  return bot;
}
