import { Api } from '../../schema';
import { userKey } from '../../world/peers';
import { place } from '../../world/posting';
import type { UserRow } from '../../world/types';
import { DAY, HOUR, MINUTE, type Setting } from '../setting';
import { planTalk } from './talk';

export function planPrivateChats(setting: Setting): void {
  const { server, timeline, media, now } = setting;
  const { ada, ben, clara, dev, echo, farah, gus, hana, ivo, june, kofi } = setting.people;
  planTalk(setting, ada, ben, 240, now - 5 * MINUTE);
  planTalk(setting, ada, clara, 60, now - 5 * HOUR);
  planTalk(setting, ada, dev, 24, now - DAY);
  planCalls(setting, ada, dev, now - DAY + 10 * MINUTE);
  planTalk(setting, ada, hana, 40, now - 2 * DAY);
  planTalk(setting, ben, clara, 30, now - 3 * HOUR);
  for (const [i, friend] of [farah, gus, ivo, june, kofi].entries()) {
    // Some chats share a date, which a list must page through all the same.
    planTalk(setting, ada, friend, 5 + i * 3, now - (3 + (i >> 1)) * DAY);
  }
  for (const { id } of [ada, ben, clara, dev]) {
    const text = 'Hello! Write to me whenever you like, I always answer.';
    timeline.at(now - 2 * HOUR, (date) => place(server.world, { to: userKey(id), senderId: echo.id, date, text }));
  }
  const toSelf = { to: userKey(ada.id), senderId: ada.id };
  const text = 'Things to remember: tickets, keys, the good map';
  timeline.at(now - 4 * DAY, (date) => place(server.world, { ...toSelf, date, text }));
  timeline.at(now - 3 * DAY, (date) => place(server.world, { ...toSelf, date, media: media.file }));
}

/** Answered, missed, busy and with a picture, from either side. */
function planCalls({ server: { world }, timeline }: Setting, one: UserRow, other: UserRow, firstDate: number): void {
  const calls = [
    { duration: 245, reason: new Api.PhoneCallDiscardReasonHangup() },
    { reason: new Api.PhoneCallDiscardReasonMissed() },
    { reason: new Api.PhoneCallDiscardReasonBusy() },
    { duration: 3720, video: true, reason: new Api.PhoneCallDiscardReasonHangup() },
  ];
  for (const [i, call] of [...calls, ...calls].entries()) {
    const [caller, called] = i < calls.length ? [one, other] : [other, one];
    const draft = { to: userKey(called.id), senderId: caller.id, action: new Api.MessageActionPhoneCall(call) };
    timeline.at(firstDate + i * MINUTE, (date) => place(world, { ...draft, date }));
  }
}
