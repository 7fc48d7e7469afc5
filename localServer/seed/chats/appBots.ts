/*
 * Plans a greeting from the market bot and one from the tables bot for both Ada and Ben. The
 * messages are placed when the timeline runs the callbacks, dated 41 and 40 days before now.
 */
import { userKey } from '../../world/peers';
import { place } from '../../world/posting';
import { DAY, type Setting } from '../setting';

/** Chats with bots that have web apps. */
export function planAppBots({ server: { world }, people, timeline, now }: Setting): void {
  const { ada, ben, bots } = people;
  for (const { id } of [ada, ben]) {
    for (const [days, bot, text] of [
      [41, bots.market, 'The stalls are open! The button below shows what they have tonight.'],
      [40, bots.tables, 'A table by the window? The button below opens our page. Or try /keys and /buttons.'],
    ] as const) {
      const date = now - days * DAY;
      timeline.at(date, () => place(world, { to: userKey(id), senderId: bot.id, date, text }));
    }
  }
}
