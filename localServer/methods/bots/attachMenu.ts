/*
 * Lists the bots that offer an entry in the attachment menu, shows a single one, and switches one
 * on or off for an account. The choices live in the account's `attachBots` map, which the toggle
 * replaces and the list reads again for its hash. A toggle sends the user an update that carries
 * no data, so a client has to ask for the list anew. Icons are built from an SVG path when no
 * document with their id exists.
 */
import { storeDocument } from '../../files/media';
import type { Messenger } from '../../messenger';
import { Api } from '../../schema';
import { userView } from '../../views/peerViews';
import { attachBotView, findAttachBot, isInstalled } from '../../webApps/attachBots';
import type { UserRow } from '../../world/types';
import { badRequest } from '../failure';
import type { On } from '../registry';
import { botOf } from './conversation';

/** Bots that users can add to the menu of attachments or to the main menu. */
export function addAttachMenuMethods(on: On): void {
  on(Api.messages.GetAttachMenuBots, ({ hash }, { world, userId, server }) => {
    const account = world.account(userId);
    const bots = [...world.users.values()].filter((user) => findAttachBot(user) && isInstalled(user, account));
    // Sums up the state in one number: two listed bots and three stored choices give 1 + 20 + 3 =
    // 24. The added 1 keeps it from being 0, which clients send when they have no list yet.
    const currentHash = BigInt(1 + bots.length * 10 + (account.attachBots?.size ?? 0));
    if (hash === currentHash) return new Api.AttachMenuBotsNotModified();
    return new Api.AttachMenuBots({
      hash: currentHash,
      bots: bots.map((bot) => attachBotView(bot, account, iconOf(server, bot))),
      users: bots.map((bot) => userView(world, userId, bot)),
    });
  });

  on(Api.messages.GetAttachMenuBot, ({ bot: input }, call) => {
    const bot = botOf(call, input);
    if (!findAttachBot(bot)) throw badRequest('BOT_INVALID');
    const account = call.world.account(call.userId);
    return new Api.AttachMenuBotsBot({
      bot: attachBotView(bot, account, iconOf(call.server, bot)),
      users: [userView(call.world, call.userId, bot)],
    });
  });

  on(Api.messages.ToggleBotInAttachMenu, ({ bot: input, enabled }, call) => {
    const { world, userId, news } = call;
    const bot = botOf(call, input);
    if (!findAttachBot(bot)) throw badRequest('BOT_INVALID');
    const account = world.account(userId);
    // Switching off stores `false` and keeps the entry. Copying also works when the account has no
    // map yet.
    account.attachBots = new Map(account.attachBots).set(bot.id, enabled);
    world.accounts.changed(userId);
    news.tell(userId, new Api.UpdateAttachMenuBots());
    return true;
  });
}

function iconOf(server: Messenger, bot: UserRow): Api.Document {
  // The `!` relies on the handlers above, which pass only bots that `findAttachBot` has accepted.
  const { id, path } = findAttachBot(bot)!.icon;
  const stored = server.world.documents.get(id);
  if (stored) return stored;
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 24 24" fill="#fff"><path d="${path}"/></svg>`;
  return storeDocument(server, { id, bytes: Buffer.from(svg), mimeType: 'image/svg+xml', attributes: [] });
}
