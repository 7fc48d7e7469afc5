import { Api } from '../../schema';
import { badRequest } from '../failure';
import { messageOf, peerOf } from '../inputs';
import type { On } from '../registry';

const GIFT_CODE = 'A-GIFT-FOR-YOU';

/** Giveaways and gift codes. */
export function addGiftCodeMethods(on: On): void {
  on(Api.payments.GetGiveawayInfo, ({ peer, msgId }, call) => {
    const { date } = messageOf(call, peerOf(call, peer), msgId);
    return new Api.payments.GiveawayInfo({ participating: true, startDate: date });
  });

  on(Api.payments.CheckGiftCode, ({ slug }, call) => {
    if (slug !== GIFT_CODE) throw badRequest('GIFT_SLUG_INVALID');
    return new Api.payments.CheckedGiftCode({ date: call.world.now(), months: 3, chats: [], users: [] });
  });

  on(Api.payments.ApplyGiftCode, ({ slug }, call) => {
    if (slug !== GIFT_CODE) throw badRequest('GIFT_SLUG_INVALID');
    const { user, news } = call;
    user.isPremium = true;
    call.world.users.changed(user.id);
    news.tell(user.id, new Api.UpdateUser({ userId: user.id }), new Api.UpdateConfig());
    return news.answer(user.id);
  });
}
