/*
 * Checks how the buttons of a protocol message become the app's own inline keyboard. Each case
 * wraps one button in a message, passes it through toAppKeyboard and compares the whole result, so
 * an extra field with a value would fail a case too.
 */
import { expect, test } from 'vitest';
import { Api } from '../../../kordex';
import { toAppKeyboard } from './keyboards';

const text = 'Press';

/**
 * There is just one button in one row, so dropping it leaves no filled row and the keyboard as a
 * whole becomes undefined.
 */
function keyboardOf(button: Api.TypeKeyboardButton, media?: Api.TypeMessageMedia, isPaidMedia = false) {
  const replyMarkup = new Api.ReplyInlineMarkup({ rows: [new Api.KeyboardButtonRow({ buttons: [button] })] });
  const peerId = new Api.PeerUser({ userId: 7n });
  return toAppKeyboard(new Api.Message({ peerId, message: '', replyMarkup, media }), isPaidMedia);
}

test.each([
  ['a link', new Api.KeyboardButtonUrl({ text, url: 'https://a.example' }), { type: 'url', url: 'https://a.example' }],
  [
    'a link that adds the bot to a group',
    new Api.KeyboardButtonUrl({ text, url: 'https://a.example/bot?startgroup=1' }),
    { type: 'unsupported' },
  ],
  [
    'data for the bot',
    new Api.KeyboardButtonCallback({ text, data: new Uint8Array([65, 255]) }),
    { type: 'callback', data: 'A\u00ff' },
  ],
  [
    'data behind the password',
    new Api.KeyboardButtonCallback({ text, data: new Uint8Array(), requiresPassword: true }),
    { type: 'unsupported' },
  ],
  ['a place', new Api.KeyboardButtonRequestGeoLocation({ text }), { type: 'unsupported' }],
])('%s', (_, button, expected) => {
  // The label is merged in here because an unsupported button keeps it too.
  expect(keyboardOf(button)).toEqual({ inlineButtons: [[{ text, ...expected }]] });
});

test('a buy button becomes the receipt, and paid media needs none', () => {
  const buy = new Api.KeyboardButtonBuy({ text });
  const invoice = { title: '', description: '', currency: 'EUR' };

  // The receipt id wins over the paid media flag, so a button remains although the flag is true.
  // Its text is fixed and doesn't come from the button.
  expect(keyboardOf(buy, new Api.MessageMediaInvoice({ ...invoice, receiptMsgId: 9 }), true)).toEqual({
    inlineButtons: [[{ type: 'receipt', text: 'PaymentReceipt', receiptMessageId: 9 }]],
  });
  expect(keyboardOf(buy, new Api.MessageMediaInvoice(invoice))).toEqual({ inlineButtons: [[{ type: 'buy', text }]] });
  // Without a receipt, the flag drops the only button.
  expect(keyboardOf(buy, new Api.MessageMediaInvoice(invoice), true)).toBeUndefined();
});
