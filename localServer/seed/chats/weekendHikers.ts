/*
 * Creates a basic group with weeks of small talk that ends in a poll on where to go. The scripted
 * lines follow the generated ones in one list, which planLines dates backwards from ten minutes
 * ago. The group is returned so that other plans can use it.
 */
import { Api } from '../../schema';
import { place } from '../../world/posting';
import type { GroupRow } from '../../world/types';
import { DAY, HOUR, MINUTE, makeGroup, type Setting } from '../setting';
import { type Line, pastTalk, planLines } from './talk';

export function planHikers(setting: Setting): GroupRow {
  const { server, timeline, media, now } = setting;
  const { world } = server;
  const { ada, ben, clara, dev, hana, lena } = setting.people;
  const members = [ben, ada, clara, dev, hana, lena];
  const group = makeGroup(server, { title: 'Weekend Hikers', creatorId: ben.id, isChannel: false }, members, 'hikers');
  const users = members.map(({ id }) => id);
  timeline.at(now - 30 * DAY, (date) => {
    const action = new Api.MessageActionChatCreate({ title: group.title, users });
    place(world, { to: group.key, senderId: ben.id, date, action });
  });

  const answers = ['The ridge, for the view', 'The lake, for my knees', 'The old mill, for the pie'].map(
    (text, i) => new Api.PollAnswer({ text, option: Buffer.of(i) }),
  );
  const poll = new Api.Poll({ id: world.randomLong(), question: 'Where to on Saturday?', answers, publicVoters: true });
  // The choices alternate, so Hana and Dev vote for the ridge, Lena and Clara for the lake.
  // Clara's last line speaks of that tie, and Ada hasn't voted. The poll is sent 20 minutes ago,
  // ten before the last line, so votes dated 15 minutes ago fall in between.
  const votes = new Map(
    [hana, lena, dev, clara].map(({ id }, i) => [id, { options: [Buffer.of(i % 2)], date: now - 15 * MINUTE }]),
  );
  const vote = {
    media: new Api.MessageMediaPoll({ poll, results: new Api.PollResults() }),
    ballot: { correct: [], votes },
  };
  const plan: Line[] = [
    [
      hana,
      'The ridge this morning. You can see all the way to the island.',
      { media: media.views.goat, pause: 8 * HOUR },
    ],
    [ada, 'Wow. Is that the hut, way up there?', { liked: '❤' }],
    [hana, 'That is a goat. The hut is behind the goat.', { liked: '😁' }],
    [lena, 'My knees vote for the lake.'],
    [dev, 'Saturday: 64 °F, wind from the west, 10% chance of rain. I made a spreadsheet.'],
    [clara, 'Of course you did.', { answers: 1 }],
    [ben, "Then let's do this properly:"],
    [ben, '', vote],
    [clara, "@ada_winter are you in? It's a tie, so the hill is in your hands.", { pause: 10 * MINUTE }],
  ];
  // Even if each of the 60 lines began a new exchange, their pauses of 7 hours would add up to
  // 17.5 days, which leaves room after the creation 30 days ago. A much larger count might not.
  planLines(setting, group, [...pastTalk(setting, members, 60), ...plan], now - 10 * MINUTE);
  return group;
}
