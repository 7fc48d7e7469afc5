import { findGoods, toBill } from '../payments/goods';
import { Api } from '../schema';
import { type Bot, inlineButtons } from './bot';

/** Sells premium for the number of months that the link names, for the user or as a gift. */
export const premiumBot: Bot = {
  answer(text) {
    const [, months, gift] = /^\/start (?:(\d+)|(gift-\S+))/.exec(text) ?? [];
    const name = gift ?? (months ? `premium-${months}` : 'premium');
    const goods = findGoods(name);
    if (!goods?.premium) return { text: 'This offer has ended. Just write to me for the latest one.' };
    return {
      goods: name,
      media: toBill(goods),
      markup: inlineButtons([new Api.KeyboardButtonBuy({ text: 'Buy' })]),
    };
  },
};
