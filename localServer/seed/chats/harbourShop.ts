import { inlineButtons } from '../../bots/bot';
import { GOODS, type GoodsName, ODD_GOODS, toBill } from '../../payments/goods';
import { Api } from '../../schema';
import { userKey } from '../../world/peers';
import { type Draft, place } from '../../world/posting';
import { landscape } from '../pictures';
import { MINUTE, type Setting } from '../setting';

const BILLS: GoodsName[] = ['kite', 'club', 'ferry', 'tea', 'postcards', 'lamp'];
const LINK = 'https://vx.example/$';

/** A bill of every kind, and links to some more. */
export function planHarbourShop({ server: { world }, people, media, timeline, now }: Setting): void {
  const { ada, ben, clara, bots } = people;
  const preview = new Api.MessageExtendedMediaPreview({
    w: 640,
    h: 480,
    thumb: new Api.PhotoStrippedSize({ type: 'i', bytes: landscape(2).stripped }),
  });
  const hiddenView: Partial<Draft> = {
    goods: 'tower',
    media: Object.assign(toBill(GOODS.tower), { extendedMedia: preview }),
    hiddenMedia: media.photos[2],
    markup: buyButton('Unlock'),
  };
  const drafts: Partial<Draft>[] = [
    { text: `Bills as careless bots write them: ${ODD_GOODS.map((name) => LINK + name).join(' ')}` },
    { text: `Help us paint the lighthouse: ${LINK}paint` },
    hiddenView,
    ...BILLS.map((name) => ({ goods: name, media: toBill(GOODS[name]), markup: buyButton('Buy') })),
  ];
  for (const { id } of [ada, ben, clara]) {
    for (const [i, draft] of drafts.entries()) {
      const date = now - (60 - i) * MINUTE;
      timeline.at(date, () => place(world, { to: userKey(id), senderId: bots.shop.id, date, ...draft }));
    }
  }

  const account = world.account(clara.id);
  account.savedCards = [
    { id: 'blue', title: 'Visa *1881', fate: 'paid', provider: 'stripe' },
    { id: 'old', title: 'Visa *0002', fate: 'declined', provider: 'stripe' },
  ];
}

const buyButton = (text: string) => inlineButtons([new Api.KeyboardButtonBuy({ text })]);
