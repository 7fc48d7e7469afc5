/*
 * Gives Ada, Ben and Clara the same chat with the shop bot: a text with a link, a bill with a
 * hidden photo, and one bill for each name in BILLS. Links to the odd goods go out as a separate
 * sample. Clara's account alone gets saved cards, one that pays and one that is declined.
 */
import { inlineButtons } from '../../bots/bot';
import { GOODS, type GoodsName, ODD_GOODS, toBill } from '../../payments/goods';
import { Api } from '../../schema';
import { userKey } from '../../world/peers';
import { type Draft, place } from '../../world/posting';
import { landscape } from '../pictures';
import { DAY, MINUTE, type Setting } from '../setting';
import { planSample } from './showAndTell';

const BILLS: GoodsName[] = ['kite', 'club', 'ferry', 'tea', 'postcards', 'lamp'];
const LINK = 'https://vx.example/$';

/** A shop with every kind of invoice. */
export function planHarbourShop(setting: Setting): void {
  const { server, people, media, timeline, now } = setting;
  const { world } = server;
  const { ada, ben, clara, bots } = people;
  const preview = new Api.MessageExtendedMediaPreview({
    w: 640,
    h: 480,
    thumb: new Api.PhotoStrippedSize({ type: 'i', bytes: landscape(2).stripped }),
  });
  // The bill shows only the blurred preview; the photo itself waits in hiddenMedia, apart from
  // what the message displays.
  const hiddenView: Partial<Draft> = {
    goods: 'tower',
    media: Object.assign(toBill(GOODS.tower), { extendedMedia: preview }),
    hiddenMedia: media.photos[2],
    markup: buyButton('Unlock'),
  };
  const drafts: Partial<Draft>[] = [
    { text: `The lighthouse needs a new coat of paint. Want to help? ${LINK}paint` },
    hiddenView,
    ...BILLS.map((name) => ({ goods: name, media: toBill(GOODS[name]), markup: buyButton('Buy') })),
  ];
  for (const { id } of [ada, ben, clara]) {
    for (const [i, draft] of drafts.entries()) {
      // The index keeps the drafts in order, one minute apart. The three chats share the nested
      // media and markup objects, since the spread copies only the top level.
      const date = now - 6 * DAY + i * MINUTE;
      timeline.at(date, () => place(world, { to: userKey(id), senderId: bots.shop.id, date, ...draft }));
    }
  }

  const links = ODD_GOODS.map((name) => LINK + name).join('\n');
  planSample(setting, () => ({ text: `Bills as careless bots write them:\n${links}` }));

  const account = world.account(clara.id);
  account.savedCards = [
    { id: 'blue', title: 'Visa *1881', fate: 'paid', provider: 'stripe' },
    { id: 'old', title: 'Visa *0002', fate: 'declined', provider: 'stripe' },
  ];
}

const buyButton = (text: string) => inlineButtons([new Api.KeyboardButtonBuy({ text })]);
