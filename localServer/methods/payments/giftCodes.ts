/*
 * Shows and redeems gift codes, and tells about giveaways. Both code handlers fetch the row by its
 * slug through `giftCodeOf`. Redeeming marks the row as used, ties it to the user and then grants
 * premium, whose updates make up the answer.
 */
import { grantPremium } from '../../payments/premium';
import { Api } from '../../schema';
import { withPeers } from '../../views/peerViews';
import { toPeer, userKey } from '../../world/peers';
import { badRequest } from '../failure';
import { messageOf, peerOf } from '../inputs';
import type { Call, On } from '../registry';

export function addGiftCodeMethods(on: On): void {
  on(Api.payments.GetGiveawayInfo, ({ peer, msgId }, call) => {
    const { date } = messageOf(call, peerOf(call, peer), msgId);
    return new Api.payments.GiveawayInfo({ participating: true, startDate: date });
  });

  on(Api.payments.CheckGiftCode, ({ slug }, call) => {
    const { from, toId, date, months, usedAt, giveawayMessageId } = giftCodeOf(call, slug);
    // A code without `toId` isn't meant for anybody in particular, so only the sender goes along
    // as a peer.
    const peers = toId === undefined ? [from] : [from, userKey(toId)];
    return new Api.payments.CheckedGiftCode({
      viaGiveaway: giveawayMessageId !== undefined,
      giveawayMsgId: giveawayMessageId,
      fromId: toPeer(from),
      toId,
      date,
      months,
      usedDate: usedAt,
      ...withPeers(call.world, call.userId, [], peers),
    });
  });

  on(Api.payments.ApplyGiftCode, ({ slug }, call) => {
    const { world, news, userId } = call;
    const code = giftCodeOf(call, slug);
    // A code without a receiver counts as the caller's own. A used code and one meant for another
    // user get the same error as an unknown slug.
    if (code.usedAt || (code.toId ?? userId) !== userId) throw badRequest('GIFT_SLUG_INVALID');
    code.usedAt = world.now();
    // Ties an open code to the user who redeemed it, so that `CheckGiftCode` can name the receiver
    // from now on. Both fields are set before the row is reported as changed.
    code.toId = userId;
    world.giftCodes.changed(slug);
    grantPremium(world, news, userId);
    return news.answer(userId);
  });
}

function giftCodeOf({ world }: Call, slug: string) {
  const code = world.giftCodes.get(slug);
  if (!code) throw badRequest('GIFT_SLUG_INVALID');
  return code;
}
