import { userKey } from '../../world/peers';
import { place } from '../../world/posting';
import { DAY, type Setting } from '../setting';

/** Bots that do their work on pages of their own. */
export function planAppBots({ server: { world }, people, timeline, now }: Setting): void {
  const { ada, ben, bots } = people;
  for (const { id } of [ada, ben]) {
    for (const [days, bot] of [
      [41, bots.market],
      [40, bots.tables],
    ] as const) {
      const date = now - days * DAY;
      const text = 'Hello! The button below opens our page. Or try /keys and /buttons.';
      timeline.at(date, () => place(world, { to: userKey(id), senderId: bot.id, date, text }));
    }
  }
}
