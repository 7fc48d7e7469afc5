import { findGoods, toBill } from '../payments/goods';
import { Api } from '../schema';
import { type Bot, inlineButtons } from './bot';

/** Sells premium for the period that the link names, also for friends. */
export const premiumBot: Bot = {
  answer(text) {
    const name = /^\/start (\S+)/.exec(text)?.[1] ?? 'premium';
    const goods = findGoods(name);
    if (!goods?.premium) return { text: 'This offer has ended. Just write to me for the latest one.' };
    return {
      goods: name,
      media: toBill(goods),
      markup: inlineButtons([new Api.KeyboardButtonBuy({ text: 'Buy' })]),
    };
  },
};
