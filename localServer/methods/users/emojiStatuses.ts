/*
 * Sets and clears the emoji next to a user's name and keeps a short list of recent choices.
 * Changes pass through `setStatus`, which stores the status and tells the user's acquaintances. A
 * status with an end time also gets a timer, which clears it through the same function.
 */
import type { Messenger } from '../../messenger';
import { Api } from '../../schema';
import type { News } from '../../world/sequence';
import type { UserRow } from '../../world/types';
import type { World } from '../../world/world';
import { badRequest, forbidden } from '../failure';
import type { On } from '../registry';
import { hashOf } from '../stickers/sets';
import { acquaintances } from './people';

const KEPT_RECENT = 20;

/** The custom emoji that users can show behind their names. */
export function addEmojiStatusMethods(on: On): void {
  on(Api.account.UpdateEmojiStatus, ({ emojiStatus }, call) => {
    const { user, world, news, server } = call;
    // Clearing comes before the premium check, so users without premium can still remove a status.
    if (emojiStatus instanceof Api.EmojiStatusEmpty) {
      setStatus(world, news, user, undefined);
      return true;
    }
    if (!user.isPremium) throw forbidden('PREMIUM_ACCOUNT_REQUIRED');
    if (!world.documents.has(emojiStatus.documentId)) throw badRequest('DOCUMENT_INVALID');
    setStatus(world, news, user, emojiStatus);
    endStatusInTime(server, user);

    const account = world.account(user.id);
    // Removing the id first moves a repeated choice to the front instead of listing it twice. With
    // [1, 2, 3], choosing 3 gives [3, 1, 2].
    const others = (account.recentStatuses ?? []).filter((id) => id !== emojiStatus.documentId);
    account.recentStatuses = [emojiStatus.documentId, ...others].slice(0, KEPT_RECENT);
    world.accounts.changed(user.id);
    news.tell(user.id, new Api.UpdateRecentEmojiStatuses());
    return true;
  });

  on(Api.account.GetRecentEmojiStatuses, ({ hash: known }, call) => {
    const ids = call.world.account(call.userId).recentStatuses ?? [];
    const hash = hashOf(ids);
    // A missing or zero hash means that the client has no list yet, so it gets the full one.
    if (known && known === hash) return new Api.account.EmojiStatusesNotModified();
    return new Api.account.EmojiStatuses({
      hash,
      statuses: ids.map((documentId) => new Api.EmojiStatus({ documentId })),
    });
  });
}

function setStatus(world: World, news: News, user: UserRow, status: Api.TypeEmojiStatus | undefined): void {
  user.emojiStatus = status;
  world.users.changed(user.id);
  const emojiStatus = status ?? new Api.EmojiStatusEmpty();
  news.tellAll(acquaintances(world, user.id), new Api.UpdateUserEmojiStatus({ userId: user.id, emojiStatus }));
}

/** Sets a timer for a status that was chosen for a limited time. */
export function endStatusInTime(server: Messenger, user: UserRow): void {
  const status = user.emojiStatus;
  if (!(status instanceof Api.EmojiStatusUntil)) return;
  server.runAt(status.until, () => {
    // The comparison is by object, so the timer does nothing if another status was set meanwhile,
    // even one with the same emoji. The call that set the status is over by then, so `act`
    // supplies the news.
    if (user.emojiStatus === status) server.act((news) => setStatus(server.world, news, user, undefined));
  });
}
