/*
 * Plans two messages from the weather bot to Ada: an invoice seven hours ago, then a forecast an
 * hour later with a button to ask for more. Both use the same recipient and sender, and the markup
 * is built beforehand, so the timeline only adds the date.
 */
import { Api } from '../../schema';
import { userKey } from '../../world/peers';
import { place } from '../../world/posting';
import { HOUR, type Setting } from '../setting';

export function planWeatherBot({ server: { world }, people, timeline, now }: Setting): void {
  const chat = { to: userKey(people.ada.id), senderId: people.bots.weather.id };
  // Puts all the given buttons next to each other in a single row.
  const inline = (...buttons: Api.TypeKeyboardButton[]) =>
    new Api.ReplyInlineMarkup({ rows: [new Api.KeyboardButtonRow({ buttons })] });
  // The amount is in cents: 1250n is the $12.50 that the button names, and the two have to be
  // changed together.
  const invoice = new Api.MessageMediaInvoice({
    title: 'One sunny day',
    description: 'Delivered to your door, clouds not included.',
    currency: 'USD',
    totalAmount: 1250n,
  });
  timeline.at(now - 7 * HOUR, (date) =>
    place(world, { ...chat, date, media: invoice, markup: inline(new Api.KeyboardButtonBuy({ text: 'Pay $12.50' })) }),
  );
  const markup = inline(
    new Api.KeyboardButtonCallback({ text: 'Tomorrow', data: Buffer.from('tomorrow') }),
    new Api.KeyboardButtonUrl({ text: 'Map', url: 'https://example.org/weather' }),
  );
  const text = 'Good morning! 57 degrees, a light wind, no umbrella needed. Shall I tell you about tomorrow?';
  timeline.at(now - 6 * HOUR, (date) => place(world, { ...chat, date, text, markup }));
}
