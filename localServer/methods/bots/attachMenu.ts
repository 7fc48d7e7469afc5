import { Api } from '../../schema';
import { badRequest } from '../failure';
import type { On } from '../registry';

/** Bots that offer themselves beside photos and files. */
export function addAttachMenuMethods(on: On): void {
  on(Api.messages.GetAttachMenuBots, () => new Api.AttachMenuBots({ hash: 1n, bots: [], users: [] }));

  on(Api.messages.GetAttachMenuBot, () => {
    throw badRequest('BOT_INVALID');
  });

  on(Api.messages.ToggleBotInAttachMenu, () => true);
}
