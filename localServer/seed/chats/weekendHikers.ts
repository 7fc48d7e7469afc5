import { Api } from '../../schema';
import { place } from '../../world/posting';
import type { GroupRow } from '../../world/types';
import { DAY, MINUTE, makeGroup, type Setting } from '../setting';
import { planChatter } from './talk';

export function planHikers(setting: Setting): GroupRow {
  const { server, timeline, now } = setting;
  const { world } = server;
  const { ada, ben, clara, dev, hana, lena } = setting.people;
  const members = [ben, ada, clara, dev, hana, lena];
  const group = makeGroup(server, { title: 'Weekend Hikers', creatorId: ben.id, isChannel: false }, members, 20);
  const users = members.map(({ id }) => id);
  timeline.at(now - 30 * DAY, (date) => {
    const action = new Api.MessageActionChatCreate({ title: group.title, users });
    place(world, { to: group.key, senderId: ben.id, date, action });
  });
  planChatter(setting, group, members, 70, now - 40 * MINUTE);

  const answers = ['The ridge', 'The lake', 'The old mill'].map(
    (text, i) => new Api.PollAnswer({ text, option: Buffer.of(i) }),
  );
  const poll = new Api.Poll({ id: world.randomLong(), question: 'Where to on Saturday?', answers, publicVoters: true });
  timeline.at(now - 30 * MINUTE, (date) => {
    const votes = new Map(
      [clara, hana, lena].map(({ id }, i) => [id, { options: [Buffer.of(i % 2)], date: date + MINUTE }]),
    );
    const media = new Api.MessageMediaPoll({ poll, results: new Api.PollResults() });
    place(world, { to: group.key, senderId: ben.id, date, media, ballot: { correct: [], votes } });
  });
  timeline.at(now - 10 * MINUTE, (date) =>
    place(world, { to: group.key, senderId: clara.id, date, text: '@ada_winter are you in?' }),
  );
  return group;
}
